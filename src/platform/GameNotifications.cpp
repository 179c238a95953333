#include "platform/GameNotifications.h"

#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Log.h"

namespace Veltrane::Platform {

void GameNotifications::Guarded(const char* what, const std::function<void()>& call) {
    try {
        call();
    } catch (const std::exception& failure) {
        Log::Warning("[Notifications] " + std::string(what) + " failed: " + failure.what());
    }
}

void GameNotifications::Install(Device* device) {
    _device = nullptr;
    if (!device) return;
    Guarded("init", [device] {
        device->Open(Channel, Loc::T("Nhắc nhở tu luyện"),
                     Loc::T("Linh Lực đầy, Bế Quan viên mãn, Động Phủ bị tấn công"));
        device->ClearAll();
        _device = device;
        Notify::Available = true;
        Notify::Query = [] { return _device->Permission(); };
        Notify::Ask = [](std::function<void(Notify::Perm)> done) { _device->Ask(std::move(done)); };
        Notify::OpenSettings = [] { _device->OpenSettings(); };
    });
}

void GameNotifications::OnPause(bool paused) {
    if (!_device || !G::Ready) return;
    if (!paused) return Guarded("clear", [] { _device->ClearAll(); });
    Guarded("schedule", [] {
        _device->ClearAll();
        for (const auto& reminder : Notify::Reminders()) _device->Schedule(reminder);
    });
}

}  // namespace Veltrane::Platform
