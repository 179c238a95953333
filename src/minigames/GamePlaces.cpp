#include "minigames/MiniGames.h"
#include "ui/Places.h"
#include "ui/screens/FillPlaces.h"

namespace Veltrane::UI {

void FillGamePlaces() {
    MiniGames::Install();
    Places::Craft = [](const DanRecipeDef& recipe, bool exam, bool free, auto again, auto done) {
        MiniGames::OpenCraft(&recipe, exam, free, again, done);
    };
#if __has_include("minigames/XungQuanGame.h")
    Places::GateTrial = MiniGames::OpenXungQuan;
    Places::GateRetrain = MiniGames::OpenRetrain;
#endif
}

}  // namespace Veltrane::UI
