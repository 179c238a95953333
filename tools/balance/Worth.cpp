#include "Worth.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include "Trial.h"
#include "battle/BattleConsole.h"
#include "core/G.h"
#include "data/GameData.h"
#include "net/BattleSetup.h"

namespace Veltrane::Balance {
namespace {

constexpr int Battles = 60;
constexpr int Places[] = {103, 105, 107, 109, 110, 112, 115, 118, 120};  // all modes
constexpr double Wanted = 0.35;                                          // won without any help

struct Candidate {
    std::string Name, Group;
    std::function<void(HeroLoadout&)> Equip = [](HeroLoadout&) {};
    Chooser Choose = AutoPlay::PickPerk;
    const PerkDef* Gift = nullptr;
    bool Defense = false;
    double Won = 0;
};

BattleConfig At(int stage, double power, const Candidate& c) {
    BattleConfig cfg = BattleSetup::Stage(G::Data->Stage(stage), 0);
    HeroLoadout hero = SampleHero(int64_t(power), stage);
    hero.Artifacts.clear();
    hero.ArtifactLevels.clear();
    hero.Pet.clear();
    c.Equip(hero);
    cfg.Hero = std::make_shared<const HeroLoadout>(hero);
    return cfg;
}

double Share(int stage, double power, const Candidate& c) {
    BattleConfig cfg = At(stage, power, c);
    int won = 0;
    for (int seed = 1; seed <= Battles; ++seed) won += Fight(cfg, seed, c.Choose, c.Gift).Won;
    return double(won) / Battles;
}

double PowerFor(int stage) {
    double low = double(G::Data->Stage(stage).recPower) / 8, high = low * 64;
    for (int i = 0; i < 9; ++i) {
        double middle = std::sqrt(low * high);
        (Share(stage, middle, {}) < Wanted ? low : high) = middle;
    }
    return high;
}

int PickFromSet(const BattleSim& sim, std::string_view set) {
    for (size_t i = 0; i < sim.CurrentOffers.size(); ++i) {
        if (sim.CurrentOffers[i].Perk->setId == set) return int(i);
    }
    return AutoPlay::PickPerk(sim);
}

std::vector<Candidate> Candidates() {
    std::vector<Candidate> all;
    auto perk = [&](const PerkDef& p, const std::string& group, bool defense = false) {
        all.push_back(
            {p.id, group + " " + std::to_string(p.rarity), [](HeroLoadout&) {}, AutoPlay::PickPerk, &p, defense});
    };
    for (const SkillSetDef& set : G::Data->Combat.skillSets) {
        all.push_back(
            {set.id, "set", [](HeroLoadout&) {}, [&](const BattleSim& sim) { return PickFromSet(sim, set.id); }});
        for (const PerkDef& p : set.perks) perk(p, "perk");
        perk(set.awaken, "awaken");
        perk(set.divine, "divine");
        perk(set.daithanh, "daithanh");
        perk(set.daithanhDiv, "daithanhDiv");
    }
    for (const PerkDef& p : G::Data->Combat.genericPerks) perk(p, "perk");
    for (const PerkDef& p : G::Data->Combat.daoPerks) perk(p, "perk");
    for (const PerkDef& p : G::Data->Combat.rarePerks) perk(p, "rare");
    for (const PerkDef& p : G::Data->Combat.formationPerks) perk(p, "formation", true);
    for (const ArtifactDef& a : G::Data->Combat.artifacts) {
        all.push_back({a.id, "artifact " + std::to_string(a.rarity), [&](HeroLoadout& hero) {
                           hero.Artifacts = {a.id};
                           hero.ArtifactLevels = {6};
                       }});
    }
    for (const PetDef& p : G::Data->Meta.pets) {
        all.push_back({p.id, "pet " + std::to_string(p.rarity), [&](HeroLoadout& hero) {
                           hero.Pet = p.id;
                           hero.PetLevel = 25;
                           hero.PetStar = 2;
                       }});
    }
    return all;
}

}  // namespace

void MeasureWorth() {
    std::vector<double> powers(std::size(Places));
    Spread(int(powers.size()), [&](int i) { powers[size_t(i)] = PowerFor(Places[i]); });

    std::vector<Candidate> all = Candidates();
    Spread(int(all.size()), [&](int i) {
        Candidate& c = all[size_t(i)];
        int counted = 0;
        for (size_t place = 0; place < powers.size(); ++place) {
            bool defense = G::Data->Stage(Places[place]).mode == "defense";
            if (c.Defense && !defense) continue;
            c.Won += Share(Places[place], powers[place], c);
            ++counted;
        }
        c.Won /= counted;
    });

    std::map<std::string, std::vector<double>> groups;
    for (const Candidate& c : all) groups[c.Group].push_back(c.Won);
    std::puts("name\tgroup\twon\tof the median");
    for (const Candidate& c : all) {
        std::vector<double>& others = groups[c.Group];
        std::ranges::sort(others);
        std::printf("%s\t%s\t%.2f\t%.2f\n", c.Name.c_str(), c.Group.c_str(), c.Won, c.Won / others[others.size() / 2]);
    }
}

}  // namespace Veltrane::Balance
