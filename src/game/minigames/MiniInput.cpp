#include "minigames/MiniInput.h"

#include "engine/app/App.h"

namespace Veltrane::MiniGames {

MiniHost::MiniHost() {
    if (!App::Exists()) return;
    _away = App::Get().TurnedAway.Listen([this] {
        if (Suspend) Suspend();
    });
}

}  // namespace Veltrane::MiniGames
