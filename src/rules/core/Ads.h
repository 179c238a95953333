#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/Names.h"

namespace Veltrane::Core {

// Actions that are rewarded for watching an advert. Every player is free of adverts, so they are granted at once.
struct Ads {
    using Callback = std::function<void()>;

    struct IProvider {
        virtual ~IProvider() = default;
        virtual bool Ready() const = 0;
        virtual void Preload() = 0;
        // Exactly one of the two is called when the advert is over.
        virtual void ShowRewarded(const std::string& placement, Callback onReward, Callback onFail) = 0;
    };
    static inline IProvider* Provider = nullptr;

    static constexpr bool Skip = true, Ready = true, Offered = true;
    static bool Live() { return Provider; }

    static void ShowRewarded(std::string_view placement, const Callback& onReward, const Callback& onFail = nullptr);
};

}  // namespace Veltrane::Core
