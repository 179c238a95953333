#include "platform/MaxAds.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "core/G.h"
#include "core/Telemetry.h"
#include "engine/base/Clock.h"
#include "save/PlayerSave.h"

namespace Veltrane::Platform {

namespace {

constexpr double lostAfter = 120;  // a video that never ended no longer keeps others from being shown
constexpr double rewardDelay = 1;  // the reward may be reported after the video is closed
constexpr int mostRetries = 6;

void Silence(bool on) {
    if (G::Audio) G::Audio->Pause(on);
}

Sequence Wait(double seconds, std::function<void()> action) {
    Until over{[end = Clock::Real() + seconds] { return Clock::Real() >= end; }};
    co_await over;
    action();
}

}  // namespace

void MaxAds::Boot(std::unique_ptr<AdsSdk> sdk) {
    static std::unique_ptr<MaxAds> it;
    if (it) return;
    it = std::make_unique<MaxAds>(std::move(sdk));
    Ads::Provider = it.get();
}

MaxAds::MaxAds(std::unique_ptr<AdsSdk> sdk) : _sdk(std::move(sdk)) {
    _signals.push_back(_sdk->Initialized.Listen([this] {
        _inited = true;
        Preload();
    }));
    Listen(_sdk->Loaded, &MaxAds::OnLoaded);
    Listen(_sdk->LoadFailed, &MaxAds::OnLoadFailed);
    Listen(_sdk->Displayed, &MaxAds::OnDisplayed);
    Listen(_sdk->DisplayFailed, &MaxAds::OnDisplayFailed);
    Listen(_sdk->Rewarded, &MaxAds::OnRewarded);
    Listen(_sdk->Hidden, &MaxAds::OnHidden);
    _signals.push_back(_sdk->RevenuePaid.Listen([](const AdsSdk::Revenue& paid) {
        Telemetry::Log("ad_revenue", {{"unit", paid.unit},
                                      {"network", paid.network},
                                      {"format", paid.format},
                                      {"placement", paid.placement},
                                      {"value", paid.value}});
    }));
    _sdk->Initialize();
}

void MaxAds::Listen(Signal<const std::string&>& signal, void (MaxAds::*react)()) {
    _signals.push_back(signal.Listen([this, react](const std::string& unit) {
        if (unit == RewardedUnit) (this->*react)();
    }));
}

void MaxAds::After(double seconds, std::function<void()> action) {
    _runner.Start(Wait(seconds, std::move(action)));
}

bool MaxAds::Ready() const {
    return _inited && _sdk->IsReady(RewardedUnit);
}

void MaxAds::Preload() {
    if (!_inited || _loading || Ready()) return;
    _loading = true;
    _sdk->Load(RewardedUnit);
}

void MaxAds::OnLoaded() {
    _loading = false;
    _retry = 0;
}

void MaxAds::OnLoadFailed() {
    _loading = false;
    _retry = std::min(_retry + 1, mostRetries);
    After(1 << _retry, [this] { Preload(); });
}

void MaxAds::ShowRewarded(const std::string& placement, Ads::Callback onReward, Ads::Callback onFail) {
    bool busy = _showing && Clock::Real() - _shownAt < lostAfter;
    if (!busy) _showing = false;
    if (busy || !Ready()) {
        if (!busy) Preload();
        if (onFail) onFail();
        return;
    }
    _onReward = std::move(onReward);
    _onFail = std::move(onFail);
    _rewarded = false;
    _showing = true;
    _shownAt = Clock::Real();
    if (G::HasSave() && !G::S().playerId.empty()) _sdk->SetUserId(G::S().playerId);
    _sdk->Show(RewardedUnit, placement);
}

void MaxAds::OnDisplayed() {
    Silence(true);
}

void MaxAds::OnDisplayFailed() {
    Silence(false);
    Finish(false);
    Preload();
}

void MaxAds::OnHidden() {
    Silence(false);
    After(rewardDelay, [this] {
        Finish(_rewarded);
        Preload();
    });
}

void MaxAds::Finish(bool ok) {
    if (!_showing) return;
    _showing = false;
    Ads::Callback done = ok ? std::move(_onReward) : std::move(_onFail);
    _onReward = _onFail = nullptr;
    if (done) done();
}

}  // namespace Veltrane::Platform
