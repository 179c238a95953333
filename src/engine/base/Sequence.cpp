#include "engine/base/Sequence.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace Veltrane::Engine {

using Runs = std::vector<std::shared_ptr<SequenceRun>>;

static Runs& All() {
    static Runs runs;
    return runs;
}

void SequenceRun::Step() {
    ready = nullptr;
    forEndOfFrame = false;
    running = true;
    at.resume();
    running = false;
    if (done) {  // stopped by one of its own steps
        sequence = {};
        return;
    }
    Sequence::Handle whole = sequence.Get();
    if (!whole.done()) return;
    done = true;
    std::exception_ptr failure = whole.promise().failure;
    sequence = {};
    if (!failure) return;
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& e) {
        Log::Exception(e, "[Sequence]");
    }
}

void SequenceRun::Stop() {
    if (done) return;
    done = true;
    if (!running) sequence = {};
}

RunningSequence SequenceHost::Start(Sequence sequence) {
    if (!sequence) return {};
    auto run = std::make_shared<SequenceRun>();
    run->sequence = std::move(sequence);
    run->at = run->sequence.Get();
    run->at.promise().run = run.get();
    std::erase_if(_runs, [](const auto& old) { return old.expired(); });
    _runs.push_back(run);
    run->Step();
    if (!run->done) All().push_back(run);
    return RunningSequence(run);
}

void SequenceHost::StopAll() {
    for (const auto& known : std::exchange(_runs, {})) {
        if (auto run = known.lock()) run->Stop();
    }
}

static void StepWhere(auto isDue) {
    Runs now = All();  // steps start and stop others
    for (const auto& run : now) {
        if (!run->done && isDue(*run)) run->Step();
    }
    std::erase_if(All(), [](const auto& run) { return run->done; });
}

void SequenceHost::StepAll() {
    StepWhere([](SequenceRun& run) { return run.ready && run.ready(); });
}

void SequenceHost::StepEndOfFrame() {
    StepWhere([](SequenceRun& run) { return run.forEndOfFrame; });
}

bool SequenceHost::AnyAtEndOfFrame() {
    return std::ranges::any_of(All(), [](const auto& run) { return !run->done && run->forEndOfFrame; });
}

}  // namespace Veltrane::Engine
