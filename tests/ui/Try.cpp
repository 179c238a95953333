#include <cctype>
#include <set>

#include "Sights.h"
#include "WholeGame.h"
#include "core/G.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "net/Backend.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

namespace {

// Cells of one list count as one.
std::string KindOf(const Button& button) {
    std::string kind = button.rect.ParentRect()->name + '/' + button.node.name;
    std::erase_if(kind, [](unsigned char letter) { return std::isdigit(letter); });
    return kind;
}

std::optional<Vec2> Reach(const Button& button) {
    if (!button.Usable()) return {};
    const Vec2 at = button.rect.ToWorld() * button.rect.Box().Centre();
    const Graphic* hit = G::UI->Canvas->Hit(at);
    return hit && Taps::Receiver(&hit->node) == &button.node ? std::optional(at) : std::nullopt;
}

// The first button of a kind that was not tapped yet, twice, as impatient players do.
bool TapNext(std::set<std::string>& tapped) {
    for (Button* button : G::UI->Canvas->rect.GetAllBelow<Button>()) {
        const std::optional<Vec2> at = Reach(*button);
        if (!at || !tapped.insert(KindOf(*button)).second) continue;
        for (int finger : {0, 1}) {
            G::UI->Canvas->taps.Down(finger, *at);
            G::UI->Canvas->taps.Up(finger, *at);
        }
        return true;
    }
    return false;
}

void BackOut(int steps, float pause) {
    for (int i = 0; i < steps; i++) {
        G::UI->Back();
        WholeGame::Run(pause);
    }
}

void TapAll(const Sight& sight) {
    for (std::set<std::string> tapped;;) {
        WholeGame::LeaveAll();
        sight.open();
        WholeGame::Run(0.4f);
        if (!TapNext(tapped)) return;
        WholeGame::Run(0.1f);
        BackOut(3, 0.05f);
    }
}

void OpenAndLeave(const Sight& sight, const Sight& above) {
    sight.open();
    G::UI->CloseAllPopups();  // before its first frame
    sight.open();
    BackOut(2, 0);
    WholeGame::Run(0.05f);
    sight.open();
    WholeGame::Run(0.2f);
    above.open();
    WholeGame::Run(0.2f);
    BackOut(4, 0.05f);
}

}  // namespace

std::string TryAll(bool lateReplies, const std::string& only, size_t first, size_t step) {
    std::string found, now;
    WholeGame game("vi", 90, 160);
    Backend::LateFrames = lateReplies ? 5 : 0;
    const Subscription log = Log::Written.Listen([&](LogLevel level, std::string_view line) {
        if (level >= LogLevel::Error) found += now + ": " + std::string(line) + '\n';
    });
    // Rounds of mini-games and battles begin only when nothing else is open.
    std::vector<Sight> sights = Sights();
    for (const auto& list : {GearSights(), StageSights(), BattleSights(), AccountSights(), ShopSights(), WishSights(),
                             PetSights(), ArtifactSights(), SectSights(), SocialSights(), ArenaSights(), SchoolSights(),
                             CaveSights(), TutorialSights()})
        sights.insert(sights.end(), list.begin(), list.end());
    for (size_t i = first; i < sights.size(); i += step) {
        now = sights[i].name;
        if (!only.empty() && now != only) continue;
        OpenAndLeave(sights[i], sights[(i + 1) % sights.size()]);
        TapAll(sights[i]);
        WholeGame::LeaveAll();
        WholeGame::Run(0.5f);
        for (const RectNode* left : G::UI->PopupLayer->Children())
            if (left->name != "Frost") found += now + ": " + left->name + " stays\n";
    }
    return found;
}

}  // namespace Veltrane::UI
