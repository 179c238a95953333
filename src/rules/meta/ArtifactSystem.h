#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Rng.h"
#include "data/CombatDefs.h"
#include "save/PlayerSave.h"

namespace Veltrane::Meta {

using ArtifactPtr = std::shared_ptr<ArtifactState>;

// The player's artifacts: summoned, levelled with spare copies, worn in slots that open with the realm.
class ArtifactSystem {
public:
    static constexpr int MaxLevel = 20;

    // How much an artifact strengthens the hero by being owned, beside one of rarity 3.
    static float OwnedShare(const ArtifactDef& def) { return 1 + float(def.rarity - 3) * 0.5f; }

    ArtifactPtr Get(std::string_view id) const;
    int CopiesNeeded(const ArtifactPtr& a) const { return (3 * (a->level + 2) + 1) / 2; }
    bool CanLevel(const ArtifactPtr& a) const { return a->level < MaxLevel && a->copies >= CopiesNeeded(a); }
    int SlotsUnlocked() const;

    bool LevelUp(const ArtifactPtr& a);
    int LevelAll();
    void Equip(std::string id, int slot);
    void Unequip(int slot);
    void QuickEquip();
    ArtifactPtr Add(std::string_view id, int copies);
    std::vector<std::string> Summon(int n);  // ids in pull order; empty when it could not be paid

private:
    bool Pay(int n);
    std::string Draw();
    void Worn();

    Rng _rng{Rng::NewSeed(20817)};
};

}  // namespace Veltrane::Meta
