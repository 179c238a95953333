#include "minigames/MiniInput.h"

#include "engine/app/App.h"

namespace Veltrane::MiniGames {

MiniHost::MiniHost() {
    if (!App::Exists()) return;
    _background = App::Get().Background.Listen([this](bool away) {
        if (away && Suspend) Suspend();
    });
}

}  // namespace Veltrane::MiniGames
