#include "battle/BattleWords.h"

#include <algorithm>
#include <iterator>

namespace Veltrane::Battle {
namespace {

constexpr std::string_view Triggers[] = {"passive",   "instant",   "periodic", "everyN",   "everyBlade", "crowd",
                                         "lowHp",     "waveStart", "onHit",    "onCrit",   "onKill",     "onDodge",
                                         "onDamaged", "onParry",   "onBlade",  "onTatSat", "onTranOpen", "onSkill"};
constexpr std::string_view Acts[] = {"stat",  "buff",   "heal",   "shield", "invuln",  "status", "strike", "aoe",
                                     "dash",  "gate",   "rain",   "wave",   "sword",   "lunge",  "whirl",  "chain",
                                     "stomp", "cleave", "sunder", "turret", "explode", "orbit",  "special"};
constexpr std::string_view Statuses[] = {"slow", "root", "stun", "burn", "bleed", "poison", "freeze", "armorBreak"};
constexpr std::string_view Specials[] = {
    "bachChien",   "bladeStance", "burnExplode",   "burnHaste",      "critStack",   "critThe",        "cuongHuyet",
    "dodgeCrit",   "dodgeTran",   "execute",       "firstHitCrit",   "healTran",    "khaiThien",      "khaiThienSplit",
    "theHp",       "khiBurn",     "khiOnKill",     "lightningThe",   "nghichHuyet", "overhealShield", "reviveOnce",
    "thunderMark", "tranHitGain", "tranLifesteal", "tranOrbitHaste", "tuongSinh",   "turretPower"};
constexpr std::string_view Roles[] = {"melee",  "ranged", "fast",   "exploder", "summoner",
                                      "healer", "tank",   "shield", "boss",     "fly"};

static_assert(std::size(Triggers) == size_t(PerkTrigger::none));
static_assert(std::size(Acts) == size_t(EffectAct::none));
static_assert(std::size(Statuses) == size_t(StatusKind::none));
static_assert(std::size(Specials) == size_t(PerkSpecial::none));

// An unknown word gives the place behind the last one: `none`.
template <class Enum, size_t N>
Enum Parse(const std::string_view (&words)[N], std::string_view word) {
    return Enum(std::find(std::begin(words), std::end(words), word) - std::begin(words));
}

}  // namespace

PerkTrigger ParseTrigger(std::string_view word) {
    return Parse<PerkTrigger>(Triggers, word);
}
EffectAct ParseAct(std::string_view word) {
    return Parse<EffectAct>(Acts, word);
}
StatusKind ParseStatus(std::string_view word) {
    return Parse<StatusKind>(Statuses, word);
}
PerkSpecial ParseSpecial(std::string_view word) {
    return Parse<PerkSpecial>(Specials, word);
}

UnitRole ParseRole(std::string_view word) {
    UnitRole role = Parse<UnitRole>(Roles, word);
    return size_t(role) < std::size(Roles) ? role : UnitRole::melee;
}

}  // namespace Veltrane::Battle
