#include "battle/popups/PickHint.h"

#include "battle/AutoPlay.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "save/PlayerSave.h"

namespace Veltrane::Battle::PickHint {

bool On() {
    if (!G::HasSave() || AutoPlay::On()) return false;
    const int chosen = G::S().settings.pickHint;
    return chosen == 1 || (chosen == 0 && G::S().stageCleared < AutoUntil);
}

void Toggle() {
    if (!G::HasSave()) return;
    G::S().settings.pickHint = On() ? 2 : 1;
    G::Save();
}

int Choose(const BattleSim& sim) {
    return AutoPlay::PickPerk(sim);
}

std::string Reason(const BattleSim& sim, const PerkRuntime::Offer& offer) {
    if (!offer.Perk) return "";
    if (offer.IsDaiThanh) return Loc::T("Đại Thành · Kiếm Ý mạnh thêm, vạn kiếm giáng xuống");
    if (offer.IsRare) return Loc::T("Cơ Duyên hiếm · mạnh hơn mọi chiêu thường");
    if (offer.IsAwaken) return Loc::T("Thức tỉnh Kiếm Ý · hồi đầy Sinh lực");

    const bool raises = offer.NextLv > 1;
    const std::string plain = Loc::T(raises ? "Lên cấp chiêu đang có" : "Mạnh nhất lúc này");
    const std::string& set = offer.Perk->setId;
    if (raises || !G::Data->SkillSets.Has(set)) return plain;

    const int n = sim.Perks.SetCount(set), awakenAt = G::Data->B().AwakenAt(), dtAt = G::Data->B().DaiThanhAt();
    if (sim.Perks.HasAwaken(set)) {
        if (sim.Perks.HasDaiThanh(set)) return plain;
        return n + 1 < dtAt ? Loc::F("Tiến tới Đại Thành ({0}/{1})", n, dtAt) : Loc::F("Đủ {0}/{0} → Đại Thành", dtAt);
    }
    if (n + 1 >= awakenAt) return Loc::F("Đủ {0}/{0} → mở Kiếm Ý", awakenAt);
    if (n < 1) return Loc::F("Mở bộ mới: gom {0} để thức tỉnh Kiếm Ý", awakenAt);
    return Loc::F("Cùng bộ đang tu ({0}/{1})", n, awakenAt);
}

}  // namespace Veltrane::Battle::PickHint
