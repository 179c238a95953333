#include <filesystem>

#include "GameRoot.h"
#include "Sights.h"
#include "core/DevArgs.h"
#include "core/Events.h"
#include "battle/hud/BattleManager.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/Rng.h"
#include "engine/app/App.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/io/Folders.h"
#include "engine/io/Preferences.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/Wallet.h"
#include "ui/UILint.h"
#include "ui/UIManager.h"
#include "ui/UITextScale.h"

namespace Veltrane::UI {

static void Run(float seconds) {
    for (; seconds > 0; seconds -= 1 / 30.f) App::Get().Frame(1 / 30.0);
}

static int LongestRealm() {
    int longest = 0;
    for (int step = 0; step <= G::Cult->MaxStep(); step++) {
        if (Utf::Length(G::Cult->FullName(step)) > Utf::Length(G::Cult->FullName(longest))) longest = step;
    }
    return longest;
}

// Far along, so that everything is open; names and numbers are long.
static void GrowPlayer() {
    PlayerSave& save = G::S();
    save.playerName = "Độc Cô Cầu Bại";
    save.stageCleared = 120;
    save.realmStep = LongestRealm();
    G::Hero->Invalidate();
    G::Wallet->Add("gold", 128'450'000);
    G::Wallet->Add("gem", 1'284'500);
    Events::RaiseWallet();
}

static void Look(const Sight& sight, const std::string& letters, const std::string& folder, std::string& found) {
    while (Popup* top = G::UI->TopPopup()) G::UI->ClosePopup(top);  // also those that wait for an answer
    G::Battle->Exit();
    sight.open();
    Run(2);
    const std::string name = sight.name + letters;
    for (const std::string& line : UILint::Scan(name)) found += line + '\n';
    if (!folder.empty()) WritePng(folder + "/" + Loc::Lang() + " " + name + ".png", App::Get().Photograph());
}

std::string LookAtAll(const std::string& language, const std::string& folder) {
    const Path own = std::filesystem::temp_directory_path() / ("veltrane-look-" + std::to_string(getpid()));
    Folders::UseOwn(own);
    Preferences::Open(own / "preferences.json");
    Loc::Choose(language);
    Clock::deviceStart = 1768453200;
    Random::Seed(1);
    Rng::Reseed(1);
    Resources::Open(VELTRANE_CONTENT);
    DevArgs::given["start"] = "home";
    std::string found;
    {
        App app({.width = 1080, .height = 1920, .headless = true});
        Scene::Root().AddChild("Game")->Add<GameRoot>();
        Run(0.5f);
        GrowPlayer();
        for (const bool large : {false, true}) {
            G::S().settings.largeText = large;
            UITextScale::ApplyAll();
            for (const auto& list : {Sights(), GearSights(), StageSights(), HudSights(), BattleSights()}) {
                for (const Sight& sight : list) Look(sight, large ? " large" : "", folder, found);
            }
        }
        Scene::Clear();
    }
    std::filesystem::remove_all(own);
    return found;
}

}  // namespace Veltrane::UI
