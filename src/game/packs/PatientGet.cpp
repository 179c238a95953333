#include "packs/PatientGet.h"

#include "engine/io/Http.h"

namespace Veltrane::Platform {

Sequence PatientGet(std::string url, double seconds, bool trust404, std::shared_ptr<PatientAnswer> answer) {
    constexpr int tries = 3;
    for (int i = 1; i <= tries; i++) {
        HttpCall call({.url = url, .seconds = seconds});
        co_await call;
        answer->status = call.Status();
        answer->ok = call.Succeeded() && call.Status() == 200;
        if (answer->ok) answer->body = call.Text();
        if (answer->ok || i == tries || (trust404 && call.Status() == 404)) co_return;
        co_await Seconds{3. * i};
    }
}

}  // namespace Veltrane::Platform
