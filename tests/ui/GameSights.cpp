#include "GameBots.h"
#include "Sights.h"
#include "WholeGame.h"
#include "core/G.h"
#include "engine/base/Failure.h"
#include "engine/canvas/Canvas.h"
#include "meta/AlchemySystem.h"
#include "meta/CultivationSystem.h"
#include "meta/Wallet.h"
#include "minigames/AlchemyGame.h"
#include "minigames/MemoryGame.h"
#include "minigames/MiniGames.h"
#include "minigames/TalismanGame.h"
#include "minigames/TribulationGame.h"
#include "save/PlayerSave.h"
#include "ui/Places.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

namespace {

// A game whose round is paid: a won one as a good one, a lost one as it was played.
template <class Game>
struct Rewarded : Game {
    using Game::Game;

    void Settle(float, MiniGameBase::Settled then) override {
        if (!this->Success) return then(Reward().Add(this->Def->reward, 12), false, 12840);
        this->Result01 = 0.9f;
        then(Reward().Add("scroll", 12).Add("gold", 128450).Add("gem", 30), true, this->Score);
    }
};

template <class Game, class... Args>
MiniGameBase* Open(std::string_view id, const Args&... args) {
    return G::UI->Open(std::make_unique<Game>(*MiniGames::Def(id), args...));
}

void TouchAt(Vec2 at) {
    G::UI->Canvas->taps.Down(0, at);
    G::UI->Canvas->taps.Up(0, at);
}

// Past the intro card and the countdown.
MiniGameBase* Begin(MiniGameBase* game, float seconds = 0.5f) {
    WholeGame::Run(0.4f);
    TouchAt({540, 60});
    WholeGame::Run(2.2f + seconds);
    return game;
}

void Pause(MiniGameBase* game) {
    Begin(game)->Close();
}

void End(MiniGameBase* game, bool success) {
    game->Finish(success, "");
    WholeGame::Run(1.5f);
}

const DanRecipeDef& SomeRecipe() {
    return AlchemySystem::D().recipes.front();
}

// Ready for the step that follows, while it lasts.
struct At {
    explicit At(int step) {
        G::S().realmStep = step;
        G::S().tuVi = G::Cult->Required();
        G::Wallet->Add("breakPill", G::Cult->BreakPillsNeeded());
    }
    ~At() {
        G::S().realmStep = before;
        G::S().tuVi = points;
    }
    int before = G::S().realmStep;
    double points = G::S().tuVi;
};

void NextFrame() {
    static float before = 0;
    static int still = 0;
    WholeGame::Run(1 / 30.f);
    const float now = MiniGames::Current ? MiniGames::Current->Elapsed : 0;
    still = MiniGames::Current && std::exchange(before, now) == now ? still + 1 : 0;
    if (still > 600) throw Failure("the round stands still");
}

MiniGameBase* Gates() {
    MiniGames::OpenXungQuan(
        true, true, [] {}, nullptr);
    return MiniGames::Current.Get();
}

MiniGameBase* GatesAgain() {
    G::S().canCo[33] = 2;
    G::S().retrainUsed = 0;
    MiniGames::OpenRetrain(33, false, false, nullptr);
    return MiniGames::Current.Get();
}

MiniGameBase* Breakthrough() {
    MiniGames::OpenTribulation(true, nullptr);
    return MiniGames::Current.Get();
}

void BreakGates(MiniGameBase* game, int gates = 99) {
    GameBots::BreakGates(*Begin(game, 0.1f), NextFrame, gates);
    WholeGame::Run(gates < 99 ? 0.15f : 2.5f);
}

void Survive(MiniGameBase* game) {
    Begin(game);
    G::S().mini.started -= 60;
    game->Finish(true, "");
    WholeGame::Run(1.5f);
}

void GiveUp(MiniGameBase* game) {
    Begin(game)->Forfeit();
    WholeGame::Run(1.5f);
}

void Brew(MiniGameBase* game) {
    GameBots::Brew(*Begin(game), NextFrame);
    WholeGame::Run(1.5f);
}

MiniGameBase* Crafting() {
    G::Wallet->Add("herb", 500);
    MiniGames::OpenCraft(
        &SomeRecipe(), false, false, [] {}, nullptr);
    G::S().mini.started -= 60;
    return MiniGames::Current.Get();
}

MiniGameBase* Dodge(MiniGameBase* game, float seconds) {
    GameBots::Dodge(*Begin(game), NextFrame, seconds);
    return game;
}

MiniGameBase* Slash(MiniGameBase* game) {
    GameBots::Slash(*Begin(game), NextFrame, 6);
    return game;
}

MiniGameBase* Recall(MiniGameBase* game) {
    GameBots::Recall(*Begin(game), NextFrame, 3);
    return game;
}

}  // namespace

const std::vector<Sight>& GameSights() {
    static const std::vector<Sight> sights{
        {"mini-games", [] { Places::MiniGames(); }},
        {"furnace", [] { Open<AlchemyGame>("alchemy"); }},
        {"furnace exam", [] { Open<AlchemyGame>("alchemy", SomeRecipe(), true, false); }},
        {"furnace play", [] { GameBots::Brew(*Begin(Open<AlchemyGame>("alchemy")), NextFrame, 9); }},
        {"furnace pause", [] { Pause(Open<AlchemyGame>("alchemy")); }},
        {"furnace won", [] { Brew(Open<Rewarded<AlchemyGame>>("alchemy")); }},
        {"furnace crafted", [] { Brew(Crafting()); }},
        {"furnace brewed", [] { End(Begin(Open<AlchemyGame>("alchemy", SomeRecipe(), true, false)), false); }},
        {"memory", [] { Open<MemoryGame>("memory"); }},
        {"memory cards",
         [] {
             Open<MemoryGame>("memory");
             WholeGame::Run(0.4f);
             TouchAt({540, 60});
         }},
        {"memory play", [] { Recall(Open<MemoryGame>("memory")); }},
        {"memory won",
         [] {
             GameBots::Recall(*Begin(Open<Rewarded<MemoryGame>>("memory")), NextFrame);
             WholeGame::Run(1.5f);
         }},
        {"memory lost", [] { End(Recall(Open<Rewarded<MemoryGame>>("memory")), false); }},
        {"gates", [] { At(40), Gates(); }},
        {"gates play", [] { At(40), BreakGates(Gates(), 3); }},
        {"gates won", [] { At(40), BreakGates(Gates()); }},
        {"gates lost", [] { At(40), GiveUp(Gates()); }},
        {"gates again", [] { At(40), GatesAgain(); }},
        {"gates again won", [] { At(40), BreakGates(GatesAgain()); }},
        {"tribulation", [] { Open<TribulationGame>("tribulation", false); }},
        {"tribulation play", [] { Dodge(Open<TribulationGame>("tribulation", false), 9); }},
        {"tribulation won", [] { End(Dodge(Open<Rewarded<TribulationGame>>("tribulation", false), 9), true); }},
        {"breakthrough", [] { At(44), Breakthrough(); }},
        {"breakthrough play", [] { At(44), Dodge(Breakthrough(), 14); }},
        {"breakthrough won", [] { At(44), Survive(Breakthrough()); }},
        {"breakthrough lost", [] { At(44), GiveUp(Breakthrough()); }},
        {"talismans", [] { Open<TalismanGame>("talisman"); }},
        {"talismans play", [] { Slash(Open<TalismanGame>("talisman")); }},
        {"talismans won", [] { End(Slash(Open<Rewarded<TalismanGame>>("talisman")), true); }},
        {"talismans lost", [] { End(Slash(Open<Rewarded<TalismanGame>>("talisman")), false); }},
    };
    return sights;
}

}  // namespace Veltrane::UI
