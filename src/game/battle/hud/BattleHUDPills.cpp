#include "battle/hud/BattleHUD.h"
#include "core/Loc.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UISkin.h"

namespace Veltrane::Battle {

static constexpr float side = 52, step = 62;

void BattleHUD::BuildPills(RectOf bottom) {
    _pillRow = UIKit::Pin(UIKit::New("Pills", bottom), 1, 1, -30, -84, 360, side);
}

void BattleHUD::FillPills() {
    UIKit::Clear(_pillRow);
    _pillIcons.clear();
    const auto& pills = _sim->BattlePills;
    if (pills.empty()) return;
    const Sprite skin = UISkin::SideFrame(),
                 ring = skin ? skin : ProcSprites::Circle(64, Theme::PanelDark, Theme::Gold, 3);
    for (int i = 0; i < int(pills.size()); i++) {
        const DanPillDef& def = *pills[size_t(i)];
        RectNode* cell = UIKit::New("Pill" + std::to_string(i), _pillRow);
        UIKit::Pin(cell, 1, 0.5f, -step * float(i), 0, side, side);
        UIKit::Stretch(UIKit::Image(cell, ring, {}, false, "Ring"));
        auto* icon = UIKit::Icon(cell, Art::Currency(def.id), 42, def.name.str(), Theme::Jade);
        _pillIcons.push_back(UIKit::At(icon, 0.5f, 0.5f, 0, 0, 42, 42));
        if (size_t(i) < _sim->PillFired.size() && _sim->PillFired[size_t(i)]) Grey(i);
    }
    UIKit::Pin(UIKit::Text(_pillRow, Loc::T("Đan"), 24, Theme::Gold, Along::Right, Tx::Thick, "Lbl"), 1, 0.5f,
               -step * float(pills.size()) - 6, 2, 80, 40);
}

// Used.
void BattleHUD::Grey(int i) {
    Image& icon = *_pillIcons[size_t(i)];
    icon.color = {0.4f, 0.42f, 0.5f, 0.8f};
    UIKit::Pin(UIKit::Text(icon.rect.ParentRect(), "√", 30, Theme::Green, {}, Tx::Thick, "Used"), 1, 0, 4, -4, 34, 34);
}

void BattleHUD::PillFired(int i) {
    if (i < 0 || i >= int(_pillIcons.size()) || !_pillIcons[size_t(i)]) return;
    RectNode* cell = _pillIcons[size_t(i)]->rect.ParentRect();
    const Color glow{0.45f, 1, 0.7f, 0.9f};
    auto* flash =
        UIKit::Stretch(UIKit::Image(cell, ProcSprites::Glow(64, 1.4f), glow, false, "Flash"), -40, -40, -40, -40);
    auto fade = [flash = Ref(flash), glow](float k) { flash->color = glow.Faded(1 - k); };
    Tw::Run(flash, 0.6f, fade, Ease::OutQuad, 0, [flash = Ref(flash)] { flash->rect.Destroy(); });
    Tw::Pop(cell, 1.4f, 0.3f);
    Grey(i);
}

}  // namespace Veltrane::Battle
