#include "meta/NewGame.h"

#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "meta/ArtifactSystem.h"
#include "meta/GearPresets.h"
#include "meta/InventorySystem.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

static void WearStarterSet() {
    for (const char* slot : {"weapon", "helm", "armor", "boots", "pendant", "ring"}) {
        int rarity = std::string_view(slot) == "weapon" ? 1 : 0;
        GearPtr it = G::Inv->Create("n_truyphong_" + std::string(slot), rarity, false);
        it->isNew = false;
        G::S().equipped[G::Data->SlotIndex(slot)] = it->uid;
    }
    GearPresets::Keep();
}

static std::shared_ptr<MailItem> WelcomeLetter() {
    const std::string body = Loc::T(
        "Kiếm tu một đường, vạn pháp quy nhất kiếm. Tặng đạo hữu chút lễ vật nhập môn, mong sớm ngày phi thăng thành "
        "Kiếm Tiên!");
    return NewLetter(
        {.id = "welcome", .title = Loc::T("Chào mừng đạo hữu nhập môn!"), .body = body, .from = Loc::T("Chưởng Môn")},
        Reward().Add("gem", 300).Add("scroll", 20).Add("shardS", 5));
}

void NewGame::Setup() {
    Reward()
        .Add("gold", 3000)
        .Add("gem", 500)
        .Add("energy", G::Data->B().energyMax)
        .Add("forgeStone", 60)
        .Add("scroll", 20)
        .Add("pill", 10)
        .Add("breakPill", 2)
        .Grant();
    int64_t now = TimeUtil::NowUnix();
    G::S().energyUpdatedUtc = now;
    G::S().idleStartUtc = now - 3600;
    WearStarterSet();
    G::Arts->Add("kimcangtrac", 1);
    G::S().mail.push_back(WelcomeLetter());
    G::Save();
}

}  // namespace Veltrane::Meta
