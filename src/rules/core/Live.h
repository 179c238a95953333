#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "engine/base/Sequence.h"

namespace Veltrane::Core {

// What is told to players from afar while the game runs.
struct Live {
    // One text in every language that has it.
    struct Text {
        std::string vi, en, zhHans, zhHant, th, ms, ko, ja;
    };
    struct Notice {
        std::string id, from, to;  // shown between these times
        Text title, body;
    };

    // Reads the notices beside the bundles of art, now and every ten minutes. What was read last holds at once.
    static void Begin(std::string_view packsUrl, int versionCode);
    static void Stop();
    static std::string Folder();  // ends in "/"; empty when there is nothing to read from

    static inline bool UpdateRequired = false;
    static inline std::optional<int64_t> MaintStart, MaintEnd;  // both or none
    static bool InMaintenance();
    static std::optional<int64_t> Until();  // seconds to a maintenance that begins within a day
    static std::string MaintText();

    static std::vector<Notice> Active();
    static std::optional<Notice> NextUnseen();
    static void MarkSeen(const Notice& notice);

    static std::string Pick(const Text& text);  // the player's language, else what there is
    static std::string Local(int64_t unix);     // on this device's clock; with the date when it is not today

    static inline std::function<void()> OpenStore = [] {};  // at this game's page; the game fills it at start

    static bool Apply(const std::string& text);  // of the document; false when it is none
    static std::string DeriveUrl(std::string_view packsUrl);
    static bool Older(std::string_view version, std::string_view than);

private:
    static Sequence Poll();

    static inline std::string _url;
    static inline int _versionCode = 0;
    static inline SequenceHost _host;
};

}  // namespace Veltrane::Core
