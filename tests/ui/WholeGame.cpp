#include "WholeGame.h"

#include <unistd.h>

#include <filesystem>

#include "GameRoot.h"
#include "battle/hud/BattleManager.h"
#include "core/DevArgs.h"
#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/Rng.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/io/Folders.h"
#include "engine/io/Preferences.h"
#include "engine/io/Resources.h"
#include "engine/scene/Scene.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/Wallet.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

static int LongestRealm() {
    int longest = 0;
    for (int step = 0; step <= G::Cult->MaxStep(); step++) {
        if (Utf::Length(G::Cult->FullName(step)) > Utf::Length(G::Cult->FullName(longest))) longest = step;
    }
    return longest;
}

static void GrowPlayer() {
    PlayerSave& save = G::S();
    save.playerName = "Độc Cô Cầu Bại";
    save.stageCleared = 120;
    save.genderChosen = true;
    save.realmStep = LongestRealm();
    G::Hero->Invalidate();
    G::Wallet->Add("gold", 128'450'000);
    G::Wallet->Add("gem", 1'284'500);
    Events::RaiseWallet();
}

WholeGame::Begun::Begun(const std::string& language)
    : own(std::filesystem::temp_directory_path() / ("veltrane-look-" + std::to_string(getpid()))) {
    Folders::UseOwn(own);
    Preferences::Open(own / "preferences.json");
    Loc::Choose(language);
    Clock::deviceStart = 1768453200;
    Random::Seed(1);
    Rng::Reseed(1);
    Resources::Open(VELTRANE_CONTENT);
    DevArgs::given["start"] = "home";
    DevArgs::given["tutorial"] = "off";
}

WholeGame::Begun::~Begun() {
    std::filesystem::remove_all(own);
}

WholeGame::WholeGame(const std::string& language, int width, int height, bool grown)
    : _begun(language), _app({.width = width, .height = height, .headless = true}) {
    Scene::Root().AddChild("Game")->Add<GameRoot>();
    Run(0.5f);
    if (grown) GrowPlayer();
}

WholeGame::~WholeGame() {
    Scene::Clear();
}

void WholeGame::Run(float seconds) {
    for (; seconds > 0; seconds -= 1 / 30.f) App::Get().Frame(1 / 30.0);
}

void WholeGame::LeaveAll() {
    while (Popup* top = G::UI->TopPopup()) G::UI->ClosePopup(top);
    for (const char* overlay : {"SuDoCeremony", "Celebration", "TitleScreen"})
        if (RectNode* shown = G::UI->TopLayer->Find(overlay)) shown->Destroy();
    G::Battle->Exit();
}

std::string RunSelf(const std::string& arguments) {
    const std::string self = std::filesystem::read_symlink("/proc/self/exe");
    std::unique_ptr<FILE, int (*)(FILE*)> program(popen((self + ' ' + arguments).c_str(), "r"), pclose);
    std::string printed;
    char part[4096];
    while (const size_t size = std::fread(part, 1, sizeof part, program.get())) printed.append(part, size);
    return pclose(program.release()) == 0 ? printed : printed + "the program failed";
}

}  // namespace Veltrane::UI
