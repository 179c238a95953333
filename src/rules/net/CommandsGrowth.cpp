#include "core/G.h"
#include "meta/AlchemySystem.h"
#include "meta/ArtifactSystem.h"
#include "meta/CultivationSystem.h"
#include "meta/PetSystem.h"
#include "meta/Wallet.h"
#include "net/CommandFamilies.h"

// The hero's growth outside gear: cultivation, pills, artifacts, pets.
namespace Veltrane::Net::TxCommands {

namespace {

// Pills

Reward BrewQuickly(const TxArgs& args) {
    const DanRecipeDef* recipe = Known("recipe", G::Dan->Recipe(args.Str("recipe", 48)));
    Reward reward = G::Dan->Quick(recipe, args.Int("times", 1, 5));
    Allow(!reward.IsEmpty());
    return reward;
}

std::string PillOfKind(const std::string& id, std::initializer_list<std::string_view> kinds) {
    const DanPillDef* pill = Known("pill", G::Dan->Pill(id));
    if (std::ranges::find(kinds, pill->kind) == kinds.end()) TxArgs::Bad("pill");
    return id;
}

void UsePill(const TxArgs& args) {
    Allow(G::Dan->Use(PillOfKind(args.Str("pill", 48), {"tuvi", "energy", "buff"})));
}

void CarryPill(const TxArgs& args) {
    int slot = args.Int("slot", 0, 7);
    Allow(slot < std::min(G::Dan->Slots(), int(G::S().danSlots.size())));
    std::string pill = args.OptionalStr("pill", 48);
    if (!pill.empty()) Allow(G::Wallet->Has(PillOfKind(pill, {"heal", "revive"}), 1));
    G::Dan->SetSlot(slot, pill);
}

// Artifacts

ArtifactPtr Owned(const TxArgs& args) {
    return Known("id", G::Arts->Get(args.Str("id", 48)));
}

IdsOut Summon(const TxArgs& args) {
    IdsOut drawn{G::Arts->Summon(OneOrTen(args, "n"))};
    Allow(!drawn.ids.empty());
    return drawn;
}

void WearArtifact(const TxArgs& args) {
    ArtifactPtr artifact = Owned(args);
    int slot = args.Int("slot", 0, 2);
    Allow(slot < G::Arts->SlotsUnlocked());
    G::Arts->Equip(artifact->id, slot);
}

// Pets

PetPtr Pet(const TxArgs& args) {
    PetPtr pet = Known("id", G::Pets->Get(args.Str("id", 48)));
    Known("id", G::Pets->Def(pet->id));
    return pet;
}

FlagOut OpenPets() {
    G::Pets->Sanitize();
    return {G::Pets->EnsureGift()};
}

HatchOut Hatch(const TxArgs& args) {
    return HatchOut::Of(Granted(G::Pets->Hatch(OneOrTen(args, "n"))));
}

CountOut LevelPet(const TxArgs& args) {
    PetPtr pet = Pet(args);
    return {G::Pets->LevelUpMany(pet, args.Int("max", 1, 100))};
}

void SetSupport(const TxArgs& args) {
    int slot = args.Int("slot", 0, 1);
    Allow(slot < G::Pets->SupportSlots());
    bool named = !args.OptionalStr("id", 48).empty();
    Allow(G::Pets->SetSupport(slot, named ? Pet(args)->id : ""));
}

}  // namespace

CommandTable GrowthCommands() {
    return {
        {"cult_pills", "count", nullptr,
         [](const TxArgs& args) { return CountOut{G::Cult->UsePills(args.Int("count", 1, 1000000))}; }},
        {"cult_meridians", "count", nullptr,
         [](const TxArgs& args) { return CountOut{G::Cult->OpenMeridians(args.Int("count", 1, 100))}; }},

        {"dan_quick", "recipe times", nullptr, BrewQuickly},
        {"dan_use", "pill", nullptr, UsePill},
        {"dan_slot", "slot pill", nullptr, CarryPill},

        {"art_summon", "n", nullptr, Summon},
        {"art_level", "id", nullptr, [](const TxArgs& args) { Allow(G::Arts->LevelUp(Owned(args))); }},
        {"art_level_all", "", nullptr, [] { return CountOut{G::Arts->LevelAll()}; }},
        {"art_equip", "id slot", nullptr, WearArtifact},
        {"art_unequip", "slot", nullptr, [](const TxArgs& args) { G::Arts->Unequip(args.Int("slot", 0, 2)); }},
        {"art_quick_equip", "", nullptr, [] { G::Arts->QuickEquip(); }},

        {"pet_open", "", nullptr, OpenPets},
        {"pet_hatch", "n", nullptr, Hatch},
        {"pet_level", "id max", nullptr, LevelPet},
        {"pet_star", "id", nullptr, [](const TxArgs& args) { Allow(G::Pets->StarUp(Pet(args))); }},
        {"pet_deploy", "id", nullptr, [](const TxArgs& args) { G::Pets->Deploy(Pet(args)->id); }},
        {"pet_support", "slot id", nullptr, SetSupport},
    };
}

}  // namespace Veltrane::Net::TxCommands
