#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "data/MetaDefs.h"
#include "data/StatBlock.h"
#include "engine/base/Color.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

// Pills: who may make them, what they cost, and what they do outside a battle.
class AlchemySystem {
public:
    static constexpr int EnergyPillsDaily = 3;
    static const std::array<std::string, 9>& RankNums();

    static const AlchemyDef& D();
    bool On() const { return !D().recipes.empty(); }
    int RankMax() const;
    int Rank() const;
    std::string RankName(int rank) const;
    std::string RankName() const { return RankName(Rank()); }
    int ExpNeed() const;
    bool IsMaxRank() const { return Rank() >= RankMax(); }
    bool ExamReady() const;
    const DanRecipeDef* ExamRecipe() const;
    static std::string RankIcon(int rank);

    const DanRecipeDef* Recipe(std::string_view id) const;
    const DanPillDef* Pill(std::string_view id) const;
    bool Unlocked(const DanRecipeDef& r) const { return Rank() >= r.rank; }
    bool Mastered(const DanRecipeDef& r) const;
    int64_t GoldCost(const DanRecipeDef& r) const;
    int FreeLeft() const;
    static bool IsFreeRecipe(const DanRecipeDef& r) { return r.pill == "pill" && r.rank < 2; }
    bool CanAfford(const DanRecipeDef* r, int times, bool free) const;
    bool Pay(const DanRecipeDef& r, int times, bool free);

    // Grades of the pills in the furnace, 0 to 3.
    int Yield(const DanRecipeDef* r, const std::vector<int>& grades) const;
    static int RoundGrade(const std::vector<int>& grades);
    static std::string GradeName(int grade);
    static Color GradeColor(int grade);
    float DoubleChance() const;
    Reward Complete(const DanRecipeDef* r, const std::vector<int>& grades, bool exam, bool& rankUp, bool& doubled);
    bool QuickYields(const DanRecipeDef& r) const;
    Reward Quick(const DanRecipeDef* r, int times);

    bool Use(std::string_view pillId);
    void AddBuff(const DanPillDef& pill);
    int64_t BuffLeft(std::string_view id) const;
    void AddBuffStats(StatBlock& stats) const;  // forgets the buffs that have ended
    std::vector<const DanPillDef*> ActiveBuffs() const;
    int64_t NextBuffEnd() const;  // the largest number without a buff

    int Slots() const;
    std::string Slot(int i) const;
    void SetSlot(int i, std::string pillId);
    std::vector<const DanPillDef*> BattlePills() const;
    void Consume(std::string_view pillId);

private:
    int QuickGrade() const { return IsMaxRank() ? 2 : 1; }
    bool UseTuVi(const DanPillDef& pill);
    bool UseEnergy(const DanPillDef& pill);
};

}  // namespace Veltrane::Meta
