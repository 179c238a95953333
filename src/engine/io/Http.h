#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Sequence.h"

namespace Veltrane::Engine {

struct HttpRequest {
    std::string url;  // https; plain http only to this machine itself
    std::string method = "GET";
    std::vector<std::pair<std::string, std::string>> headers = {};
    std::string body = {};
    double seconds = 0;  // for all of it; 0: without limit
    bool http11 = false;

    // Takes the body in pieces of at most 64 kB, on the main thread; false ends the request with an error. Status and
    // headers are known by then. Without it the body becomes the call's text.
    std::function<bool(std::string_view piece)> receive = {};
};

// A request on its way and its answer. It ends with this object, whatever happens. A sequence can wait for it:
//     HttpCall call({.url = address, .seconds = 15});
//     co_await call;
class HttpCall {
public:
    HttpCall();
    explicit HttpCall(HttpRequest request);
    HttpCall(HttpCall&&) noexcept;
    HttpCall& operator=(HttpCall&&) noexcept;
    ~HttpCall();

    bool Done() const;
    bool Succeeded() const;  // done, and the status is below 400
    void Abort();

    int Status() const;                // 0 while there is no answer
    const std::string& Error() const;  // of the connection
    const std::string& Text() const;
    std::string Header(std::string_view name) const;  // in any case; empty when absent
    int64_t Length() const;                           // of the body, as announced; -1 when it was not

    bool await_ready() const { return Done(); }
    void await_suspend(Sequence::Handle waiting) {
        waiting.promise().run->ready = [this] { return Done(); };
    }
    void await_resume() const {}

    // For the frame loop: moves all requests on. Waits for news for at most so long, when any request is open.
    static void StepAll(int mostMilliseconds = 0);

private:
    struct State;
    std::unique_ptr<State> _state;
};

std::string UrlEscaped(std::string_view text);

}  // namespace Veltrane::Engine
