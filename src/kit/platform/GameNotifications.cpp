#include "platform/GameNotifications.h"

#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/EnumNames.h"
#include "engine/base/Log.h"

namespace Veltrane::Platform {

static bool Guarded(std::string_view what, const std::function<void()>& call) {
    try {
        call();
        return true;
    } catch (const std::exception& failure) {
        Log::Warning("[Notifications] " + std::string(what) + " failed: " + failure.what());
        return false;
    }
}

void GameNotifications::Install(Device* device) {
    _device = nullptr;
    Notify::Available = false;
    Notify::Query = nullptr;
    Notify::Ask = nullptr;
    Notify::OpenSettings = nullptr;
    auto open = [device] {
        device->Open(Channel, Loc::T("Nhắc nhở tu luyện"),
                     Loc::T("Linh Lực đầy, Bế Quan viên mãn, Động Phủ bị tấn công"));
    };
    if (!device || !Guarded("init", open)) return;
    _device = device;
    ClearAll();
    Notify::Available = true;
    Notify::Query = QueryPermission;
    Notify::Ask = Ask;
    Notify::OpenSettings = OpenSystemSettings;
}

void GameNotifications::OnPause(bool paused) {
    if (!_device || !G::Ready) return;
    paused ? ScheduleReminders() : ClearAll();
}

void GameNotifications::ClearAll() {
    Guarded("clear", [] {
        _device->CancelScheduled();
        _device->RemoveShown();
    });
}

void GameNotifications::OpenSystemSettings() {
    Guarded("settings", [] { _device->OpenSettings(); });
}

void GameNotifications::ScheduleReminders() {
    Guarded("schedule", [] {
        _device->CancelScheduled();
        Notify::EachReminder([](const Notify::Reminder& reminder) { _device->Schedule(reminder); });
    });
}

// A refusal that is not final counts as unknown: the player may be asked again.
Notify::Perm GameNotifications::QueryPermission() {
    Answer answer = Answer::NotAsked;
    Guarded("query", [&answer] { answer = _device->Permission(); });
    if (answer == Answer::Allowed) return Notify::Perm::Granted;
    return answer >= Answer::DeniedForGood ? Notify::Perm::Denied : Notify::Perm::Unknown;
}

void GameNotifications::Ask(std::function<void(Notify::Perm)> done) {
    auto hear = [done = std::move(done)](Answer answer) {
        Log::Message("[Notifications] permission: " + std::string(EnumNames<Answer::Blocked>[size_t(answer)]));
        if (done) done(answer == Answer::Allowed ? Notify::Perm::Granted : Notify::Perm::Denied);
    };
    Guarded("ask", [&hear] { _device->Ask(hear); });
}

}  // namespace Veltrane::Platform
