#pragma once

#include "core/Loc.h"
#include "save/ProgressRecords.h"
#include "save/SectRecords.h"
#include "save/WorldRecords.h"

namespace Veltrane::Save {

// The whole state of one player. Times are Unix seconds of the game's clock, days and weeks its keys ("" for never),
// masks bit sets. The order is that of the file.
struct PlayerSave {
    static constexpr int GearPresetCount = 3;

    int version = 1;
    std::string playerId;
    std::string playerName = Loc::T("Kiếm Tu");
    int avatar = 0;
    int frameSel = -1;  // -1: the frame of the realm
    std::vector<std::string> recentStickers;
    DongPhuState dongPhu;
    SuDoState suDo;
    MarketState market;
    std::vector<std::string> recentEmoji;
    int64_t createdUtc = 0;
    int64_t lastSeenUtc = 0;
    RecordList<WalletEntry> wallet;
    BattleTicket battle;
    MiniTicket mini;
    RecordList<BotDue> botDue;
    HiddenState hidden;
    int nextUid = 1;
    RecordList<GearItem> items;
    std::array<int, 6> equipped{};
    RecordList<ArtifactState> artifacts;
    std::array<std::string, 3> equippedArtifacts;
    RecordList<GearPreset> gearPresets;
    int gearPreset = 0;
    int artifactPity = 0;
    int kiepVan = 0;
    bool gift060 = false;
    int stageCleared = 0;
    int stageSelected = 1;
    std::array<int, 512> stars{};  // by stage number
    int stageLayout = 0;
    std::vector<int> starChestsClaimed;
    int realmStep = 0;
    double tuVi = 0;
    int meridian = 0;
    std::array<int, 96> canCo{};  // by realm step
    std::string retrainDay;
    int retrainUsed = 0;
    bool xq070 = false;
    int danRank = 1;
    int danExp = 0;
    std::vector<std::string> danMastered;
    std::array<std::string, 3> danSlots;
    RecordList<PillBuff> buffs;
    int veinGrade = 0;
    int veinLevel = 1;
    RecordList<VeinHold> veins;
    RecordList<VeinLog> veinLog;
    std::string veinDay;
    int veinAttempts = 0;
    int64_t veinSeen = 0;
    int64_t energyUpdatedUtc = 0;
    int64_t idleStartUtc = 0;
    int64_t clockMax = 0;
    bool clockRescued = false;
    int64_t dayHold = 0;
    std::vector<std::string> resetDays;
    int tamper = 0;
    std::string origin;
    int giftEnergyToday = 0;
    std::string energyPillDay;
    int energyPills = 0;
    int frontierStage = 0;
    int frontierLosses = 0;
    int64_t frontierSince = 0;
    std::string kimDanDay;
    std::vector<std::string> idleCarryIds;
    std::vector<float> idleCarry;
    int quickIdleUsed = 0;
    int energyBuys = 0;
    int energyAds = 0;
    int goldPackBuys = 0;
    int quickIdleAds = 0;
    int doubleAds = 0;
    int rerollAds = 0;
    int64_t lastWinGold = 0;
    RecordList<DungeonState> dungeons;
    int towerFloor = 0;
    RecordList<MiniState> minis;
    std::string dayKey;
    std::string weekKey;
    RecordList<QuestState> dailyQuests;
    RecordList<QuestState> weeklyQuests;
    RecordList<QuestState> achievements;
    int dailyPts = 0;
    int weeklyPts = 0;
    int dailyMilestoneMask = 0;
    int weeklyMilestoneMask = 0;
    int loginDay = 0;
    std::string lastLoginClaim;
    JourneyState journey;
    std::string worshipDay;
    std::string assistDay;
    std::vector<std::string> assistUsed;
    int worshipMask = 0;
    RecordList<PityState> pity;
    bool autoPlayOn = true;
    int gender = 0;  // 0 male, 1 female
    bool genderChosen = false;
    std::string privilegeClaimDay;
    bool freeGemsClaimedToday = false;
    int featuredIndex = 0;
    ArenaState arena;
    std::shared_ptr<ClanState> clan;  // null outside a sect
    int64_t clanContribLife = 0;
    RecordList<PetState> pets;
    std::string petActive;
    std::array<std::string, 2> petSupport;
    int petPity = 0;
    int petPityDivine = 0;
    int petHatches = 0;
    bool petGiftGiven = false;
    int64_t clanLockUntil = 0;
    int64_t clanLastLeave = 0;
    int clanLeaves = 0;
    RecordList<FriendState> friends;
    RecordList<FriendState> friendRequests;
    RecordList<ChatMsg> chat;
    RecordList<MailItem> mail;
    int64_t totalKills = 0;
    int arenaWinsTotal = 0;
    std::vector<std::string> flags;
    std::string outfit;
    std::vector<std::string> outfitsUnlocked;
    std::vector<std::string> collected;
    std::vector<std::string> collectionClaimed;
    int passSeason = 0;
    int passXp = 0;
    int64_t passFreeMask = 0;
    int64_t passPremMask = 0;
    SettingsState settings;

    bool HasFlag(std::string_view flag) const;
    void SetFlag(std::string_view flag);
};

}  // namespace Veltrane::Save
