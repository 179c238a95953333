#include "battle/popups/RunEventPopup.h"

#include <algorithm>
#include <cmath>

#include "battle/hud/BattleHUD.h"
#include "battle/popups/PerkChoicePopup.h"
#include "core/Events.h"
#include "core/Fmt.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Text.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"
#include "ui/ButtonFX.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIManager.h"
#include "ui/UISkin.h"

namespace Veltrane::Battle {

static std::string TipOf(std::string_view id) {
    for (const RunEventDef& event : G::Data->World.runEvents) {
        if (event.id == id) return event.tip;
    }
    return "";
}

RunEventPopup::RunEventPopup(BattleSim& sim, std::function<void()> done) : _sim(sim), _done(std::move(done)) {
    if (!sim.CurrentEvent || sim.CurrentEvent->Id.empty() || !G::HasSave()) return;
    const std::string seen = "seen.ev_" + sim.CurrentEvent->Id;
    if (G::S().HasFlag(seen)) return;
    _tip = TipOf(sim.CurrentEvent->Id);
    G::S().SetFlag(seen);
}

std::string RunEventPopup::Title() const {
    return _sim.CurrentEvent ? _sim.CurrentEvent->Title : "";
}

int RunEventPopup::Count() const {
    return _sim.CurrentEvent ? std::max(int(_sim.CurrentEvent->Options.size()), 2) : 2;
}

float RunEventPopup::Pitch() const {
    return (Count() < 5 ? 170.f : 150.f) + (Loc::Thai() ? 20.f : Loc::Cjk() ? 12.f : 0);
}

Vec2 RunEventPopup::Size() const {
    return {1000, 830 + TipH() + Pitch() * float(Count())};
}

void RunEventPopup::Build(RectNode* window) {
    Front::Sfx("sfx_kyngo", 0.8f);
    if (!_sim.CurrentEvent) return;
    const RunEvent& event = *_sim.CurrentEvent;

    Sprite who = Art::Get(event.Npc);
    if (!who) who = Art::Get("Icons/Items/" + event.Npc);
    auto* figure = UIKit::Icon(window, who, 360, event.Title, Theme::PanelLight);
    UIKit::Pin(figure, 0.5f, 1, 0, -110, 380, 380);
    Tw::Scale(&figure->rect, 0.6f, 1, 0.4f, Ease::OutBack);

    auto* bubble = UIKit::Pin(UIKit::Panel(window, Pnl::Paper, "Bubble"), 0.5f, 1, 0, -500, 880, 190);
    UIKit::Shrink(UIKit::Stretch(UIKit::Text(bubble, event.Desc, 34, Theme::TextInk, {}, Tx::Plain), 24, 14, 24, 20),
                  22);
    if (!_tip.empty()) BuildTip(window);

    const float goldY = -716 - TipH();
    RectNode* gold =
        UIKit::CurrencyChip(window, "gold", Loc::F("Linh thạch trong trận: {0}", Fmt::Num(double(_sim.RunGold))), 48);
    UIKit::CenterChip(gold, 0);
    UIKit::At(gold, 0.5f, 1, 0, goldY, gold->Width(), 48);
    for (int i = 0; i < int(event.Options.size()); ++i) BuildRow(window, i, goldY - 54 - Pitch() * float(i));
}

void RunEventPopup::BuildTip(RectNode* window) const {
    const Sprite plate = ProcSprites::Rounded(22, {0.06f, 0.2f, 0.19f, 0.92f}, Color::Rgb(0x5FD3B5), 3);
    auto* tip = UIKit::Pin(UIKit::Image(window, plate, {}, false, "Tip"), 0.5f, 1, 0, -700, 880, 88);
    auto* badge = UIKit::Pin(UIKit::Pill(tip, Btn::Green, 96, 40, "Badge"), 0, 0.5f, 12, 0, 96, 40);
    UIKit::OneLine(UIKit::Stretch(UIKit::Text(badge, Loc::T("Mẹo"), 26, {}, {}, Tx::Thick), 1, 2, 1, 4));
    auto* line = UIKit::Text(tip, _tip, 27, Color::Rgb(0xDDF8EF), Along::Left, Tx::Plain, "Line");
    UIKit::Shrink(UIKit::Stretch(line, 124, 6, 18, 8), 20);
}

// --- Options

void RunEventPopup::BuildRow(RectNode* window, int i, float y) {
    const RunEventOption& option = _sim.CurrentEvent->Options[size_t(i)];
    const float h = Pitch() - 20;
    auto* face = UIKit::Panel(window, Pnl::Card, "Opt" + std::to_string(i));
    RectNode* row = &UIKit::Pin(face, 0.5f, 1, 0, y, 880, h)->rect;
    Picture(row, option, std::min(h - 30, 110.f));

    const bool canPay = _sim.RunGold >= option.Cost;
    float price = option.Cost >= 1 ? PriceChip(row, option.Cost, canPay) + 12 : 0;
    if (option.Cost < option.FullCost) price += SaleTag(row, option.FullCost, price);

    auto* label = UIKit::Text(row, option.Label, 36, Theme::Gold, Along::Left, Tx::Thick, "Label");
    label->SetText(LabelOf(option, *label, 714 - price));
    UIKit::OneLine(UIKit::Pin(label, 0, 1, 146, -10, 714 - price, 50), 24);
    auto* desc = UIKit::Text(row, option.Desc, 28, {}, {Along::Left, Up::Top}, Tx::Plain, "Desc");
    UIKit::Shrink(UIKit::Pin(desc, 0, 1, 146, -58, 694, h - (Loc::Thai() ? 76 : 68)), 18);

    row->Add<ButtonFX>();
    row->Add<Engine::Button>([this, i] { Take(i); });
    if (!canPay) row->Add<CanvasGroup>()->alpha = 0.5f;
}

void RunEventPopup::Take(int i) {
    if (_taken) return;
    if (!_sim.ResolveEvent(i)) return Events::ShowToast(Loc::T("Không đủ Linh thạch"));
    _taken = true;
    G::UI->ClosePopup(this);
    if (_done) _done();
}

void RunEventPopup::Picture(RectNode* row, const RunEventOption& option, float size) const {
    if (const PerkDef* perk = option.Perk) {
        auto* icon = UIKit::Icon(row, Art::Perk(perk->icon), size, perk->name, BattleHUD::SetColor(perk->setId));
        UIKit::Pin(icon, 0, 0.5f, 18, 0, size, size);
        return;
    }
    Sprite frame = UISkin::SideFrame();
    if (!frame) frame = ProcSprites::Circle(128, Theme::PanelDark, Theme::Gold, 6);
    const float ring = size - 6, icon = 0.73f * ring;
    auto* around = UIKit::Pin(UIKit::Image(row, frame, {}, false, "Ring"), 0, 0.5f, 22, 0, ring, ring);
    UIKit::At(UIKit::Icon(around, OptionIcon(option), icon, option.Label, Theme::Gold), 0.5f, 0.5f, 0, 0, icon, icon);
}

// By the words of the source text, so that every language shows the same.
Sprite RunEventPopup::OptionIcon(const RunEventOption& option) {
    const std::u16string text = Utf::ToUtf16(Loc::Vi(option.Label) + " " + Loc::Vi(option.Desc));
    auto says = [&text](std::u16string_view word) { return text.find(word) != text.npos; };
    if (says(u"kỹ năng")) return Art::Currency("scroll");
    if (says(u"Linh thạch") || says(u"rương")) return Art::Perk("g_gold");
    if (says(u"Hồi") || says(u"hồi")) return Art::Perk("g_heal");
    if (says(u"Kiếm Quyết")) return Art::Currency("scroll");
    if (says(u"Công +")) return Art::Perk("g_atk");
    if (says(u"Sinh lực tối đa +")) return Art::Perk("g_hp");
    if (says(u"Giảm sát thương") || says(u"Hộ thể")) return Art::Perk("g_shield");
    return Art::Perk("g_generic");
}

// A perk for sale tells how far its set is, in as many words as there is room for.
std::string RunEventPopup::LabelOf(const RunEventOption& option, const Label& text, float room) const {
    if (!option.Perk || option.Label != option.Perk->name.str()) return option.Label;
    const PerkRuntime::Offer offer{.Perk = option.Perk, .NextLv = _sim.Perks.Level(option.Perk->id) + 1};
    for (bool withName : {true, false}) {
        const std::string told =
            option.Label + "  <size=85%>" + PerkChoicePopup::SetBrief(*option.Perk, &offer, withName) + "</size>";
        constexpr float shrunk = 26 / 36.f;
        if (room >= shrunk * text.PreferredOf(told).x) return told;
    }
    return option.Label;
}

float RunEventPopup::PriceChip(RectNode* row, int cost, bool canPay) {
    const Color border = canPay ? Color{1, 0.84f, 0.45f, 0.7f} : Color::Rgb(0xFF6B6B);
    auto* plate =
        UIKit::Image(row, ProcSprites::Rounded(24, {0.04f, 0.05f, 0.12f, 0.85f}, border, 2), {}, false, "Price");
    RectNode* chip = UIKit::CurrencyChip(plate, "gold", Fmt::Num(cost), 46, Color::Rgb(canPay ? 0xFFE3A3 : 0xFF7A7A));
    const float w = std::ceil(UIKit::ChipAmt(chip)->Preferred().x + 46.92f);
    UIKit::Pin(chip, 0, 0.5f, 10, 0, w, 46);
    UIKit::Pin(plate, 1, 1, -18, -10, w + 24, 52);
    return w + 24;
}

float RunEventPopup::SaleTag(RectNode* row, int fullCost, float chipW) {
    auto* was = UIKit::Text(row, "<s>" + Fmt::Num(fullCost) + "</s>", 30, Color::Rgb(0xD5DCEE), Along::Right,
                            Tx::Outline, "Was");
    const float w = std::ceil(UIKit::OneLine(was)->Preferred().x) + 6;
    UIKit::Pin(was, 1, 1, -14 - chipW, -14, w, 40);
    auto* sale = UIKit::Pin(UIKit::Pill(row, Btn::Red, 92, 38, "Sale"), 0, 1, -8, 10, 92, 38);
    sale->rect.angle = 8;
    UIKit::OneLine(UIKit::Stretch(UIKit::Text(sale, "−50%", 26, {}, {}, Tx::Thick, "Pct"), 4, 2, 4, 4));
    return w + 16;
}

}  // namespace Veltrane::Battle
