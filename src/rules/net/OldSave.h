#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "net/Backend.h"
#include "save/PlayerSave.h"

namespace Veltrane::Net {

// A game of the first release that was set aside on this device. When it went further than the account, the server may
// put it in the account's place. The question is asked at most once a start, and settled for good.
struct OldSave {
    static inline std::function<bool()> Connected = [] { return Backend::Connected; };

    static const PlayerSave* Offer();
    static int OldStage();
    static std::shared_ptr<PlayerSave> Read(std::string_view text, bool fromPlay);
    static bool Better(const PlayerSave* old, const PlayerSave* now);

    static void Restore(std::function<void(bool ok, const std::string& error)> done);
    static void Keep();   // the current game, for good
    static void Later();  // asks again at the next start
    static void Done(const std::string& kind, int stage);

private:
    static void Look();

    static inline bool _looked = false;
    static inline std::shared_ptr<PlayerSave> _old;
    static inline std::string _text;
};

}  // namespace Veltrane::Net
