#pragma once

#include <string>

#include "core/Names.h"
#include "engine/base/Signal.h"

namespace Veltrane::Platform {

// The library of the rewarded-video service, as a phone's build connects it. Its signals come on the main thread and
// name the ad unit that they are about.
struct AdsSdk {
    struct Revenue {
        std::string unit, network, format, placement;
        double value = 0;
    };

    virtual ~AdsSdk() = default;
    virtual void Initialize() = 0;
    virtual bool IsReady(const std::string& unit) const = 0;
    virtual void Load(const std::string& unit) = 0;
    virtual void Show(const std::string& unit, const std::string& placement) = 0;
    virtual void SetUserId(const std::string& id) = 0;

    Signal<> Initialized;
    Signal<const std::string&> Loaded, LoadFailed, Displayed, DisplayFailed, Rewarded, Hidden;
    Signal<const Revenue&> RevenuePaid;
};

}  // namespace Veltrane::Platform
