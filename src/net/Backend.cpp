#include "net/Backend.h"

#include <deque>
#include <string>

#include "core/G.h"
#include "engine/base/Log.h"
#include "net/LocalServer.h"
#include "save/SaveManager.h"

namespace Veltrane::Net {

namespace {

struct Job {
    std::string cmd;
    TxArgs args;
    Backend::Done done;
    int framesLeft;
};
std::deque<Job> late;

void Run(std::string_view cmd, const TxArgs& args, const Backend::Done& done) {
    TxReply reply = LocalServer::Run(cmd, args);
    if (done) done(reply);
}

// One failing command or callback must not keep the others waiting.
void RunLate(const Job& job) {
    try {
        Run(job.cmd, job.args, job.done);
    } catch (const std::exception& failure) {
        Log::Exception(failure, "[Net]");
    }
}

}  // namespace

void Backend::Send(std::string_view cmd, const TxArgs& args, Done done) {
    if (LateFrames > 0 || !late.empty())
        late.push_back({std::string(cmd), args, std::move(done), LateFrames});
    else
        Run(cmd, args, done);
}

void Backend::SendAfterAd(std::string_view cmd, const TxArgs& args, Done done) {
    Send(cmd, args, std::move(done));
}

void Backend::DeleteAccount(const std::function<void(bool ok, const std::string& why)>& done) {
    if (G::SaveMgr) G::SaveMgr->DeleteAll();
    G::InitSystems(G::Data, G::SaveMgr);
    done(true, {});
}

void Backend::Tick() {
    for (Job& job : late) --job.framesLeft;
    while (!late.empty() && late.front().framesLeft <= 0) {
        Job job = std::move(late.front());
        late.pop_front();
        RunLate(job);
    }
}

bool Backend::Idle() {
    return late.empty();
}

}  // namespace Veltrane::Net
