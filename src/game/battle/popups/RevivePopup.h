#pragma once

#include <functional>

#include "battle/BattleSim.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// The hero has fallen: the player has a few seconds to go on.
class RevivePopup : public Popup {
public:
    // Told once: -1 to give up, or the way of the revive.
    using Answer = std::function<void(int way)>;

    RevivePopup(const BattleSim& sim, Answer done) : _sim(sim), _done(std::move(done)) {}

    bool CloseOnDim() const override { return false; }
    Vec2 Size() const override { return {860, 1120}; }
    void Build(RectNode* window) override;
    void Tick(float dt) override;
    void Close() override {}  // only an answer ends it

private:
    static constexpr float Secs = 6;
    static constexpr int HpPct = 60;

    void BuildFireRing(RectNode* window);
    static void Caption(RectNode* window, float top);
    void Ways(RectNode* window);
    void WayButton(RectNode* window);
    void Quit(RectNode* window);
    void Choose(bool revive);

    const BattleSim& _sim;
    Answer _done;
    float _t = Secs;
    int _shown = -1;
    Ref<Label> _count;
    Ref<Engine::Image> _drain;
    bool _handled = false;
};

}  // namespace Veltrane::Battle
