#pragma once

#include <cstdint>
#include <string>

#include "save/RecordList.h"

// How far the player has come, and the settings.
namespace Veltrane::Save {

struct PityState {
    std::string chest;
    int sinceRarity = 0;
    int sinceS = 0;
    int adUsed = 0;
    int64_t nextFree = 0;
    int total = 0;
    int claimMask = 0;
    bool lostFifty = false;
};

struct DungeonState {
    std::string id;
    int maxLevel = 0;
    int used = 0;
};

struct MiniState {
    std::string id;
    int plays = 0;
    int best = 0;
    std::string recordDay;
    std::string gemDay;
};

struct QuestState {
    std::string id;
    int progress = 0;
    bool claimed = false;
};

struct JourneyState {
    RecordList<QuestState> goals;
    int pts = 0;
    int milestoneMask = 0;
    bool seen = false;
};

struct AdCredit {
    std::string placement;
    std::string eventId;
    int64_t time = 0;
};

// Bookkeeping that the player never sees.
struct HiddenState {
    std::vector<int64_t> raidCaches;
    RecordList<AdCredit> ads;
};

struct SettingsState {
    float music = 0.7f;
    float sfx = 0.9f;
    bool vibrate = true;
    bool lowFx = false;
    bool reduceMotion = false;
    bool largeText = false;
    int speed = 1;
    bool autoSkill = true;
    bool unlockAll = false;
    bool devMode = false;
    int bannerStyle = 0;
    int frameStyle = 0;
    int powerStyle = 0;
    int cardStyle = 0;
    bool artFast = false;
    bool showRealmTag = true;
    int pickHint = 0;  // 0 for new players only, 1 on, 2 off
};

}  // namespace Veltrane::Save
