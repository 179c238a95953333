#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "meta/Lists.h"
#include "meta/Sect.h"

namespace Veltrane::Meta {

namespace {

struct Span {
    int64_t days, hours, minutes;
    explicit Span(int64_t s) : days(s / 86400), hours(s % 86400 / 3600), minutes(s % 3600 / 60) {}
};

}  // namespace

const ClanLeaveDef* Sect::Leave() {
    return Def() ? &Def()->leave : nullptr;
}

int64_t Sect::JoinLockLeft() {
    return G::HasSave() ? std::max<int64_t>(0, G::S().clanLockUntil - Now()) : 0;
}

int Sect::RecentLeaves() {
    if (!Leave() || !G::HasSave() || G::S().clanLastLeave <= 0) return 0;
    return Now() - G::S().clanLastLeave < int64_t(Leave()->windowDays) * 86400 ? G::S().clanLeaves : 0;
}

int Sect::NextLeaveHours() {
    return Leave() ? Clamped(Leave()->hours, RecentLeaves()) : 0;
}

void Sect::OnLeave() {
    if (!G::HasSave()) return;
    int hours = NextLeaveHours(), recent = RecentLeaves();
    PlayerSave& s = G::S();
    s.clanLeaves = recent + 1;
    s.clanLastLeave = Now();
    s.clanLockUntil = std::max(s.clanLockUntil, Now() + int64_t(hours) * 3600);
}

bool Sect::MayJoin(bool toast) {
    int64_t left = JoinLockLeft();
    if (left > 0 && toast)
        Events::ShowToast(Loc::F("Đang lưu lạc giang hồ: còn {0} mới được bái nhập tông môn mới", LongSpan(left)));
    return left < 1;
}

std::string Sect::LongSpan(int64_t seconds) {
    Span t(std::max<int64_t>(0, seconds));
    if (t.days > 0) return Loc::F("{0} ngày{1}", t.days, t.hours > 0 ? Loc::F(" {0} giờ", t.hours) : "");
    if (t.hours > 0) return Loc::F("{0} giờ{1}", t.hours, t.minutes > 0 ? Loc::F(" {0} phút", t.minutes) : "");
    return Loc::F("{0} phút", std::max<int64_t>(1, t.minutes));
}

std::string Sect::ShortSpan(int64_t seconds) {
    Span t(std::max<int64_t>(0, seconds));
    if (t.days > 0) return Loc::F("{0}n {1}g", t.days, t.hours);
    if (t.hours > 0) return Loc::F("{0}g {1}p", t.hours, t.minutes);
    return Loc::F("{0}p", std::max<int64_t>(1, t.minutes));
}

std::string Sect::HoursText(int hours) {
    return hours % 24 == 0 ? Loc::F("{0} ngày", hours / 24) : Loc::F("{0} giờ", hours);
}

}  // namespace Veltrane::Meta
