#pragma once

#include <cstdint>
#include <string>

#include "online/PlayerSnapshot.h"

// What the world of other players answers with.
namespace Veltrane::Online {

struct ChatMessage {
    std::string Channel;  // "world", "clan", "system" or "pm:" and the other player's id
    std::string FromId;
    std::string FromName;
    std::string Text;
    int FromAvatar = 0;
    int FromRealm = 0;
    int64_t Time = 0;
    bool Mine = false;
};

struct ClanInfo {
    std::string Id;
    std::string Name;
    std::string Notice;
    std::string LeaderName;
    int Emblem = 0;
    int Level = 1;
    int Exp = 0;
    int Members = 0;
    int MaxMembers = 20;
    int Outer = 0;  // members beyond the known ones and the player
    int64_t MinPower = 0;
    int64_t Power = 0;
};

struct ClanMember {
    PlayerPtr P;
    int Role = 0;
    int Contrib = 0;
    bool SignedToday = false;
    int64_t JoinedAt = 0;  // known of a sect that the player founded
};

struct LeaderEntry {
    int Rank = 0;
    PlayerPtr P;
    int64_t Score = 0;
    bool IsMe = false;
};

struct MentorCard {
    PlayerPtr P;
    int Style = 0;
    int Disciples = 0;
    int Graduates = 0;
    std::string Motto;

    bool Full() const { return Disciples > 2; }
};

enum class Board : int { Power, Stage, Tower, Arena };

enum class MentorNews : int {
    Greet,
    Lesson,
    Spar,
    Milestone,
    Graduate,
    Leave,
    TakeIn,
    Guide,
    Transfer,
    DiscipleGraduate,
    Expel
};

}  // namespace Veltrane::Online
