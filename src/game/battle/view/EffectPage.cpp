#include "battle/view/EffectPage.h"

#include <algorithm>

#include "battle/BattleConsole.h"
#include "battle/view/BattleTrial.h"
#include "core/G.h"
#include "data/GameData.h"
#include "engine/app/ScriptPlayer.h"
#include "engine/base/Failure.h"
#include "engine/gallery/Gallery.h"
#include "engine/scene/Scene.h"
#include "ui/Pin.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {
namespace {

constexpr std::string_view Effects[] = {
    "slash",    "bigslash", "shadowslash", "bloodslash", "heavyhit",    "dashhit",      "armorbreak",    "shieldbreak",
    "crit",     "kill",     "bosskill",    "giantsword", "tatsat",      "icesword",     "swordfall",     "orbitstrike",
    "chain",    "thunder",  "ice",         "fire",       "explode",     "lotus",        "area",          "quake",
    "slam",     "ultblast", "wind",        "dash",       "aoe",         "fiveelem",     "blood",         "phoenix",
    "cleave",   "whirl",    "reach",       "lunge",      "parry",       "rift",         "heal",          "shield",
    "healbeam", "awaken",   "revive",      "artifact",   "seal",        "ring",         "mirror",        "sash",
    "gourd",    "ghost",    "drain",       "enrage",     "bossshield",  "bossdeath",    "summon",        "daithanh",
    "coins",    "chest",    "levelup",     "tranopen",   "path tatsat", "path vankiem", "path kiemtran", "path none",
    "cast",     "crowd"};

// What happens to the hero, not to a monster.
constexpr std::string_view OnHero[] = {"whirl",  "reach",  "lunge",    "parry",    "rift",    "heal",       "shield",
                                       "awaken", "revive", "artifact", "seal",     "ring",    "mirror",     "sash",
                                       "gourd",  "dash",   "daithanh", "tranopen", "levelup", "orbitstrike"};

Ref<BattleTrial> stage;

void Walk(BattleSim& sim, std::string_view path) {
    sim.DaoTatSat = path == "tatsat";
    sim.DaoKiemTran = path == "kiemtran";
    sim.KiemThe = path == "tatsat" ? BattleSim::TheFull : 0;
    sim.KiemKhi = path == "vankiem" ? 14 : 0;
    sim.TranEyes = path == "kiemtran" ? std::min(sim.TranEyes + 2, sim.TranNeed()) : 0;
    sim.TranT = path == "kiemtran" && sim.TranEyes == sim.TranNeed() ? 8 : 0;
}

void PlayEffect(std::string_view name) {
    if (!stage) return;
    if (name == "crowd") return stage->ShowCrowd(70, 60);
    BattleView& view = stage->View;
    const SimUnit &hero = *stage->Sim->Hero, &foe = *std::ranges::find(stage->Sim->Units, Team::Enemy, &SimUnit::Team);
    static constexpr std::string_view path = "path ";
    if (name.starts_with(path)) return Walk(*stage->Sim, name.substr(path.size()));
    if (name == "crit")
        return view.Handle({.Type = EvType::Damage, .A = foe.Id, .X = foe.X, .Y = foe.Y, .Value = 9840, .Crit = true});
    if (name == "kill" || name == "bosskill") return view.SoulRelease(foe.X, foe.Y, 1.8f, name == "bosskill");
    if (name == "levelup") return view.LevelUpFx();
    if (name == "cast") {  // one artifact after another
        static size_t next = 0;
        const std::vector<ArtifactDef>& all = G::Data->Combat.artifacts;
        return view.ArtifactCinematic(&all[next++ % all.size()], hero.X, hero.Y, foe.X, foe.Y, 0.9f);
    }
    BattleEvent e{.X = foe.X, .Y = foe.Y, .X2 = hero.X, .Y2 = hero.Y, .Value = 1, .S = name, .I = 4};
    if (std::ranges::find(OnHero, name) != std::end(OnHero)) {
        std::swap(e.X, e.X2);
        std::swap(e.Y, e.Y2);
    }
    e.Type = name == "chain" ? EvType::Chain : EvType::Vfx;
    view.Handle(e);
}

void BuildStage() {
    if (!G::Data) {
        static const std::unique_ptr<GameData> data = GameData::Load();
        G::InitSystems(data.get(), G::SaveMgr);
    }
    Node* world = Scene::Root().AddChild("Stage");
    Gallery::Behind(*world);
    auto* camera = world->AddChild("Camera")->Add<Camera>();
    camera->grading = Grading();
    stage = world->AddChild("Battle")->Add<BattleTrial>(*SampleBattle({"stage=12"}), camera);
    stage->ShowCrowd(3, 0);
}

void EffectPage(RectNode* page) {
    static constexpr int across = 7;
    static constexpr float w = 141, h = 52, gap = 6;
    BuildStage();
    UIKit::New("World", page)->SetHeight(1090);
    RectNode* area = UIKit::New("Effects", page);
    area->SetHeight((h + gap) * float((std::size(Effects) + across - 1) / across));
    for (size_t i = 0; i < std::size(Effects); i++) {
        std::string_view name = Effects[i];
        auto* button = UIKit::Button(
            area, name, Btn::Dark, [name] { PlayEffect(name); }, w, h, 18);
        UIKit::Pin(button, 0, 1, float(i % across) * (w + gap), -float(i / across) * (h + gap), w, h);
    }
    ScriptPlayer::added["effect"] = [](const ScriptPlayer::Words& words) {
        std::string name;
        for (const std::string& word : words) name += (name.empty() ? "" : " ") + word;
        auto known = std::ranges::find(Effects, name);
        if (known == std::end(Effects)) throw Failure("there is no effect '" + name + "'");
        PlayEffect(*known);
    };
}

}  // namespace

void AddEffectPage() {
    Gallery::Add("Effects of battle", EffectPage);
}

}  // namespace Veltrane::Battle
