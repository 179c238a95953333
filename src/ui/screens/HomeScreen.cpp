#include "ui/screens/HomeScreen.h"

#include <ctime>

#include "audio/AudioManager.h"
#include "core/Events.h"
#include "core/G.h"
#include "data/GameData.h"
#include "engine/base/Clock.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"

namespace Veltrane::UI {

int HomeScreen::Phase() {
    const time_t now = std::chrono::system_clock::to_time_t(Clock::Device());
    std::tm local{};
    localtime_r(&now, &local);
    const int h = local.tm_hour;
    return h < 5 ? 3 : h < 8 ? 0 : h < 17 ? 1 : h < 19 ? 2 : 3;
}

static Sprite PhaseArt(int phase) {
    static constexpr const char* backgrounds[] = {"Backgrounds/bg_home_dawn", "Backgrounds/bg_home",
                                                  "Backgrounds/bg_home_dusk", "Backgrounds/bg_home_night"};
    return Art::Get(backgrounds[phase]);
}

Sprite HomeScreen::Background() const {
    const Sprite own = PhaseArt(Phase());
    return own ? own : Art::Get("Backgrounds/bg_home");
}

Color HomeScreen::BackdropTint() const {
    static constexpr Color plain[] = {
        {0.94f, 0.8f, 0.78f, 1}, {0.78f, 0.8f, 0.9f, 1}, {0.94f, 0.72f, 0.6f, 1}, {0.6f, 0.65f, 0.9f, 1}};
    static constexpr Color painted[] = {
        {0.86f, 0.84f, 0.88f, 1}, {0.78f, 0.8f, 0.9f, 1}, {0.86f, 0.82f, 0.82f, 1}, {0.9f, 0.92f, 1, 1}};
    const int phase = Phase();
    return PhaseArt(phase) ? painted[phase] : plain[phase];
}

std::string HomeScreen::Ambience() const {
    return AudioManager::RegionAmbience(Selected().region);
}

std::string HomeScreen::AmbienceLayer() const {
    return Selected().nightmare ? "amb_nightmare" : "";
}

void HomeScreen::Build(RectNode* root) {
    BuildBanner(root);
    BuildInfo(root);
    BuildStart(root);
    auto stale = [this] { _stale = true; };
    _events.push_back(Events::ProgressChanged.Listen(stale));
    _events.push_back(Events::InventoryChanged.Listen(stale));
}

void HomeScreen::OnShow() {
    Refresh();
}

void HomeScreen::Tick(float) {
    if (_stale) Refresh();
}

}  // namespace Veltrane::UI
