#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/MetaDefs.h"
#include "meta/Reward.h"
#include "online/PlayerSnapshot.h"

namespace Veltrane::Meta {

// The player's own spirit vein, which raises idle income, and the nodes of the vein map, which yield to whoever holds
// them and are taken and raided.
class VeinSystem {
public:
    static const VeinDef& D();
    bool On() const;
    bool Unlocked() const;

    // The own vein
    int GradeCount() const { return int(D().grades.size()); }
    int Grade() const;
    int Level() const;
    const VeinGradeDef& GradeDef(int g) const;
    static std::string GradeIcon(int g);
    float IdleBonus() const;
    float BonusAt(int grade, int level) const;
    bool IsMaxLevel() const { return Level() >= D().levels; }
    bool IsMaxGrade() const { return Grade() >= GradeCount() - 1; }
    int64_t LevelCost() const;
    int ThangCost() const;
    bool LevelUp();
    bool Thang();

    // Holding nodes
    const VeinNodeDef* Node(std::string_view id) const;
    void EnsureDay();
    int AttemptsLeft();
    int HoldMax() const;
    RecordList<VeinHold> Held() const;
    std::shared_ptr<VeinHold> HoldOf(std::string_view node) const;
    PlayerPtr Owner(const VeinNodeDef& n, bool& mine) const;
    Reward Pending(const VeinHold& h, bool roll) const;
    static int64_t Amount(float x, bool roll);  // the fraction is a chance when rolled, dropped when only shown
    double PendingHours(const VeinHold& h) const;
    bool HasPending() const;
    Reward CollectAll();
    void Abandon(const std::shared_ptr<VeinHold>& h);
    std::string YieldLine(const VeinNodeDef& n) const;

    // Taking nodes
    std::string WhyNot(const VeinNodeDef& n, bool revenge);  // empty when a capture may start
    void Seize(const VeinNodeDef& n, const std::function<void(bool)>& done,
               std::shared_ptr<VeinLog> revengeOf = nullptr);
    bool BeginSeize(const VeinNodeDef& n, const std::shared_ptr<VeinLog>& revengeOf, PlayerPtr& owner);
    void Take(const VeinNodeDef& n, const PlayerSnapshot* from, bool revenge);
    void EndSeize(std::string_view node, const PlayerPtr& owner, const std::shared_ptr<VeinLog>& revengeOf, bool won);
    static double TypicalPower();
    double SimOwnerPower(const VeinNodeDef& n) const;
    void ResolveSimulated(const VeinNodeDef& n, bool won);

    // Raids (VeinRaids.cpp)
    int SimulateRaids();  // the number of nodes lost
    PlayerPtr Raider(const VeinLog& l) const;
    void Log(VeinLog entry);
    bool CanRevenge(const VeinLog* l) const;
    void Revenge(const std::shared_ptr<VeinLog>& l, const std::function<void(bool)>& done);
    bool HasNews() const;
    void MarkSeen();
};

}  // namespace Veltrane::Meta
