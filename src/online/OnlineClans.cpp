/*
 * Answers questions about sects, their boss, spirit veins and auction visitors as a world in which
 * none of this takes place. Lookups give an empty list, optional or null pointer, actions report
 * failure, and the periodic steps do nothing. No method here reads or changes the save or the
 * roster, so they may be called in any order.
 */
#include "online/LocalOnlineService.h"

namespace Veltrane::Online {
std::optional<ClanInfo> LocalOnlineService::MyClan() {
    return {};
}
std::vector<ClanInfo> LocalOnlineService::SearchClans(std::string_view) {
    return {};
}
bool LocalOnlineService::CreateClan(std::string_view, int, std::string_view) {
    return false;
}
bool LocalOnlineService::JoinClan(std::string_view) {
    return false;
}
void LocalOnlineService::LeaveClan() {}
bool LocalOnlineService::SetClanNotice(std::string_view) {
    return false;
}
std::vector<ClanMember> LocalOnlineService::ClanMembers() {
    return {};
}
std::vector<PlayerPtr> LocalOnlineService::ClanMembersOf(std::string_view) {
    return {};
}
bool LocalOnlineService::ClanSignIn() {
    return false;
}
bool LocalOnlineService::ClanDonate(std::string_view) {
    return false;
}
int LocalOnlineService::ClanTechLevel(std::string_view) const {
    return 0;
}
bool LocalOnlineService::ClanUpgradeTech(std::string_view) {
    return false;
}
bool LocalOnlineService::ClanBuy(std::string_view) {
    return false;
}
void LocalOnlineService::ClanAddExp(int) {}
double LocalOnlineService::ClanBossHp() {
    return 0;
}
// One and not zero, so that a share such as remaining / maximum comes out as 0 without a division
// by zero.
double LocalOnlineService::ClanBossMaxHp() {
    return 1;
}
int LocalOnlineService::ClanBossAttemptsLeft() const {
    return 0;
}
void LocalOnlineService::BeginClanBoss() {}
void LocalOnlineService::ReportClanBossDamage(double) {}
std::vector<LeaderEntry> LocalOnlineService::ClanBossRanking() {
    return {};
}
// Null stands for "nobody", here and in the two methods below, so test the result before using it.
PlayerPtr LocalOnlineService::VeinOwner(std::string_view, int) {
    return nullptr;
}
PlayerPtr LocalOnlineService::VeinRaider(std::string_view, int, int64_t) {
    return nullptr;
}
PlayerPtr LocalOnlineService::HourVisitor(uint32_t) {
    return nullptr;
}
std::vector<PlayerPtr> LocalOnlineService::AuctionCrowd(int64_t, int) {
    return {};
}
void LocalOnlineService::ClanSlowTick() {}
void LocalOnlineService::ClanClock() {}
void LocalOnlineService::AccrueClanExp(int64_t) {}
void LocalOnlineService::ClanNewsSaid(const NewsMark&) {}
// Gives a default ClanInfo whatever sect is passed. Unlike the empty optional of MyClan, it does
// not tell the caller that there is no sect.
ClanInfo LocalOnlineService::InfoOf(const BotClan&) {
    return {};
}
std::string LocalOnlineService::ClanLine(const BotPtr&, bool) {
    return {};
}
}  // namespace Veltrane::Online
