#include "Sines.h"

#include <algorithm>
#include <numeric>

namespace Veltrane::Compose {

namespace {

constexpr size_t Width = 16;  // so many waves stay in the processor's registers
using Lanes = std::array<float, Width>;

Lanes Take(const float* from) {
    Lanes out;
    std::copy_n(from, Width, out.begin());
    return out;
}

}  // namespace

Sines::Sines(size_t count) : _alive((count + Width - 1) / Width * Width) {
    for (auto* list : {&_angle, &_fall}) list->resize(_alive);
    for (auto* list : {&_im, &_turnRe, &_turnIm, &_level, &_slope}) list->resize(_alive);
    _re.assign(_alive, 1);
}

void Sines::Set(size_t k, double hz, double fall) {
    _angle[k] = Tau * hz / Rate;
    _fall[k] = fall;
}

void Sines::Tune(double shift) {
    for (size_t k = 0; k < _alive; k++) _turnRe[k] = float(_fall[k] * std::cos(_angle[k] * shift));
    for (size_t k = 0; k < _alive; k++) _turnIm[k] = float(_fall[k] * std::sin(_angle[k] * shift));
    for (size_t k = 0; k < _alive; k++) {  // rounding must not make an endless wave grow or fade
        const float norm = _fall[k] == 1 ? 1.5f - .5f * (_re[k] * _re[k] + _im[k] * _im[k]) : 1;
        _re[k] *= norm;
        _im[k] *= norm;
    }
}

void Sines::Aim(size_t k, double to, size_t samples) {
    _slope[k] = samples ? (float(to) - _level[k]) / float(samples) : 0;
    if (!samples) _level[k] = float(to);
}

void Sines::Run(float* out, size_t samples) {
    std::vector<Lanes> sums(samples);
    for (size_t k = 0; k < _alive; k += Width) {
        Lanes re = Take(&_re[k]), im = Take(&_im[k]), level = Take(&_level[k]);
        const Lanes turnRe = Take(&_turnRe[k]), turnIm = Take(&_turnIm[k]), slope = Take(&_slope[k]);
        for (Lanes& sum : sums)
            for (size_t i = 0; i < Width; i++) {
                const float turned = re[i] * turnRe[i] - im[i] * turnIm[i];
                im[i] = re[i] * turnIm[i] + im[i] * turnRe[i];
                re[i] = turned;
                level[i] += slope[i];
                sum[i] += im[i] * level[i];
            }
        std::ranges::copy(re, &_re[k]);
        std::ranges::copy(im, &_im[k]);
        std::ranges::copy(level, &_level[k]);
    }
    for (size_t i = 0; i < samples; i++) out[i] = std::accumulate(sums[i].begin(), sums[i].end(), 0.f);
}

void Sines::Forget() {
    auto silent = [&](size_t k) { return (std::abs(_re[k]) + std::abs(_im[k])) * std::abs(_level[k]) < 1e-5f; };
    for (; _alive > Width; _alive -= Width)
        for (size_t k = _alive - Width; k < _alive; k++)
            if (!silent(k)) return;
}

}  // namespace Veltrane::Compose
