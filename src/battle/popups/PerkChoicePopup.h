#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "battle/BattleSim.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// The hero has risen a level and takes one of a few perks. Held longer, a card tells its details.
class PerkChoicePopup : public Popup {
public:
    using Offer = PerkRuntime::Offer;

    PerkChoicePopup(BattleSim& sim, std::function<void()> onPicked) : _sim(sim), _onPicked(std::move(onPicked)) {}

    bool CloseOnDim() const override { return false; }
    Vec2 Size() const override { return {1000, 1500}; }
    void Build(RectNode* window) override;

    // --- Words and marks for a perk, wherever it is shown (PerkTexts.cpp). An offer may be missing.

    static RectNode* WhenTag(RectOf parent, std::string_view text, float x, float y, float h);
    static std::string CardName(const Offer& o, const PerkDef* perk);
    static std::string AwakenShort(const PerkDef* perk);
    static std::string DaiThanhShort(const PerkDef* perk);
    static std::string SlotShort(const PerkDef* perk);
    static std::string RarityName(const Offer& o);
    static Btn RarityChip(const Offer& o);
    static std::string SetLine(const Offer& o, const Color& color);
    static std::string SetProgress(const Offer& o, std::string_view setId);
    static std::string SetBrief(const PerkDef& perk, const Offer* o, bool withName);
    static float LineH(float size);

private:
    BattleSim& _sim;
    std::function<void()> _onPicked;
    Ref<RectNode> _cards;
    Ref<Engine::Button> _reroll, _hintSwitch;
    bool _picked = false;
    float _cardsTop = 0;
};

}  // namespace Veltrane::Battle
