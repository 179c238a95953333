#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

enum class SuDoTask : int { ThinhAn, LuyenCong, ThuGiao, LuanBan };

// The tables of master and disciple. Those with texts are made on first use, when the language is known.
struct SuDoRules {
    static constexpr int XuatSuStep = 27, ThuDoStep = 27;
    static constexpr int64_t LeaveCooldown = 86400;
    static constexpr int TasksForTransfer = 2, FreeRefreshes = 3, MaxApplicants = 3, GraduatedKept = 12,
                         TakenKept = 300;
    static constexpr float TransferShare = 0.08f, LessonShare = 0.02f, FeedBoost = 0.6f;
    static constexpr int TransferBond = 10, BondGuide = 10, BondFeed = 15;
    static constexpr int SudeGuide = 15, SudeTransfer = 25, SudeTakeIn = 50, SudeGraduate = 300;

    struct StyleDef {
        std::string Name, Desc;
        Color Tint;
    };
    struct TaskDef {
        SuDoTask Task;
        std::string Name, Desc, Icon, Go;
        int Goal, Bond;
    };
    struct Lesson {
        std::string Title, Text;
    };
    struct ShopItem {
        std::string Id, Label;
        int Amount, Cost, Limit;  // a negative amount: minutes of idle gold
    };

    static const std::array<StyleDef, 3>& Styles();
    static const std::array<TaskDef, 4>& Tasks();
    static const std::array<Lesson, 16>& Lessons();
    static const std::array<ShopItem, 6>& Shop();

    static constexpr int MaxBondLevel = 8;
    static constexpr std::array<int, MaxBondLevel> BondAt{0, 60, 160, 300, 480, 700, 960, 1260};
    static int BondLevel(int bond);
    static Reward BondGift(int level);

    static constexpr std::array<int, 4> MilestoneStep{9, 18, 22, 27};
    static constexpr std::array<int, 3> DiscipleMilestoneSude{60, 120, 150};
    static const std::array<std::string, 4>& MilestoneName();
    static Reward MilestoneGift(int i);

    static constexpr std::array<int, 5> RankSude{0, 300, 1000, 2500, 5000}, RankSlots{3, 3, 4, 4, 5};
    static const std::array<std::string, 5>& RankNames();
    static int Rank(int64_t earned);
};

}  // namespace Veltrane::Meta
