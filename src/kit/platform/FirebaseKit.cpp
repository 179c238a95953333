#include "platform/FirebaseKit.h"

#include <algorithm>

#include "core/G.h"
#include "core/NumberText.h"
#include "core/Privacy.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "net/Backend.h"
#include "packs/LiveData.h"
#include "save/PlayerSave.h"

namespace Veltrane::Platform {

namespace {

using Fields = std::span<const EventField>;

enum class Take { Copy, Text, Flag, Number, Stage, Constant };

struct Param {
    const char* name;
    const char* from;  // the field's key, or the constant itself
    Take take = Take::Copy;
};
struct Row {
    std::string_view event;
    const char* name;
    std::vector<Param> params;
};

const std::vector<Row>& Rows() {
    static const std::vector<Row> rows{
        {"boot", "title_ready", {{"sec", "sec"}}},
        {"screen", "screen_view", {{"screen_name", "name", Take::Text}, {"screen_class", "screen", Take::Constant}}},
        {"popup", "screen_view", {{"screen_name", "name", Take::Text}, {"screen_class", "popup", Take::Constant}}},
        {"gender", "hero_gender", {{"gender", "g", Take::Text}}},
        {"feedback", "feedback", {{"rating", "rating"}}},
        {"old_save", "old_save", {{"kind", "kind", Take::Text}, {"stage", "stage"}}},
        {"tut_start",
         "tutorial_step",
         {{"step", "id", Take::Text}, {"phase", "start", Take::Constant}, {"sec", "sec"}}},
        {"tut_done", "tutorial_step", {{"step", "id", Take::Text}, {"phase", "done", Take::Constant}, {"sec", "sec"}}},
        {"tut_skip", "tutorial_skip", {{"step", "at", Take::Text}}},
        {"packsGate", "packs_done", {{"sec", "sec"}, {"mb", "mb"}}},
        {"packs_state",
         "packs_state",
         {{"state", "state", Take::Text}, {"error", "error", Take::Text}, {"mb", "mb"}, {"pct", "pct"}}},
        {"stage_start", "level_start", {{"level_name", "id", Take::Stage}, {"mode", "mode"}}},
        {"stage_end",
         "level_end",
         {{"level_name", "id", Take::Stage},
          {"success", "won", Take::Flag},
          {"mode", "mode"},
          {"stars", "stars"},
          {"time", "time"}}},
        {"battle_end", "battle_end", {{"kind", "kind"}, {"success", "won", Take::Flag}, {"time", "time"}}},
        {"feature_unlock", "feature_unlock", {{"feature", "f", Take::Text}}},
        {"feature_go", "feature_go", {{"feature", "f", Take::Text}}},
        {"outfit_unlock", "outfit_unlock", {{"set", "set", Take::Text}}},
        {"review_ask", "review_ask", {{"moment", "moment", Take::Text}, {"n", "n"}, {"stage", "stage"}}},
        {"review_flow", "review_flow", {{"moment", "moment", Take::Text}, {"success", "ok", Take::Flag}}},
        {"server_login", "server_login", {{"success", "ok", Take::Flag}, {"why", "why", Take::Text}}},
        {"pgs_signin", "pgs_signin", {{"success", "ok", Take::Flag}}},
        {"pgs_link", "pgs_link", {{"linked", "linked", Take::Flag}, {"err", "err", Take::Text}}},
        {"pgs_recall", "pgs_recall", {{"found", "found", Take::Flag}, {"err", "err", Take::Text}}},
        {"account_adopt", "account_adopt", {{"stage", "stage"}}},
        {"account_transfer", "account_transfer", {{"stage", "stage"}}},
        {"transfer_made", "transfer_made", {}},
        {"ad_revenue",
         "ad_impression",
         {{"ad_platform", "AppLovin", Take::Constant},
          {"ad_source", "network", Take::Text},
          {"ad_format", "format", Take::Text},
          {"ad_unit_name", "unit", Take::Text},
          {"value", "value", Take::Number},
          {"currency", "USD", Take::Constant}}},
    };
    return rows;
}

const EventValue* Find(Fields fields, std::string_view key) {
    auto found = std::ranges::find(fields, key, &EventField::key);
    return found == fields.end() ? nullptr : &found->value;
}

std::string TextOf(const EventValue* value) {
    if (!value) return {};
    return std::visit(
        [](const auto& v) -> std::string {
            using T = std::decay_t<decltype(v)>;
            if constexpr (std::is_same_v<T, std::nullptr_t>)
                return {};
            else if constexpr (std::is_same_v<T, bool>)
                return v ? "True" : "False";
            else if constexpr (std::is_same_v<T, std::string>)
                return v;
            else
                return NumberText::Fill("{0}", {v});
        },
        value->value);
}

double NumberOf(const EventValue* value) {
    if (!value) return 0;
    if (auto whole = std::get_if<int64_t>(&value->value)) return double(*whole);
    if (auto real = std::get_if<double>(&value->value)) return *real;
    if (auto real = std::get_if<float>(&value->value)) return double(*real);
    return 0;
}

bool FlagOf(const EventValue* value) {
    auto flag = value ? std::get_if<bool>(&value->value) : nullptr;
    return flag && *flag;
}

}  // namespace

FirebaseKit::Event FirebaseKit::Map(std::string_view event, Fields fields) {
    constexpr int longest = 100;
    auto row = std::ranges::find(Rows(), event, &Row::event);
    if (row == Rows().end()) return {};
    Event mapped{row->name, {}};
    for (const Param& param : row->params) {
        const EventValue* value = Find(fields, param.from);
        auto add = [&](EventValue v) { mapped.params.emplace_back(param.name, std::move(v)); };
        switch (param.take) {
            case Take::Constant:
                add(param.from);
                break;
            case Take::Text:
                add(Utf::Cut(TextOf(value), longest));
                break;
            case Take::Stage:
                add(Utf::Cut("stage_" + TextOf(value), longest));
                break;
            case Take::Flag:
                add(int64_t(FlagOf(value)));
                break;
            case Take::Number:
                add(NumberOf(value));
                break;
            case Take::Copy:
                if (value)
                    add(std::holds_alternative<bool>(value->value) ? EventValue(int64_t(FlagOf(value))) : *value);
        }
    }
    return mapped;
}

std::string FirebaseKit::Breadcrumb(std::string_view event, Fields fields) {
    constexpr int full = 159;
    std::string line(event);
    for (const EventField& field : fields) {
        if (Utf::Length(line) > full) break;
        if (field.key != "text") line += " " + std::string(field.key) + "=" + TextOf(&field.value);
    }
    return line;
}

void FirebaseKit::Boot() {
    _events = Telemetry::Logged.Listen(OnEvent);
    Connect ? Connect() : Ready(nullptr);
}

void FirebaseKit::Ready(Sdk* sdk) {
    auto early = std::exchange(_early, {});
    if (!sdk) return Log::Warning("[Firebase] not available: no service on this device");
    sdk->SetConsent({.analyticsStorage = true});
    _privacy = Privacy::Changed.Listen([sdk] { sdk->Collect(Privacy::Analytics()); });
    sdk->Collect(Privacy::Analytics());
    std::string build = std::to_string(LiveData::VersionCode());
    sdk->SetProperty("app_build", build);
    sdk->SetCrashKey("build", build);
    _sdk = sdk;
    for (const Waiting& waiting : early) {
        if (!Privacy::Analytics()) break;
        std::vector<EventField> fields;
        for (const auto& [key, value] : waiting.fields) fields.push_back({key, value});
        Send(waiting.event, fields);
    }
    Log::Message(std::string("[Firebase] ready, collecting ") + (Privacy::Analytics() ? "True" : "False"));
}

void FirebaseKit::OnEvent(std::string_view event, Fields fields) {
    constexpr size_t mostWaiting = 100;
    if (!Privacy::Analytics()) return;
    if (_sdk) return Send(event, fields);
    if (_early.size() >= mostWaiting) return;
    Waiting waiting{std::string(event), {}};
    for (const EventField& field : fields) waiting.fields.emplace_back(std::string(field.key), field.value);
    _early.push_back(std::move(waiting));
}

void FirebaseKit::SetKeys() {
    if (!G::HasSave()) return;
    _sdk->SetCrashKey("stage", std::to_string(G::S().stageCleared));
    _sdk->SetCrashKey("realm", std::to_string(G::S().realmStep));
    _sdk->SetCrashKey("online", Backend::Online() ? "1" : "0");
}

void FirebaseKit::Send(std::string_view event, Fields fields) {
    try {
        std::string player = G::HasSave() ? G::S().playerId : "";
        if (!player.empty() && player != _user) _sdk->SetUser(_user = player);
        _sdk->Trace(Breadcrumb(event, fields));
        if (event == "session_start" || event == "stage_end") SetKeys();
        if (event == "gender") _sdk->SetProperty("hero_gender", TextOf(Find(fields, "g")));
        if (Event mapped = Map(event, fields); !mapped.name.empty()) _sdk->Log(mapped);
    } catch (const std::exception& failure) {
        Log::Warning("[Firebase] " + std::string(event) + ": " + failure.what());
    }
}

}  // namespace Veltrane::Platform
