#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "battle/BattleSim.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// The battle's pause menu: the run so far, the volumes, and a way out.
class PausePopup : public Popup {
public:
    PausePopup(std::function<void()> resume, std::function<void()> quit)
        : _resume(std::move(resume)), _quit(std::move(quit)) {}

    bool CloseOnDim() const override { return false; }
    bool Dismissable() const override { return true; }
    Vec2 Size() const override { return {960, 1420}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Close() override;

    // Music, and the effects so much lower; also for the pause menus of mini-games.
    static void Volumes(RectOf window, float y, float apart);
    static Engine::Slider* Slider(RectOf window, std::string_view label, float value,
                                  std::function<void(float)> onChange, float y);

private:
    static void BuildRun(RectNode* window, const BattleSim& sim);
    static void Stat(RectOf card, int i, const Sprite& icon, std::string_view value, std::string_view label);
    static float BuildPerks(RectNode* window, const BattleSim& sim);  // answers the panel's height
    static void BuildSet(RectNode* panel, const BattleSim& sim, const SkillSetDef& set, float y);
    void AskQuit();

    std::function<void()> _resume, _quit;
    bool _done = false;  // answered
};

}  // namespace Veltrane::Battle
