/*
 * Advances a hanging chain one step at a time and turns it into a brush spine. Step turns each
 * link by a damped spring and lays the points out from the anchor, so the root comes first.
 */
#include "Chain.h"

namespace Veltrane::Figures {

void Chain::Step(V2 anchor, V2 rest, V2 wind, float beat) {
    int n = (int)p.size();
    rest = Unit(rest);
    if (!_placed) {
        std::fill(_dir.begin(), _dir.end(), rest);
        p[0] = anchor;
        _placed = true;
    }
    _speed = Mix(_speed, anchor - p[0], 0.25f);
    p[0] = anchor;
    for (int i = 1; i < n; i++) {
        // Runs from 0 at the first link to 1 at the last; with four links it is 0, 1/3, 2/3 and 1.
        float out = (float)(i - 1) / (n - 2);
        V2 pull = V2{0, 1} + wind * (_feel.sail * (0.5f + out)) - _speed * _feel.air +
                  rest * (_feel.hold * (1 - out) * (1 - out));
        _turn[i] = _turn[i] * (1 - _feel.damp) + (Unit(pull) - _dir[i]) * (_feel.answer * (1 - 0.75f * out));
        _dir[i] = Unit(_dir[i] + _turn[i]);
        float ripple = _feel.flutter * out * std::sin(2 * Pi * (beat - out * 0.9f));
        p[i] = p[i - 1] + Turned(ripple).Dir(_dir[i]) * _seg;
    }
}

Brush Chain::SpineOf(float root, float middle, float tip) const {
    Brush b;
    int n = (int)p.size();
    for (int i = 0; i < n; i++) {
        float t = (float)i / (n - 1);
        b.push_back({p[i], t < 0.5f ? Mix(root, middle, t * 2) : Mix(middle, tip, t * 2 - 1)});
    }
    return b;
}

}  // namespace Veltrane::Figures
