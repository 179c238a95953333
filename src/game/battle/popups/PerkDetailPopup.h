#pragma once

#include <string>

#include "battle/BattleSim.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// All that a perk on offer does: at every level, and for its set.
class PerkDetailPopup : public Popup {
public:
    explicit PerkDetailPopup(const PerkRuntime::Offer& offer) : _o(offer) {}

    Vec2 Size() const override { return {990, 1120}; }
    std::string Title() const override { return _o.Perk->name; }
    void Build(RectNode* window) override;

private:
    std::string Kind() const;
    std::string Lines() const;
    void ShowPainting(RectNode* window);
    void BuildAwakening(RectNode* window, const SkillSetDef& set);

    PerkRuntime::Offer _o;
};

}  // namespace Veltrane::Battle
