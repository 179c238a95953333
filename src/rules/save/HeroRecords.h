#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "save/MaskedAmount.h"
#include "save/RecordList.h"

// What the player owns, wears and fights with.
namespace Veltrane::Save {

struct WalletEntry {
    std::string id;
    MaskedAmount amount;
};

struct CurrencyEntry {
    std::string id;
    int64_t amount = 0;
};

// A level or a count by id.
struct KVInt {
    std::string k;
    int v = 0;
};

struct GearItem {
    int uid = 0;
    std::string itemId;
    int rarity = 0;
    int level = 1;
    int stars = 0;
    bool locked = false;
    bool isNew = true;
};

struct ArtifactState {
    std::string id;
    int level = 1;
    int copies = 0;
};

struct GearPreset {
    std::array<int, 6> gear{};
    std::array<std::string, 3> arts;
    bool used = false;
};

struct PetState {
    std::string id;
    int level = 1;
    int star = 1;
    int shards = 0;
};

struct PillBuff {
    std::string id;
    int64_t until = 0;
};

// A fighter as it stood when a battle began.
struct LoadoutData {
    std::vector<float> stats;  // by Stat
    float atk = 0;
    float hp = 0;
    float shield = 0;
    float realmMul = 1;
    int64_t power = 0;
    int realmStep = 0;
    int avatar = 0;
    int petLevel = 1;
    int petStar = 1;
    std::string name;
    std::string look;
    std::string pet;
    std::vector<std::string> keys;  // "word" or "word=value"
    std::vector<std::string> divineSets;
    std::vector<std::string> startPerkSets;
    std::vector<std::string> artifacts;
    std::vector<int> artifactLevels;

    bool Has() const { return !stats.empty(); }
};

// The battle in progress; the finish must name it.
struct BattleTicket {
    std::string id;
    int kind = 0;
    int stage = 0;
    std::string dungeon;
    int region = 0;
    int seed = 0;
    float weak = 0;
    std::string helper;
    float helperMult = 0;
    int64_t started = 0;
    LoadoutData hero;
    LoadoutData opp;
    std::string oppId;
    int oppPoints = 0;
    bool revenge = false;
    int64_t logTime = 0;
    std::string elem;
    std::string node;
    std::string duel;  // "tyvo", "war" or empty
    std::string duelSect;

    BattleTicket Copy() const { return *this; }
};

// The mini-game round in progress.
struct MiniTicket {
    std::string id;
    std::string game;
    int64_t started = 0;
    int step = 0;
    bool retrain = false;
    double booked = 0;
    std::string recipe;
    bool exam = false;
    bool free = false;
    int pills = 0;

    bool Open() const { return !id.empty(); }
};

}  // namespace Veltrane::Save
