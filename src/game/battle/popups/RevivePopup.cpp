#include "battle/popups/RevivePopup.h"

#include <algorithm>
#include <cmath>

#include "core/G.h"
#include "core/Loc.h"
#include "meta/ShopSystem.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIFx.h"
#include "ui/UIManager.h"

namespace Veltrane::Battle {

void RevivePopup::Build(RectNode* window) {
    auto* headline = UIKit::Text(window, Loc::T("TỬ TRẬN"), 84, Color::Rgb(0xFF6B6B), {}, Tx::Title, "Headline");
    UIKit::OneLine(UIKit::Pin(headline, 0.5f, 1, 0, -40, 780, 110), 48);
    Tw::Scale(&headline->rect, 1.5f, 1, 0.35f, Ease::OutBack);
    BuildFireRing(window);
    Caption(window, -572);
    Ways(window);
    Tick(0);
}

// The seconds left, in a ring that burns down.
void RevivePopup::BuildFireRing(RectNode* window) {
    RectNode* holder = UIKit::Pin(UIKit::New("FireRing", window), 0.5f, 1, 0, -166, 380, 380);
    UIKit::At(UIFx::Halo(holder, {1, 0.45f, 0.2f, 0.5f}, 600, 10, true), 0.5f, 0.5f, 0, 0, 600, 600);
    const Sprite track = ProcSprites::Circle(256, {0.12f, 0.04f, 0.08f, 0.92f}, {0.32f, 0.1f, 0.12f, 1}, 26);
    UIKit::Stretch(UIKit::Image(holder, track, {}, false, "Track"));
    const Sprite ring = ProcSprites::Circle(256, {0, 0, 0, 0}, Color::Rgb(0xFF8A3D), 26);
    _drain = UIKit::Stretch(UIKit::Image(holder, ring, {}, false, "Drain"));
    _drain->kind = ImageKind::Radial;

    auto* icon = UIKit::Icon(holder, Art::UIIcon("ic_revive"), 250, "R", Theme::Gold);
    UIKit::At(icon, 0.5f, 0.5f, 0, 8, 250, 250)->color = {1, 1, 1, 0.3f};
    UIFx::Float(icon, 6, 1.6f);
    _count = UIKit::Stretch(UIKit::Text(holder, "6", 176, Theme::Gold, {}, Tx::Title, "Count"), 30, 24, 30, 44);
}

void RevivePopup::Caption(RectNode* window, float top) {
    auto* question = UIKit::Text(window, Loc::T("Hồi sinh và chiến tiếp?"), 38, {}, {}, Tx::Outline, "Question");
    UIKit::OneLine(UIKit::Pin(question, 0.5f, 1, 0, top, 780, 54), 26);
    auto* hp =
        UIKit::Text(window, Loc::F("Sống lại với {0}% Sinh lực", HpPct), 28, Theme::TextDim, {}, Tx::Plain, "Hp");
    UIKit::OneLine(UIKit::Pin(hp, 0.5f, 1, 0, top - 58, 780, 42), 22);
}

void RevivePopup::Ways(RectNode* window) {
    WayButton(window);
    Quit(window);
}

void RevivePopup::WayButton(RectNode* window) {
    constexpr float h = 136, icon = 0.6f * h, CapInset = h / 2;
    auto* revive = UIKit::Button(
        window, "", Btn::Primary, [this] { Choose(true); }, 640, h, 44);
    UIKit::Pin(revive, 0.5f, 0, 0, 216, 640, h);
    UIKit::Pin(UIKit::Icon(revive, Art::UIIcon("ic_revive"), icon, "R", Theme::Gold), 0, 0.5f, 0.5f * h + 10, 4, icon,
               icon);
    auto* caption = UIKit::Text(revive, Loc::T("Hồi sinh miễn phí"), 44, {}, {}, Tx::Outline, "Caption");
    UIKit::OneLine(UIKit::Stretch(caption, 1.1f * h + 20, 10, CapInset, 16), 24);
}

void RevivePopup::Quit(RectNode* window) {
    auto* quit = UIKit::Button(
        window, Loc::T("Bỏ cuộc"), Btn::Gray, [this] { Choose(false); }, 340, 84, 32);
    UIKit::Pin(quit, 0.5f, 0, 0, 30, 340, 84);
}

void RevivePopup::Tick(float dt) {
    if (_handled) return;
    constexpr float longestFrame = 0.25f;  // the first after a return to the game must not decide
    _t -= std::min(dt, longestFrame);
    const int left = int(std::ceil(std::max(_t, 0.f)));
    if (left != _shown) {
        _shown = left;
        _count->SetText(std::to_string(left));
        if (dt > 0) Tw::Scale(&_count->rect, 1.3f, 1, 0.3f, Ease::OutBack);
    }
    _drain->filled = std::clamp(_t / Secs, 0.f, 1.f);
    if (_t <= 0) Choose(false);
}

// Closed first: the answer may come later, after an advert.
void RevivePopup::Choose(bool revive) {
    if (_handled) return;
    _handled = true;
    const bool free = _sim.FreeRevives >= 1;
    G::UI->ClosePopup(this);
    if (!revive) return _done(-1);
    if (free) return _done(BattleSim::ReviveFree);
    G::Shop->ShowRewardedAd([done = _done] { done(BattleSim::ReviveAd); }, "revive", [done = _done] { done(-1); });
}

}  // namespace Veltrane::Battle
