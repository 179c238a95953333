#include "battle/hud/BattleHUD.h"
#include "battle/popups/PerkChoicePopup.h"
#include "core/G.h"
#include "core/Loc.h"
#include "ui/Art.h"
#include "ui/ButtonFX.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UITextScale.h"

namespace Veltrane::Battle {

// In the order of level, rarity and age.
std::vector<const PerkDef*> BattleHUD::BestPerks() const {
    const PerkRuntime& run = _sim->Perks;
    std::vector<const PerkDef*> perks;
    for (const std::string& id : run.Order) {
        if (const PerkDef* def = G::Data->Perks.Find(id)) perks.push_back(def);
    }
    std::ranges::stable_sort(perks, std::greater(),
                             [&run](const PerkDef* def) { return std::pair(run.Level(def->id), def->rarity); });
    return perks;
}

void BattleHUD::FillSkills() {
    UIKit::Clear(_skillRow);
    _slots.clear();
    const std::vector<const PerkDef*> perks = BestPerks();
    const int count = int(perks.size());
    if (count == 0) {
        UIKit::Pin(UIKit::Text(_skillRow, Loc::T("Lên cấp trong trận để lĩnh ngộ Kiếm Quyết"), 26, Theme::TextDim, {},
                               Tx::Plain),
                   0.5f, 1, 0, -40, 900, 50);
        return;
    }
    for (int i = 0; i < std::min(SlotCount, count); i++) AddSlot(*perks[size_t(i)], i);
    for (int i = count; i < SlotCount; i++) {
        RectNode* empty = Cell("Empty" + std::to_string(i), i);
        UIKit::Stretch(UIKit::Image(empty, UIKit::RarityFrame(0), {1, 1, 1, 0.22f}));
        UIKit::Stretch(UIKit::OptionalArt(empty, Art::Get("UIKit/hud_socket"), "Socket"))->color.a = 0.45f;
    }
    if (count > SlotCount) AddMore(count - SlotCount);
}

// One of the six places, or the one behind them.
RectNode* BattleHUD::Cell(std::string name, int i) {
    static constexpr float left = (1080 - (SlotCount + 1) * SlotSize - SlotCount * SlotGap) / 2;
    return UIKit::Pin(UIKit::New(std::move(name), _skillRow), 0, 1, left + float(i) * (SlotSize + SlotGap), 0, SlotSize,
                      SlotSize);
}

void BattleHUD::AddSlot(const PerkDef& def, int cell) {
    const Color c = SetColor(def.setId);
    RectNode* slot = Cell("Slot_" + def.id, cell);
    slot->Add<ButtonFX>();
    UIKit::Tappable(slot->Add<Engine::Button>(Do(&BattleHUD::OpenPerks)));

    static constexpr float glowS = 1.7f * SlotSize, iconS = 0.72f * SlotSize;
    auto* glow = UIKit::Image(slot, ProcSprites::Glow(64, 1.6f), c.Faded(0), false, "Glow");
    UIKit::At(glow, 0.5f, 0.5f, 0, 0, glowS, glowS);
    UIKit::Stretch(UIKit::Image(slot, UIKit::RarityFrame(def.rarity), {}, false, "Frame"));
    UIKit::At(UIKit::Icon(slot, PerkIcon(def), iconS, def.name.str(), c), 0.5f, 0.5f, 0, 0, iconS, iconS);
    if (def.maxLv > 1) {
        auto* chip = UIKit::Pin(UIKit::Pill(slot, Btn::Dark, 64, 32, "LvChip"), 1, 0, 2, -2, 64, 32);
        const std::string level = "Lv" + std::to_string(_sim->Perks.Level(def.id));
        UIKit::Stretch(UIKit::Text(chip, level, 22, Theme::Gold, {}, Tx::Thick), 0, 0, 0, 2);
    }
    const float lighter = c == Theme::PanelLight ? 0.8f : 0.45f;  // without a set it has the colour of a panel
    AddSlotName(slot, PerkChoicePopup::SlotShort(def), c.Toward({}, lighter));
    _slots[def.id] = {slot, glow};
}

void BattleHUD::AddSlotName(RectNode* slot, const std::string& name, const Color& color) {
    static constexpr float width = SlotSize + 4;
    auto* text = UIKit::Text(slot, "", 22, color, {Along::Centre, Up::Top}, Tx::Shadow, "Name");
    UIKit::At(UIKit::Shrink(text, 22), 0.5f, 0, 0, -4, width, 60, 0.5f, 1);
    text->lineSpacing = -14;
    text->ellipsis = true;
    text->SetText(TwoLines(*text, name, width));
}

Sprite BattleHUD::PerkIcon(const PerkDef& def) {
    const Sprite own = Art::Perk(def.icon);
    return own ? own : Art::Perk(def.setId + "_aw");
}

void BattleHUD::AddMore(int count) {
    auto* panel = UIKit::Stretch(UIKit::Panel(Cell("More", SlotCount), Pnl::Glass, "Bg"));
    UIKit::Stretch(UIKit::Text(panel, "+" + std::to_string(count), 40, Theme::Gold, {}, Tx::Thick));
    panel->rect.Add<ButtonFX>();
    panel->rect.Add<Engine::Button>(Do(&BattleHUD::OpenPerks));
}

// Broken at the space that leaves both lines shortest.
std::string BattleHUD::TwoLines(const Label& t, const std::string& s, float width) {
    if (s.find(' ') == s.npos || t.PreferredOf(s).x <= width) return s;
    size_t at = s.npos;
    float best = 0;
    for (size_t space = s.find(' '); space != s.npos; space = s.find(' ', space + 1)) {
        const float longer = std::max(t.PreferredOf(s.substr(0, space)).x, t.PreferredOf(s.substr(space + 1)).x);
        if (at != s.npos && longer >= best) continue;
        best = longer;
        at = space;
    }
    // Where letters may shrink, words that would still not fit break by themselves.
    const bool tooLong = t.most > 0 && best * UITextScale::Floor(t.most) / t.most > width;
    if (!Loc::IsVi() && tooLong) return s;
    return s.substr(0, at) + "\n" + s.substr(at + 1);
}

void BattleHUD::PulseSkill(std::string_view perkId) {
    const auto found = _slots.find(perkId);
    if (found == _slots.end() || !found->second.Rt) return;
    const Slot& slot = found->second;
    Tw::Pop(slot.Rt.Get(), 1.14f, 0.24f);
    auto fade = [glow = slot.Glow](float k) { glow->color.a = 0.85f * (1 - k); };
    Tw::Run(slot.Glow, 0.5f, fade, Ease::OutQuad);
}

}  // namespace Veltrane::Battle
