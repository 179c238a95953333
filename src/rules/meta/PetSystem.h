#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Rng.h"
#include "data/MetaDefs.h"
#include "data/StatBlock.h"
#include "engine/base/Color.h"
#include "meta/HeroLoadout.h"
#include "save/PlayerSave.h"

namespace Veltrane::Meta {

using PetPtr = std::shared_ptr<PetState>;

struct HatchResult {
    const PetDef* Def = nullptr;
    bool New = false;
    int Shards = 0;
    int Soul = 0;
};

// The player's spirit pets: one fights beside the hero, others lend a share of what they give.
class PetSystem {
public:
    static const PetRulesDef& R();
    static const PetHatchDef& H();
    static const std::vector<PetDef>& Defs();

    const PetDef* Def(std::string_view id) const;
    PetPtr Get(std::string_view id) const;
    bool Owned(std::string_view id) const { return Get(id) != nullptr; }
    PetPtr Active() const;  // null unless owned and defined
    bool Unlocked() const;

    static int Grade(const PetDef* d);
    static std::string GradeName(const PetDef* d);
    static Color GradeColor(const PetDef* d);
    static Color Tint(const PetDef* d);
    std::vector<const PetDef*> AllByGrade() const;

    static bool Awakened(int star) { return star > 4; }
    static float Factor(int level, int star);
    static float PassiveValue(const PetDef* d, int level, int star);
    float PassiveValue(const PetPtr& p) const;
    static float AtkMult(const PetDef* d, int level, int star);
    static float SkillMult(const PetDef* d, int level, int star);
    static float SkillPct(const PetDef* d, float basePct, int star);
    static float SkillCd(const PetDef* d, int star);
    static float PowerShare(const PetDef* d, int level, int star);
    static int64_t Power(const PetDef* d, int level, int star, const HeroLoadout& lo);
    int64_t PowerAll(const HeroLoadout& lo) const;

    static int FoodCost(int level);
    static int SoulCost(int level);
    std::string LevelBlock(const PetPtr& p) const;  // why the pet cannot level; empty when it can
    static int StarCost(const PetPtr& p);
    static bool CanStar(const PetPtr& p);

    int SupportSlots() const;
    bool IsSupport(std::string_view id) const;
    int CollectionCount() const;
    bool AllOwned() const;
    bool TuTuong() const;
    int Eggs() const;
    bool HasNews() const;
    int HatchesToHigh() const;
    int HatchesToDivine() const;
    void Price(int n, int& eggs, int& gems) const;
    bool CanHatch(int n) const;
    static int DupShards(const PetDef* d);

    void StatsInto(StatBlock& stats) const;
    void FillLoadout(HeroLoadout& lo) const;

    std::optional<std::vector<HatchResult>> Hatch(int n);  // none when it could not be paid
    const PetDef* Roll();
    HatchResult Add(const PetDef* d);  // the caller saves
    bool LevelUp(const PetPtr& p);
    int LevelUpMany(const PetPtr& p, int max);
    bool StarUp(const PetPtr& p);
    static void SpareShardsToSoul(const PetPtr& p);
    void Deploy(std::string id);
    bool SetSupport(int slot, std::string id);
    void Sanitize();
    bool EnsureGift();
    void Changed();

private:
    bool Usable(std::string_view id) const { return Def(id) && Owned(id); }
    void AddPassive(StatBlock& stats, const PetPtr& p, float share) const;
    int RollGrade();

    Rng _rng{Rng::NewSeed(40565)};
};

}  // namespace Veltrane::Meta
