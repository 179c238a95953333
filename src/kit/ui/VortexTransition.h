#pragma once

#include <functional>
#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// The way from the title into the game: the screen turns into a whirl of light that covers everything. Behind it the
// caller changes the screens.
class VortexTransition : public Widget {
public:
    static void Play(RectNode* layer, std::function<void()> covered);
    static bool Playing() { return _playing && !_playing->rect.Destroyed(); }

    explicit VortexTransition(std::function<void()> covered);
    void Update(float dt) override;

private:
    struct Streak {
        Image* img;
        float angle, start, speed, delay;
    };

    void MakeStreaks();
    void Twist(float part);
    void Fall(const Streak& streak, float part) const;
    void Cover();

    static inline Ref<VortexTransition> _playing;

    std::function<void()> _covered;
    Whirl* _shot;
    Image *_swirl = nullptr, *_flash;
    std::vector<Streak> _streaks;
    float _t = 0, _fade = 0;
    bool _begun = false, _struck = false, _isCovered = false;
};

}  // namespace Veltrane::UI
