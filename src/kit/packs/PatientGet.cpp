#include "packs/PatientGet.h"

#include "engine/io/Http.h"

namespace Veltrane::Platform {

Sequence PatientGet(std::string url, double seconds, bool trust404, std::shared_ptr<PatientAnswer> answer,
                    size_t most) {
    constexpr int tries = 3;
    for (int i = 1; i <= tries; i++) {
        std::string body;
        auto receive = [&body, most](std::string_view piece) {
            body += piece;
            return body.size() <= most;
        };
        HttpCall call({.url = url, .seconds = seconds, .receive = receive});
        co_await call;
        answer->status = call.Status();
        answer->ok = call.Succeeded() && call.Status() == 200;
        if (answer->ok) answer->body = std::move(body);
        if (answer->ok || i == tries || (trust404 && call.Status() == 404)) co_return;
        co_await Seconds{3. * i};
    }
}

}  // namespace Veltrane::Platform
