#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "data/ClanDefs.h"
#include "meta/Reward.h"

namespace Veltrane::Online {

// The rule book of the player's sect: levels, techniques, the week, and what outlives a change of sect.
struct ClanRules {
    static constexpr int CreateCostGem = 2000, DonatesPerDay = 3;
    static constexpr int NameMin = 2, NameMax = 14, NoticeMax = 60;
    static constexpr int SignInExp = 30, BossExp = 40;

    static const ClanDef& Def();
    static int MaxLevel();
    static const ClanLevelDef& Level(int lv);
    static int LevelForExp(int64_t exp);
    static int MaxMembers(int lv) { return Level(lv).members; }
    static std::string GradeName(int lv);
    static int NextLevelExp(int lv);  // -1 at the top
    static int SignInContrib(int lv);

    static const ClanTechDef* Tech(std::string_view id);
    static const ClanDonateDef* Donate(std::string_view id);
    static const ClanShopDef* Shop(std::string_view id);
    static int64_t DonateCost(const ClanDonateDef* d);

    static std::string TechBlock(const ClanState* c, const ClanTechDef* t);  // why it cannot rise; empty when it can
    static int TechCost(const ClanTechDef& t, int lv);
    static std::string TechValue(const ClanTechDef& t, int lv);
    static std::string TechStatName(const ClanTechDef& t);
    static int TechLevel(const ClanState* c, std::string_view techId);
    static void SetTechLevel(ClanState& c, std::string_view techId, int lv);

    static int Attempts();
    static double BossHp(int lv, double scale);
    static Reward BossKillReward(int lv);
    static std::shared_ptr<MailItem> BossMail(const std::string& clanName, int lv, const std::string& day);
    static int BossContrib(double damage);

    static void RollWeek(ClanState* c);
    static std::shared_ptr<MailItem> WeeklyReport(const ClanState& c);  // null after an idle week

    // Technique levels and purchases wait in the save between two sects.
    static void BackupTech(ClanState* c, bool left);
    static void RestoreTech(ClanState* c);
};

}  // namespace Veltrane::Online
