// What all that happens in the world shares: notes in the save, toasts that wait, acts to come, who speaks and how.
#include <unicode/uchar.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "core/Events.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Text.h"
#include "engine/io/Preferences.h"
#include "meta/Lists.h"
#include "online/Emoji.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineText.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

void LocalOnlineService::Changed() {
    OnSocialChanged.Raise();
    Events::RaiseSocial();
}

bool LocalOnlineService::Busy() {
    return Front::Busy();
}

void LocalOnlineService::Toast(const std::string& message) {
    if (!Busy())
        Events::ShowToast(message);
    else if (_toasts.size() < 6)
        _toasts.push_back(message);
}

void LocalOnlineService::FlushToasts() {
    if (_toasts.empty() || Busy()) return;
    std::string oldest = _toasts.front();
    _toasts.erase(_toasts.begin());
    Events::ShowToast(oldest);
}

static std::string NoteStart(std::string_view key) {
    static const std::string KvPrefix = "vl.";
    return KvPrefix + std::string(key) + "=";
}

void LocalOnlineService::SetKV(std::string_view key, const std::string& value) {
    auto& flags = G::S().flags;
    std::string start = NoteStart(key);
    std::erase_if(flags, [&](const std::string& flag) { return flag.starts_with(start); });
    if (!value.empty()) flags.push_back(start + value);
}

void LocalOnlineService::SetKV(std::string_view key, int64_t value) {
    SetKV(key, std::to_string(value));
}

std::string LocalOnlineService::GetKV(std::string_view key) {
    std::string start = NoteStart(key);
    for (const std::string& flag : G::S().flags)
        if (flag.starts_with(start)) return flag.substr(start.size());
    return {};
}

int64_t LocalOnlineService::GetKVLong(std::string_view key, int64_t missing) {
    std::string text = GetKV(key);
    const char* end = text.data() + text.size();
    int64_t value = 0;
    auto [at, error] = std::from_chars(text.data(), end, value);
    return error == std::errc() && at == end ? value : missing;
}

void LocalOnlineService::Schedule(float delay, Act kind, const std::string& a, const std::string& b) {
    if (_pending.size() > 40) return;
    _pending.push_back({WorldTime::RealNow() + double(delay), kind, a, b});
}

std::string LocalOnlineService::DueId(std::string_view kind, std::string_view who) {
    return std::string(kind) + ":" + std::string(who);
}

std::shared_ptr<BotDue> LocalOnlineService::FindDue(std::string_view kind, std::string_view who) {
    return FindId(G::S().botDue, DueId(kind, who));
}

// How much the people talk, in percent. It belongs to the process: the server sets it for every save.
static constexpr int ChatMax = 300, ChatNormal = 100;

int LocalOnlineService::ChatLevel() {
    if (_chatLevel < 0) _chatLevel = int(std::clamp<int64_t>(Preferences::Int("net.botchat", ChatNormal), 0, ChatMax));
    return _chatLevel;
}

bool LocalOnlineService::HeardChat(std::string_view header) {
    if (header.size() > 4) return false;
    std::string digits = Utf::Trim(header);
    if (digits.empty() || digits.find_first_not_of("0123456789") != std::string::npos) return false;
    int heard = std::min(std::stoi(digits), ChatMax);
    if (heard == ChatLevel()) return false;
    _chatLevel = heard;
    Preferences::Set("net.botchat", heard);
    return true;
}

float LocalOnlineService::ChatMul() {
    return float(ChatLevel()) / 100;
}

float LocalOnlineService::WorldGap() {
    return _rng.Range(6.f, 20.f) / std::max(0.05f, ChatMul());
}

int LocalOnlineService::ChatCount(int n) {
    if (ChatLevel() == ChatNormal) return n;
    float many = ChatMul() * float(n), whole = std::floor(many);
    return int(whole) + (_rng.Value() < many - whole);
}

float LocalOnlineService::ChatChance(float p) const {
    return ChatLevel() == ChatNormal ? p : std::min(0.95f, ChatMul() * p);
}

LocalOnlineService::BotPtr LocalOnlineService::BotById(std::string_view id) const {
    auto found = _botById.find(Utf::Upper(id));
    return found == _botById.end() ? nullptr : found->second;
}

LocalOnlineService::BotPtr LocalOnlineService::RandomBot(const Filter& filter, bool preferOnline) {
    return Liveliest(_bots, 24, filter, preferOnline);
}

// Of a few drawn at random the one most likely to speak; null when the filter passes none of them.
LocalOnlineService::BotPtr LocalOnlineService::Liveliest(const std::vector<BotPtr>& among, int draws,
                                                         const Filter& filter, bool preferOnline) {
    BotPtr best;
    float bestScore = -1;
    for (int i = 0; i < draws && !among.empty(); i++) {
        const BotPtr& bot = _rng.Pick(among);
        if (filter && !filter(*bot)) continue;
        float score = _rng.Value() + (preferOnline && BotOnline(*bot) ? 1.f : 0.f) + bot->Chatty * 0.5f;
        if (score <= bestScore) continue;
        best = bot;
        bestScore = score;
    }
    return best;
}

std::string LocalOnlineService::Pick(std::span<const std::string_view> pool) {
    return Loc::T(_rng.Pick(pool));
}

std::string LocalOnlineService::StageLabel(int stageMax) {
    int count = int(G::Data->World.stages.size());
    if (count == 0) return std::to_string(stageMax + 1);
    const StageDef& stage = G::Data->Stage(std::clamp(stageMax + 1, 1, count));
    return std::to_string(stage.chapter) + "-" + std::to_string(stage.idx);
}

std::string LocalOnlineService::AnyClanName() {
    return _clans.empty() ? Loc::T("Thục Kiếm Các") : _rng.Pick(_clans).Name;
}

// Replaces a word where no letter or digit touches it.
static std::u16string SwapWord(const std::u16string& text, std::u16string_view word, std::u16string_view by) {
    std::u16string out;
    for (size_t i = 0; i < text.size();) {
        size_t end = i + word.size();
        bool whole = text.compare(i, word.size(), word) == 0 && (i == 0 || !u_isalnum(text[i - 1])) &&
                     (end == text.size() || !u_isalnum(text[end]));
        if (whole) {
            out += by;
            i = end;
        } else {
            out += text[i++];
        }
    }
    return out;
}

std::string LocalOnlineService::Teenify(const std::string& line, const Bot& b) {
    if (!Loc::IsVi() || !Teen(b) || line.empty() || line[0] == '[') return line;
    static constexpr std::pair<std::u16string_view, std::u16string_view> TeenSwaps[]{
        {u"không", u"ko"},     {u"Không", u"Ko"}, {u"được", u"đc"}, {u"Được", u"Đc"},   {u"rồi", u"r"},
        {u"vậy", u"v"},        {u"gì", u"j"},     {u"với", u"vs"},  {u"anh em", u"ae"}, {u"Anh em", u"Ae"},
        {u"đạo hữu", u"đh"},   {u"biết", u"bít"}, {u"ta", u"t"},    {u"Ta", u"T"},      {u"mọi người", u"mn"},
        {u"Mọi người", u"Mn"}, {u"thôi", u"thui"}};
    std::u16string text = Utf::ToUtf16(line);
    for (auto [word, by] : TeenSwaps) text = SwapWord(text, word, by);
    while (!text.empty() && u_isUWhiteSpace(text.back())) text.pop_back();
    if (text.ends_with(u'.') && !text.ends_with(u"..")) text.pop_back();
    bool small = _rng.Chance(0.35f);
    if (small && text.size() > 1) text[0] = char16_t(u_tolower(text[0]));
    std::string said = Utf::ToUtf8(text);
    return OnlineText::HasProfanity(said) ? line : said;
}

std::string LocalOnlineService::WithEmoji(const std::string& line) {
    static constexpr std::array<std::string_view, 12> BotEmoji{"e_joy",   "e_smile", "e_grin", "e_cool",
                                                               "e_fire",  "e_up",    "e_fist", "e_sweat",
                                                               "e_think", "e_sword", "e_star", "e_clap"};
    float luck = _rng.Value();
    if (luck > 0.2f) return line;
    std::string code = Emoji::Code(_rng.Pick(BotEmoji));
    return line + " " + code + (luck < 0.05f ? code : "");
}

}  // namespace Veltrane::Online
