#include <algorithm>

#include "core/G.h"
#include "meta/Sect.h"
#include "online/ClanRules.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"
#include "online/WorldTime.h"

namespace Veltrane::Meta {

namespace {

constexpr size_t linesMost = 60;

// Members live their own days: at most one deed each, the same on every device.
SectLog Deed(const PlayerSnapshot& who, uint32_t h, int64_t time) {
    const ClanDef& def = *Sect::Def();
    float kind = OnlineHash::U01(h ^ 0x77);
    if (kind < 0.35f && !def.donate.empty()) {
        const auto& offering = def.donate[OnlineHash::Index(h ^ 0x99, def.donate.size())];
        std::string name = offering.name.empty() ? Loc::T("hương") : offering.name.text;
        return {time, Loc::F("{0} dâng {1}.", who.Name, name), Sect::DonationLog};
    }
    if (kind < 0.55f)
        return {time,
                Loc::F("{0} hoàn thành nhiệm vụ phẩm {1}.", who.Name,
                       Sect::GradeDef(int(OnlineHash::U01(h ^ 0xAA) * 3.2f)).name),
                0};
    if (kind < 0.7f) return {time, Loc::F("{0} thu hoạch Linh Điền.", who.Name), 0};
    if (kind < 0.85f) return {time, Loc::F("{0} thắng một trận Tỷ Võ.", who.Name), 0};
    return {time, Loc::F("{0} Hộ Trận Tụ Linh.", who.Name), 0};
}

}  // namespace

std::vector<SectLog> Sect::Chronicle() {
    std::vector<SectLog> lines;
    if (!In()) return lines;
    for (const auto& line : C()->log) lines.push_back(*line);

    int64_t today = WorldTime::DayIndex(Now());
    auto members = G::Online && Def() ? G::Online->ClanMembers() : std::vector<ClanMember>();
    for (int64_t day : {today - 1, today}) {
        for (const ClanMember& member : members) {
            if (!member.P || member.P->Id == G::S().playerId) continue;
            uint32_t h = OnlineHash::Hash(OnlineHash::Fnv(member.P->Id), uint32_t(day), 23581);
            if (OnlineHash::U01(h) > Keen(member.P->Id) * 0.35f + 0.25f) continue;
            int64_t time = day * 86400 - 3600 + int64_t(OnlineHash::U01(h ^ 0x33) * 16 * 3600);
            if (time >= member.JoinedAt && time <= Now()) lines.push_back(Deed(*member.P, h, time));
        }
    }
    std::ranges::stable_sort(lines, std::greater(), &SectLog::time);
    if (lines.size() > linesMost) lines.resize(linesMost);
    return lines;
}

bool Sect::Pending(std::string_view building) {
    if (!In()) return false;
    const ClanState& c = *C();
    if (building == ChinhDien) return !c.stipendToday;
    if (building == ToSu) return !c.signedToday || c.donatesToday < ClanRules::DonatesPerDay;
    if (building == DienVo) return TyVoLeft() > 0 || WarLeft() > 0;
    if (building == TuLinh) return !c.guardToday;
    if (building == NhiemVu)
        return MissionsClaimable() > 0 || (Def() && c.weekMissionsDone >= Def()->weekMissions && !c.weekChestClaimed);
    if (building == ThanThu) return G::Online && G::Online->ClanBossAttemptsLeft() > 0 && G::Online->ClanBossHp() > 0;
    if (building == LinhDien) return GardenPending();
    return building == TangKinh && TechAffordable();
}

bool Sect::AnyPending() {
    if (!In() || !Def()) return false;
    EnsureDay();
    const ClanState& c = *C();
    if (!c.signedToday || !c.stipendToday || !c.guardToday || MissionsClaimable() > 0) return true;
    return GardenPending();
}

}  // namespace Veltrane::Meta
