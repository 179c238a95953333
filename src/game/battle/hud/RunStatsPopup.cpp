#include "battle/hud/RunStatsPopup.h"

#include "core/Fmt.h"
#include "core/Loc.h"
#include "core/NumberText.h"
#include "ui/Art.h"
#include "ui/Pin.h"

namespace Veltrane::Battle {

namespace {

struct Row {
    Stat Shown;
    std::string Name;
    const char* Icon;
};

}  // namespace

static const std::array<Row, 8>& Rows() {
    static const std::array<Row, 8> rows{{{Stat::atk, Loc::T("Công"), "g_atk"},
                                          {Stat::dr, Loc::T("Giảm ST"), "g_shield"},
                                          {Stat::aspd, Loc::T("Tốc đánh"), "g_aspd"},
                                          {Stat::lifesteal, Loc::T("Hút máu"), "huyet_1"},
                                          {Stat::crit, Loc::T("Chí mạng"), "g_crit"},
                                          {Stat::dodge, Loc::T("Né tránh"), "phong_1"},
                                          {Stat::critDmg, Loc::T("ST chí mạng"), "tuyetanh_2"},
                                          {Stat::thorns, Loc::T("Phản thương"), "batdong_3"}}};
    return rows;
}

std::string RunStatsPopup::Title() const {
    return Loc::T("Chỉ Số Trận");
}

void RunStatsPopup::Build(RectNode* window) {
    for (int i = 0; i < int(Rows().size()); i++) {
        const Row& row = Rows()[size_t(i)];
        auto* panel = UIKit::Panel(window, Pnl::Glass, "Stat" + std::to_string(i));
        UIKit::Pin(panel, 0, 1, 36 + 462 * float(i % 2), -118 - 108 * float(i / 2), 446, 96);
        UIKit::Pin(UIKit::Icon(panel, Art::Perk(row.Icon), 72, row.Name, Theme::PanelLight), 0, 0.5f, 12, 0, 72, 72);
        UIKit::Pin(UIKit::Text(panel, row.Name, 26, Theme::TextDim, Along::Left, Tx::Plain), 0, 1, 100, -4, 330, 34);
        _vals.push_back(UIKit::Pin(UIKit::Text(panel, "", 40, {}, Along::Left), 0, 0, 100, 2, 336, 50));
    }
    Refresh();
}

void RunStatsPopup::Refresh() {
    for (size_t i = 0; i < _vals.size(); i++) _vals[i]->SetText(StatText(_sim, Rows()[i].Shown));
}

void RunStatsPopup::Tick(float dt) {
    _t += dt;
    if (_t < 0.25f) return;
    _t = 0;
    Refresh();
}

std::string RunStatsPopup::StatText(const BattleSim* sim, Stat stat) {
    if (!sim) return "-";
    switch (stat) {
        case Stat::atk:
            return Fmt::Num(sim->HeroAtkNow());
        case Stat::dr:
            return Fmt::Pct(std::clamp(sim->HeroDr(), 0.f, 0.75f));
        case Stat::aspd:
            return NumberText::Write(sim->HeroAspdNow(), "0.00", Loc::NumberCulture()) + "/s";
        case Stat::lifesteal:
            return Fmt::Pct(sim->HeroLifesteal());
        default:
            return Fmt::Pct(sim->St(stat));
    }
}

}  // namespace Veltrane::Battle
