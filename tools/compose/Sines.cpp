#include "Sines.h"

namespace Veltrane::Compose {

static constexpr size_t Lanes = 8;

Sines::Sines(size_t count) : _alive((count + Lanes - 1) / Lanes * Lanes) {
    for (auto* list : {&_im, &_turnRe, &_turnIm, &_level, &_slope}) list->resize(_alive);
    _re.assign(_alive, 1);
}

void Sines::SetTurn(size_t k, double hz, double fall) {
    if (fall == 1) {  // rounding must not make an endless wave grow or fade
        float norm = 1.5f - .5f * (_re[k] * _re[k] + _im[k] * _im[k]);
        _re[k] *= norm;
        _im[k] *= norm;
    }
    _turnRe[k] = float(fall * std::cos(Tau * hz / Rate));
    _turnIm[k] = float(fall * std::sin(Tau * hz / Rate));
}

void Sines::Aim(size_t k, double to, size_t samples) {
    _slope[k] = samples ? (float(to) - _level[k]) / float(samples) : 0;
    if (!samples) _level[k] = float(to);
}

void Sines::Run(float* out, size_t samples) {
    for (size_t i = 0; i < samples; i++) {
        float sum = 0;
        for (size_t k = 0; k < _alive; k++) {
            float r = _re[k] * _turnRe[k] - _im[k] * _turnIm[k];
            _im[k] = _re[k] * _turnIm[k] + _im[k] * _turnRe[k];
            _re[k] = r;
            _level[k] += _slope[k];
            sum += _im[k] * _level[k];
        }
        out[i] = sum;
    }
}

void Sines::Forget() {
    auto silent = [&](size_t k) { return (std::abs(_re[k]) + std::abs(_im[k])) * std::abs(_level[k]) < 1e-5f; };
    for (; _alive > Lanes; _alive -= Lanes)
        for (size_t k = _alive - Lanes; k < _alive; k++)
            if (!silent(k)) return;
}

}  // namespace Veltrane::Compose
