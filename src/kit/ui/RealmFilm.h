#pragma once

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// The film of a realm that was reached: the hero in meditation above the land of that realm, drawn as it plays.
class RealmFilm : public Widget {
public:
    static constexpr float Length = 7;

    RealmFilm(int realm, const Color& light);
    void Play() { _playing = true; }
    void HideHero(float delay);  // makes room for what takes the middle
    bool Ended() const { return _t >= Length; }
    void Update(float dt) override;

private:
    bool _playing = false;
    float _t = 0;
    Image *_land, *_next, *_light;
    RectNode* _hero;
};

}  // namespace Veltrane::UI
