#pragma once

#include "core/Names.h"

namespace Veltrane::Data {
class GameData;
}
namespace Veltrane::Save {
class SaveManager;
struct PlayerSave;
}  // namespace Veltrane::Save
namespace Veltrane::Meta {
class Wallet;
class HeroStats;
class InventorySystem;
class CultivationSystem;
class AlchemySystem;
class VeinSystem;
class DongPhuSystem;
class ArtifactSystem;
class PetSystem;
class ShopSystem;
class IdleSystem;
class QuestSystem;
class JourneySystem;
class PassSystem;
class ProgressSystem;
}  // namespace Veltrane::Meta
namespace Veltrane::Online {
class LocalOnlineService;
}
namespace Veltrane::Audio {
class AudioManager;
}
namespace Veltrane::UI {
class UIManager;
}
namespace Veltrane::Battle {
class BattleManager;
}

namespace Veltrane::Core {

// Every long-lived service. What lives above the rules is null in tests and until start-up has made it.
struct G {
    static inline GameData* Data = nullptr;
    static inline SaveManager* SaveMgr = nullptr;
    static inline Meta::Wallet* Wallet = nullptr;
    static inline HeroStats* Hero = nullptr;
    static inline InventorySystem* Inv = nullptr;
    static inline CultivationSystem* Cult = nullptr;
    static inline AlchemySystem* Dan = nullptr;
    static inline VeinSystem* Vein = nullptr;
    static inline DongPhuSystem* DongPhu = nullptr;
    static inline ArtifactSystem* Arts = nullptr;
    static inline PetSystem* Pets = nullptr;
    static inline ShopSystem* Shop = nullptr;
    static inline IdleSystem* Idle = nullptr;
    static inline QuestSystem* Quests = nullptr;
    static inline JourneySystem* Journey = nullptr;
    static inline PassSystem* Pass = nullptr;
    static inline ProgressSystem* Progress = nullptr;
    static inline LocalOnlineService* Online = nullptr;
    static inline AudioManager* Audio = nullptr;
    static inline UIManager* UI = nullptr;
    static inline BattleManager* Battle = nullptr;
    static inline bool Ready = false;  // start-up has come to its end

    // Builds the rules on loaded data and a loaded save; again after the save was wiped.
    static void InitSystems(GameData* data, SaveManager* save);

    static PlayerSave& S();  // the live save: never kept over a command
    static bool HasSave();
    static void Save();  // marks the save as changed
};

}  // namespace Veltrane::Core
