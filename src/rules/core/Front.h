#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Names.h"

namespace Veltrane::Save {
struct VeinLog;
}

// What the rules ask of the side that draws and sounds. The game fills these at start; in tests they do the least.
namespace Veltrane::Core::Front {

inline std::function<bool()> InBattle = [] { return false; };
inline std::function<bool()> HasPopup = [] { return false; };
// A battle, a mini-game, a versus splash or a celebration has the player's attention.
inline std::function<bool()> Busy = [] { return false; };
// Nothing at all asks for the player's attention.
inline std::function<bool()> Calm = [] { return false; };
inline std::function<std::string()> CurrentScreen = [] { return std::string(); };

inline std::function<bool(std::string_view id, std::string_view state)> ClipExists = [](auto, auto) { return false; };
inline std::function<bool(std::string_view name)> PictureExists = [](auto) { return false; };

inline std::function<void(std::string_view clip, float volume, float pitch, float minGap)> PlaySound =
    [](auto, float, float, float) {};
// An effect by name; the same one is not heard again within the gap.
inline void Sfx(std::string_view clip, float volume = 1, float pitch = 1, float minGap = 0.045f) {
    PlaySound(clip, volume, pitch, minGap);
}

// Leads the player into the fight for a spirit vein, to avenge a loss if one is given.
inline std::function<void(std::string_view node, std::shared_ptr<VeinLog> revengeOf,
                          std::function<void(bool won)> done)>
    StartVein = [](auto, auto, const auto& done) { done(false); };

struct DeviceInfo {
    std::string model, system, gpu, version;
    int memoryMb = 0, width = 0, height = 0;
};
inline std::function<DeviceInfo()> Device = [] { return DeviceInfo(); };

// What a game server is told with each request about the data that is read here, and the set that it names in answer.
inline std::function<std::vector<std::pair<std::string, std::string>>()> DataHeaders = [] {
    return std::vector<std::pair<std::string, std::string>>();
};
inline std::function<void(const std::string& set)> DataSetNamed = [](auto&) {};

// Ends the program in order, and starts it again when asked to.
inline std::function<void(bool again)> Quit = [](bool) {};

}  // namespace Veltrane::Core::Front
