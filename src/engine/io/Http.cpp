#include "engine/io/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <map>

namespace Veltrane::Engine {

static CURLM* Multi() {
    static CURLM* multi = [] {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        return curl_multi_init();
    }();
    return multi;
}

static int open = 0;
static constexpr size_t longestText = 32 << 20;

static std::string LowerAscii(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) c = c >= 'A' && c <= 'Z' ? char(c + 32) : c;
    return lower;
}

struct HttpCall::State {
    HttpRequest request;
    CURL* handle = nullptr;
    curl_slist* headers = nullptr;
    std::map<std::string, std::string> answered;
    std::string text, error;
    char message[CURL_ERROR_SIZE] = {};
    int status = 0;

    ~State() { End(); }

    void End() {
        if (!handle) return;
        curl_multi_remove_handle(Multi(), handle);
        curl_easy_cleanup(std::exchange(handle, nullptr));
        curl_slist_free_all(headers);
        open--;
    }

    void Finish(CURLcode result) {
        if (result != CURLE_OK && error.empty()) error = *message ? message : curl_easy_strerror(result);
        End();
    }

    void Begin();
    static size_t TakeHeader(const char* data, size_t size, size_t count, State* state);
    static size_t TakeBody(const char* data, size_t size, size_t count, State* state);
};

// Each answer on the way, redirections among them, begins with a status line.
size_t HttpCall::State::TakeHeader(const char* data, size_t size, size_t count, State* state) {
    std::string_view line(data, size * count);
    if (line.starts_with("HTTP/")) {
        state->answered.clear();
        long status = 0;
        curl_easy_getinfo(state->handle, CURLINFO_RESPONSE_CODE, &status);
        state->status = int(status);
    } else if (size_t colon = line.find(':'); colon != line.npos) {
        std::string_view value = line.substr(colon + 1);
        value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
        value = value.substr(0, value.find_last_not_of(" \t\r\n") + 1);
        state->answered[LowerAscii(line.substr(0, colon))] = value;
    }
    return line.size();
}

size_t HttpCall::State::TakeBody(const char* data, size_t size, size_t count, State* state) {
    std::string_view piece(data, size * count);
    if (!state->request.receive) {
        if (state->text.size() + piece.size() > longestText) {
            state->error = "the answer is too long";
            return 0;
        }
        state->text += piece;
        return piece.size();
    }
    bool taken = false;
    try {
        taken = state->request.receive(piece);
    } catch (const std::exception& exception) {
        state->error = exception.what();
    }
    return taken ? piece.size() : 0;
}

static bool IsLoopback(CURLU* url) {
    char* host = nullptr;
    if (curl_url_get(url, CURLUPART_HOST, &host, 0) != CURLUE_OK) return false;
    std::string name = host;
    curl_free(host);
    return name == "localhost" || name == "[::1]" ||
           (name.starts_with("127.") && name.find_first_not_of("0123456789.") == name.npos);
}

// "https", or "http" where that is allowed; empty when the address may not be asked.
static std::string AllowedScheme(const std::string& address) {
    CURLU* url = curl_url();
    char* scheme = nullptr;
    std::string allowed;
    if (curl_url_set(url, CURLUPART_URL, address.c_str(), 0) == CURLUE_OK &&
        curl_url_get(url, CURLUPART_SCHEME, &scheme, 0) == CURLUE_OK) {
        std::string name = scheme;
        if (name == "https" || (name == "http" && IsLoopback(url))) allowed = name;
        curl_free(scheme);
    }
    curl_url_cleanup(url);
    return allowed;
}

void HttpCall::State::Begin() {
    std::string scheme = AllowedScheme(request.url);
    if (scheme.empty()) {
        error = "not an address of https";
        return;
    }
    CURLM* multi = Multi();
    handle = curl_easy_init();
    auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, scheme.c_str());
    set(CURLOPT_REDIR_PROTOCOLS_STR, "https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_CONNECTTIMEOUT, 20L);
    set(CURLOPT_TIMEOUT_MS, long(request.seconds * 1000));
    set(CURLOPT_BUFFERSIZE, 65536L);
    set(CURLOPT_HTTP_VERSION, long(request.http11 ? CURL_HTTP_VERSION_1_1 : CURL_HTTP_VERSION_2TLS));
    set(CURLOPT_ERRORBUFFER, message);
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_HEADERFUNCTION, &TakeHeader);
    set(CURLOPT_HEADERDATA, this);
    set(CURLOPT_WRITEFUNCTION, &TakeBody);
    set(CURLOPT_WRITEDATA, this);
    if (request.method == "HEAD") set(CURLOPT_NOBODY, 1L);
    if (request.method == "POST") {
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.c_str());
        headers = curl_slist_append(headers, "Expect:");
    }
    for (const auto& [name, value] : request.headers)
        headers = curl_slist_append(headers, (name + ": " + value).c_str());
    set(CURLOPT_HTTPHEADER, headers);
    curl_multi_add_handle(multi, handle);
    open++;
}

HttpCall::HttpCall(HttpRequest request) : _state(std::make_unique<State>()) {
    _state->request = std::move(request);
    _state->Begin();
}

HttpCall::HttpCall() = default;
HttpCall::HttpCall(HttpCall&&) noexcept = default;
HttpCall& HttpCall::operator=(HttpCall&&) noexcept = default;
HttpCall::~HttpCall() = default;

void HttpCall::Abort() {
    if (Done()) return;
    _state->error = "aborted";
    _state->End();
}

bool HttpCall::Done() const {
    return !_state || !_state->handle;
}

bool HttpCall::Succeeded() const {
    return _state && Done() && _state->error.empty() && _state->status > 0 && _state->status < 400;
}

int HttpCall::Status() const {
    return _state->status;
}

const std::string& HttpCall::Error() const {
    return _state->error;
}

const std::string& HttpCall::Text() const {
    return _state->text;
}

std::string HttpCall::Header(std::string_view name) const {
    auto header = _state->answered.find(LowerAscii(name));
    return header == _state->answered.end() ? "" : header->second;
}

int64_t HttpCall::Length() const {
    std::string length = Header("Content-Length");
    return length.empty() ? -1 : std::strtoll(length.c_str(), nullptr, 10);
}

// As long as there is news it goes on: one step a frame would hold downloads back.
void HttpCall::StepAll(int mostMilliseconds) {
    if (open == 0) return;
    CURLM* multi = Multi();
    constexpr int steps = 32;
    int running = 0, ready = 0;
    for (int i = 0; i < steps; i++) {
        curl_multi_perform(multi, &running);
        int left = 0;
        while (CURLMsg* news = curl_multi_info_read(multi, &left)) {
            if (news->msg != CURLMSG_DONE) continue;
            CURLcode result = news->data.result;
            State* state = nullptr;
            curl_easy_getinfo(news->easy_handle, CURLINFO_PRIVATE, &state);
            state->Finish(result);
        }
        if (running == 0) return;
        curl_multi_poll(multi, nullptr, 0, i == 0 ? mostMilliseconds : 0, &ready);
        if (ready == 0) return;
    }
}

std::string UrlEscaped(std::string_view text) {
    char* escaped = curl_easy_escape(nullptr, text.data(), int(text.size()));
    std::string copy = escaped ? escaped : "";
    curl_free(escaped);
    return copy;
}

}  // namespace Veltrane::Engine
