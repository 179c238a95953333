#pragma once

#include <deque>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "core/Telemetry.h"

namespace Veltrane::Platform {

// Tells the makers how the game is played, if the player lets it: a few of the game's events under the names of the
// analytics service, and all of them as traces for crash reports.
struct FirebaseKit {
    struct Event {
        std::string name;
        std::vector<std::pair<std::string, EventValue>> params;
    };

    struct Consent {
        bool analyticsStorage = false, adStorage = false, adUserData = false, adPersonalization = false;
    };

    struct Sdk {
        virtual ~Sdk() = default;
        virtual void SetConsent(const Consent& consent) = 0;
        virtual void Collect(bool on) = 0;
        virtual void SetUser(const std::string& playerId) = 0;
        virtual void SetProperty(const std::string& name, const std::string& value) = 0;
        virtual void SetCrashKey(const std::string& name, const std::string& value) = 0;
        virtual void Trace(const std::string& line) = 0;
        virtual void Log(const Event& event) = 0;
    };

    // What a phone's build connects: looks for the service and answers, now or later, with Ready.
    static inline std::function<void()> Connect;

    static void Boot();
    static void Ready(Sdk* sdk);  // none: it is not there

    // An event without a name is not sent on.
    static Event Map(std::string_view event, std::span<const EventField> fields);
    static std::string Breadcrumb(std::string_view event, std::span<const EventField> fields);

private:
    struct Waiting {
        std::string event;
        std::vector<std::pair<std::string, EventValue>> fields;
    };
    static void OnEvent(std::string_view event, std::span<const EventField> fields);
    static void Send(std::string_view event, std::span<const EventField> fields);
    static void SetKeys();

    static inline Sdk* _sdk = nullptr;
    static inline std::string _user;
    static inline std::deque<Waiting> _early;
    static inline Subscription _events, _privacy;
};

}  // namespace Veltrane::Platform
