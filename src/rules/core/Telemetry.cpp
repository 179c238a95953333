#include "core/Telemetry.h"

#include <cmath>

#include "core/Front.h"
#include "core/G.h"
#include "core/NumberText.h"
#include "core/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/io/Digest.h"
#include "engine/io/Folders.h"
#include "meta/HeroStats.h"
#include "save/PlayerSave.h"

namespace Veltrane::Core {

namespace {

constexpr size_t linesAtOnce = 40;
constexpr double frameSample = 30, errorsApart = 0.5;

struct Recording {
    bool ready = false;
    std::string session;
    std::vector<std::string> buffer;
    Subscription errors;
    double started = 0, lastError = -1, frameSeconds = 0;
    int frames = 0;
} recording;

float SessionSeconds() {
    return float(Clock::Real() - recording.started);
}

int StageCleared() {
    return G::HasSave() ? G::S().stageCleared : 0;
}

std::string Quoted(std::string_view text) {
    std::string out = "\"";
    for (char c : text) {
        if (c == '\t')
            out += "\\t";
        else if (c == '\n')
            out += "\\n";
        else if (c == '"' || c == '\\')
            (out += '\\') += c;
        else if (c != '\r')
            out += uint8_t(c) < 32 ? ' ' : c;
    }
    return out += '"';
}

struct Written {
    std::string operator()(std::nullptr_t) const { return "null"; }
    std::string operator()(bool v) const { return v ? "true" : "false"; }
    std::string operator()(int64_t v) const { return std::to_string(v); }
    std::string operator()(const std::string& v) const { return Quoted(v); }
    std::string operator()(std::floating_point auto v) const {
        return std::isfinite(v) ? NumberText::Write(v, "0.###") : "0";
    }
};

std::string Line(std::string_view event, std::span<const EventField> fields) {
    std::string line = "{\"t\":" + std::to_string(TimeUtil::NowUnix()) + ",\"s\":" + Quoted(recording.session) +
                       ",\"p\":" + Quoted(G::HasSave() ? G::S().playerId : "") + ",\"e\":" + Quoted(event) + ",\"d\":{";
    for (const EventField& field : fields) {
        if (&field != fields.data()) line += ',';
        line += Quoted(field.key) + ':' + std::visit(Written(), field.value.value);
    }
    return line + "}}";
}

std::vector<std::string> Lines(std::string_view text) {
    std::vector<std::string> lines;
    while (!text.empty()) {
        size_t end = std::min(text.find('\n'), text.size());
        lines.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return lines;
}

// Keeps the younger half of a file that has grown too long.
void Trim() {
    try {
        Path path = Telemetry::FilePath();
        std::error_code missing;
        if (auto size = std::filesystem::file_size(path, missing); missing || int64_t(size) <= Telemetry::MaxFileBytes)
            return;
        auto lines = Lines(Files::Read(path).value_or(""));
        std::string kept;
        for (size_t i = lines.size() / 2; i < lines.size(); ++i) (kept += lines[i]) += '\n';
        Files::Write(path, kept);
    } catch (const std::exception& failure) {
        Engine::Log::Warning(std::string("[Telemetry] trim failed: ") + failure.what());
    }
}

void OnLog(LogLevel level, std::string_view text) {
    if (level != LogLevel::Error && level != LogLevel::Exception) return;
    if (text.starts_with("[Telemetry]") || text.find("/api/exec") != std::string_view::npos) return;
    if (recording.lastError >= 0 && Clock::Real() - recording.lastError < errorsApart) return;
    recording.lastError = Clock::Real();
    Telemetry::Log(
        "error",
        {{"type", level == LogLevel::Error ? "Error" : "Exception"}, {"msg", Utf::Cut(text, 240)}, {"at", ""}});
}

}  // namespace

void Telemetry::Init() {
    if (recording.ready) return;
    recording.ready = true;
    recording.session = Digest::RandomId().substr(0, 8);
    recording.started = Clock::Real();
    Trim();
    recording.errors = Engine::Log::Written.Listen(OnLog);
    Front::DeviceInfo device = Front::Device();
    Log("session_start", {{"device", device.model},
                          {"os", device.system},
                          {"ram", device.memoryMb},
                          {"gpu", device.gpu},
                          {"w", device.width},
                          {"h", device.height},
                          {"ver", device.version},
                          {"stage", StageCleared()},
                          {"power", G::Hero ? G::Hero->Power() : 0}});
}

void Telemetry::Forget() {
    recording.buffer.clear();
    Files::Remove(FilePath());
}

void Telemetry::Stop() {
    Flush();
    recording = {};
}

void Telemetry::Log(std::string_view event, std::initializer_list<EventField> fields) {
    if (!recording.ready) return;
    std::span<const EventField> all(fields.begin(), fields.size());
    try {
        Logged.Raise(event, all);
    } catch (const std::exception& failure) {
        Engine::Log::Warning(std::string("[Telemetry] a listener failed: ") + failure.what());
    }
    recording.buffer.push_back(Line(event, all));
    if (recording.buffer.size() >= linesAtOnce) Flush();
}

void Telemetry::Flush() {
    if (!recording.ready || recording.buffer.empty()) return;
    std::string text;
    for (const std::string& line : std::exchange(recording.buffer, {})) (text += line) += '\n';
    try {
        Files::Append(FilePath(), text);
    } catch (const std::exception& failure) {
        Engine::Log::Warning(std::string("[Telemetry] write failed: ") + failure.what());
    }
}

void Telemetry::Tick() {
    ++recording.frames;
    recording.frameSeconds += Clock::unscaledDelta;
    if (recording.frameSeconds < frameSample) return;
    Log("fps", {{"avg", float(recording.frames / recording.frameSeconds)}, {"battle", Front::InBattle()}});
    recording.frames = 0;
    recording.frameSeconds = 0;
}

void Telemetry::OnPause(bool paused) {
    Log(paused ? "session_pause" : "session_resume", {{"sec", SessionSeconds()}});
    Flush();
}

void Telemetry::OnQuit() {
    Log("session_end", {{"sec", SessionSeconds()}, {"stage", StageCleared()}});
    Flush();
}

std::vector<std::string> Telemetry::ReadAll() {
    Flush();
    try {
        return Lines(Files::Read(FilePath()).value_or(""));
    } catch (const Failure&) {
        return {};
    }
}

const std::string& Telemetry::SessionId() {
    return recording.session;
}

std::string Telemetry::FilePath() {
    return (Folders::Own() / "telemetry.jsonl").string();
}

}  // namespace Veltrane::Core
