#include "net/LocalServer.h"
#include "net/ReplyRecords.h"
#include "net/TxCommands.h"
#include "rules/RulesFixture.h"

#include "battle/Player.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"

namespace Veltrane {
namespace {

struct BattleCommands : Rules {
    static TicketOut Begin(const TxArgs& args) {
        TxReply reply = LocalServer::Run("battle_start", args);
        EXPECT_TRUE(reply.Ok) << reply.Err;
        return ReplyForm<TicketOut>::Read(reply.ResultJson);
    }
    static std::string Refusal(const char* command, const TxArgs& args) { return LocalServer::Run(command, args).Err; }
};

TEST_F(BattleCommands, AWonStageIsPaidOnce) {
    int64_t energy = G::Wallet->Get("energy");
    S().stageCleared = 20;
    TicketOut ticket = Begin(TxArgs::A("kind", "stage", "stage", 21));
    EXPECT_LT(G::Wallet->Get("energy"), energy);
    EXPECT_EQ(ticket.heroHash, BattleSetup::Hash(S().battle.hero));

    TxArgs claim = TxArgs::A("id", ticket.id, "won", true, "stars", 3, "gold", 50, "kills", 9, "time", 40.0);
    TxReply reply = LocalServer::Run("battle_finish", claim);
    ASSERT_TRUE(reply.Ok) << reply.Err;
    FinishOut out = ReplyForm<FinishOut>::Read(reply.ResultJson);
    EXPECT_TRUE(out.won && out.first && out.agreed);
    EXPECT_EQ(S().stageCleared, 21);
    EXPECT_FALSE(out.reward.cur.empty());
    EXPECT_EQ(Refusal("battle_finish", claim), "no_battle");
}

// Without trust in the device the verdict comes from the log of inputs, whatever was claimed.
TEST_F(BattleCommands, AReplayDecides) {
    for (bool honest : {true, false}) {
        TicketOut ticket = Begin(TxArgs::A("kind", "stage", "stage", 1));
        BattleConfig cfg = *BattleSetup::For(S().battle);
        BattleSetup::Complete(cfg, S().battle);
        BattleSim sim(cfg, *G::Data);
        Player player(sim, 5, "vankiem");
        player.Play();

        JsonList inputs;
        for (int input : sim.Inputs) inputs.emplace_back(input);
        bool claimed = honest == sim.Result->Won;
        TxArgs args =
            TxArgs::A("id", ticket.id, "won", claimed, "stars", honest ? sim.Result->Stars : 3, "inputs", inputs);
        TxCommands::TrustPhone = false;
        FinishOut out = ReplyForm<FinishOut>::Read(TxCommands::Find("battle_finish")->run(args));
        EXPECT_EQ(out.won, sim.Result->Won);
        EXPECT_EQ(out.gold, sim.Result->Gold);
        EXPECT_EQ(out.steps, sim.Steps);
        EXPECT_EQ(out.agreed, honest);
    }
}

TEST_F(BattleCommands, ARefusalCostsNothing) {
    int64_t energy = G::Wallet->Get("energy");
    EXPECT_EQ(Refusal("battle_start", TxArgs::A("kind", "picnic")), "bad_args:kind");
    EXPECT_EQ(Refusal("battle_start", TxArgs::A("kind", "stage", "stage", 100000)), "bad_args:stage");
    EXPECT_EQ(Refusal("battle_start", TxArgs::A("kind", "stage", "stage", 9)), "refused");
    EXPECT_EQ(Refusal("battle_start", TxArgs::A("kind", "dungeon", "dungeon", "moon", "level", 1)), "bad_args:dungeon");
    EXPECT_EQ(Refusal("battle_start", TxArgs::A("kind", "dungeon", "dungeon", "mine", "level", 1)), "refused");
    EXPECT_EQ(Refusal("battle_start", TxArgs::A("kind", "arena", "opp", "x")), "refused");
    EXPECT_EQ(Refusal("battle_start", TxArgs::A("kind", "clanboss")), "refused");
    EXPECT_EQ(Refusal("battle_finish", TxArgs::A("id", "")), "no_battle");
    EXPECT_EQ(G::Wallet->Get("energy"), energy);
    EXPECT_TRUE(S().battle.id.empty());
}

TEST_F(BattleCommands, DungeonAndTower) {
    S().settings.unlockAll = true;
    S().stageCleared = 100;
    TicketOut mine = Begin(TxArgs::A("kind", "dungeon", "dungeon", "mine", "level", 1));
    auto finish = [](const TicketOut& ticket) {
        TxReply reply =
            LocalServer::Run("battle_finish", TxArgs::A("id", ticket.id, "won", true, "gold", 70, "score", 1.0));
        EXPECT_TRUE(reply.Ok) << reply.Err;
        return ReplyForm<FinishOut>::Read(reply.ResultJson);
    };
    EXPECT_TRUE(finish(mine).first);
    EXPECT_EQ(G::Progress->DungeonOf("mine").maxLevel, 1);
    int floor = G::Progress->TowerNext();
    EXPECT_TRUE(finish(Begin(TxArgs::A("kind", "tower", "floor", floor))).first);
    EXPECT_EQ(G::Progress->TowerNext(), floor + 1);
}

}  // namespace
}  // namespace Veltrane
