#include <algorithm>
#include <filesystem>

#include "Sights.h"
#include "WholeGame.h"
#include "core/G.h"
#include "core/Loc.h"
#include "save/PlayerSave.h"
#include "ui/UILint.h"
#include "ui/UIManager.h"
#include "ui/UITextScale.h"

namespace Veltrane::UI {

std::vector<Sight> AllSights() {
    std::vector<Sight> all;
    for (const auto& list :
         {Sights(), GearSights(), StageSights(), HudSights(), BattleSights(), AccountSights(), ShopSights(),
          WishSights(), PetSights(), ArtifactSights(), SectSights(), SocialSights(), ArenaSights(), SchoolSights(),
          CaveSights(), GameSights(), TutorialSights(), TitleSights()})
        all.insert(all.end(), list.begin(), list.end());
    return all;
}

// Other people knock whenever they like, and their cards would hide what a sight is about.
static void DismissCards() {
    for (const char* name : {"RequestCard", "MentorCard", "PmCard"}) {
        RectNode* card = G::UI->ToastLayer->Find(name);
        if (!card) continue;
        card->Destroy();
        App::Get().Frame(0);  // until it is freed, a toast keeps below it
        G::UI->LayoutLane();
    }
}

static void Look(const Sight& sight, const std::string& letters, const std::string& folder, bool reach,
                 std::string& found) {
    WholeGame::LeaveAll();
    sight.open();
    WholeGame::Run(2);
    if (!std::string_view(sight.name).ends_with(" card")) DismissCards();
    const std::string name = sight.name + letters;
    for (const std::string& line : UILint::Scan(name)) found += line + '\n';
    if (reach)
        for (const std::string& line : UILint::Reach(name)) found += line + '\n';
    if (!folder.empty()) WritePng(folder + "/" + Loc::Lang() + " " + name + ".png", App::Get().Photograph());
}

std::string LookAtAll(const std::string& language, int width, int height, const std::string& folder,
                      const std::vector<std::string>& only, bool reach) {
    std::string found;
    if (!folder.empty()) std::filesystem::create_directories(folder);
    WholeGame game(language, width, height);
    if (height > 2 * width) App::Get().covered.top = 90 * float(width) / 1080;  // such phones have a notch
    for (const bool large : {false, true}) {
        G::S().settings.largeText = large;
        UITextScale::ApplyAll();
        for (const Sight& sight : AllSights())
            if (only.empty() || std::ranges::count(only, sight.name))
                Look(sight, large ? " large" : "", folder, reach, found);
    }
    return found;
}

}  // namespace Veltrane::UI
