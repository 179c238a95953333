#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/Ads.h"
#include "engine/base/Sequence.h"
#include "platform/AdsSdk.h"

namespace Veltrane::Platform {

// Keeps a rewarded video loaded, shows it and reports its end once.
class MaxAds : public Ads::IProvider {
public:
    static inline const std::string RewardedUnit = "0000000000000000";  // each build sets its own

    // At the program's start, by builds that have the service.
    static void Boot(std::unique_ptr<AdsSdk> sdk);

    explicit MaxAds(std::unique_ptr<AdsSdk> sdk);

    bool Ready() const override;
    void Preload() override;
    void ShowRewarded(const std::string& placement, Ads::Callback onReward, Ads::Callback onFail) override;

private:
    void Listen(Signal<const std::string&>& signal, void (MaxAds::*react)());
    void OnLoaded();
    void OnLoadFailed();
    void OnDisplayed();
    void OnDisplayFailed();
    void OnRewarded() { _rewarded = true; }
    void OnHidden();
    void Finish(bool ok);
    void After(double seconds, std::function<void()> action);

    std::unique_ptr<AdsSdk> _sdk;
    std::vector<Subscription> _signals;
    SequenceHost _runner;
    Ads::Callback _onReward, _onFail;
    bool _rewarded = false, _showing = false, _loading = false, _inited = false;
    int _retry = 0;  // loads that have failed in a row
    double _shownAt = 0;
};

}  // namespace Veltrane::Platform
