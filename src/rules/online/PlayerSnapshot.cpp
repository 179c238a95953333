#include "online/PlayerSnapshot.h"

#include "core/Front.h"
#include "meta/Outfits.h"

namespace Veltrane::Online {

HeroLoadout PlayerSnapshot::ToLoadout() const {
    HeroLoadout lo;
    lo.Name = Name;
    lo.Avatar = Avatar;
    lo.RealmStep = RealmStep;
    lo.Atk = Atk;
    lo.Hp = Hp;
    lo.Shield = Shield;
    lo.Power = Power;
    lo.Pet = Pet;
    lo.PetLevel = PetLevel;
    lo.PetStar = PetStar;
    lo.Look = LookId();
    lo.Stats[Stat::atk] = Atk;
    lo.Stats[Stat::hp] = Hp;
    lo.Stats[Stat::shield] = Shield;
    lo.Stats[Stat::crit] = Crit;
    lo.Stats[Stat::critDmg] = CritDmg;
    lo.Stats[Stat::aspd] = Aspd;
    lo.Stats[Stat::lifesteal] = Lifesteal;
    lo.Stats[Stat::dr] = Dr;
    return lo;
}

PlayerSnapshot PlayerSnapshot::FromLoadout(const std::string& id, const HeroLoadout& lo) {
    PlayerSnapshot p;
    p.Id = id;
    p.Name = lo.Name;
    p.Avatar = lo.Avatar;
    p.RealmStep = lo.RealmStep;
    p.Power = lo.Power;
    p.Atk = lo.Atk;
    p.Hp = lo.Hp;
    p.Shield = lo.Shield;
    p.Crit = lo.Stats[Stat::crit];
    p.CritDmg = lo.Stats[Stat::critDmg];
    p.Aspd = lo.Stats[Stat::aspd];
    p.Lifesteal = lo.Stats[Stat::lifesteal];
    p.Dr = lo.Stats[Stat::dr];
    p.Pet = lo.Pet;
    p.PetLevel = lo.PetLevel;
    p.PetStar = lo.PetStar;
    p.IsBot = false;
    p.Online = true;
    return p;
}

std::string PlayerSnapshot::LookId() const {
    if (!Look.empty() && Front::ClipExists(Look, "idle")) return Look;
    if (Female && Outfits::FemaleArt()) return "hero_f";
    std::string drawn = "hero_s_" + MainSet;
    return !MainSet.empty() && Front::ClipExists(drawn, "idle") ? drawn : "hero";
}

}  // namespace Veltrane::Online
