// What the people of the world answer when the player writes. Moods and topics are told by words, in lower case and
// without accents.
#include <algorithm>
#include <span>

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Text.h"
#include "meta/CultivationSystem.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineText.h"
#include "online/ReplyLines.h"
#include "online/Stickers.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

using Lines = std::span<const std::string_view>;

enum class Mood { Chat, Greet, Thanks, Laugh, Roast, Brag, Sad, Question };

// Of each table the first row that fits the text holds.
struct MoodKeys {
    Mood Is;
    std::string_view Parts;  // any of them anywhere in the text
    std::string_view Words;  // any of them as a word of its own
};
static constexpr MoodKeys Moods[]{
    {Mood::Question, "?|sao |the nao|lam sao|cach |nen |co ai|ai biet|chi voi|chi giup|help|giup"},
    {Mood::Thanks, "cam on|thank|tks|da ta|cam ta"},
    {Mood::Roast, "cui bap|ngao|yeu xiu", "ga|non|phe"},
    {Mood::Greet, "chao|hello|alo|xin chao|hey", "hi"},
    {Mood::Laugh, "=))|haha|hihi|kkk|:v|lol"},
    {Mood::Brag, "dot pha|vua len|da len|len duoc|thang roi|win|top 1|3 sao|ra s |duoc s |hoan my|manh qua|vo dich"},
    {Mood::Sad, "tay den|chan qua|cay qua|buon qua|kho qua|chet roi|den qua", "thua|xui|met|lag|toang|kho"}};

struct Topic {
    std::string_view Parts;
    Lines Answers;
};
static constexpr Topic Questions[]{
    {"kiem quyet|build|bo nao|set |skill|ky nang|kiem y", ReBuild}, {"boss|yeu vuong|qua man|man ", ReBoss},
    {"linh thach|kiem tien|het tien|vang|gold|ngan luong", ReGold}, {"dau gia|van bao|ky gui|thu mua", ReAuction},
    {"tu vi|dot pha|canh gioi|do kiep|len cap", ReRealm},           {"tong mon|clan|bang ", ReClan}};

// In private. "^" stands for the start of the text.
static constexpr Topic PmTopics[]{{"tro chien", PmAssist},
                                  {"chao|hello|alo|xin chao|^hi", PmGreet},
                                  {"tang|gift|cam on|cam ta|da ta|thank", PmThanks},
                                  {"luan ban|pk|solo|dau thu|ti thi", PmSpar},
                                  {"tong mon|clan|bang hoi", PmClan},
                                  {"?|sao |the nao|lam sao|cach ", PmAdvice}};

// Whether any key of a list such as "a|b" passes the test.
template <class Test>
static bool AnyKey(std::string_view keys, Test test) {
    while (!keys.empty()) {
        std::string_view key = keys.substr(0, keys.find('|'));
        if (test(key)) return true;
        keys.remove_prefix(std::min(keys.size(), key.size() + 1));
    }
    return false;
}

static bool Has(std::string_view folded, std::string_view keys) {
    return AnyKey(keys, [folded](std::string_view key) { return folded.find(key) != std::string_view::npos; });
}

static bool HasWord(std::string_view folded, std::string_view keys) {
    constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyz0123456789=:)?";
    for (size_t from = 0; (from = folded.find_first_of(letters, from)) != std::string_view::npos;) {
        size_t to = std::min(folded.find_first_not_of(letters, from), folded.size());
        std::string_view word = folded.substr(from, to - from);
        if (AnyKey(keys, [word](std::string_view key) { return key == word; })) return true;
        from = to;
    }
    return false;
}

// The keys are Vietnamese, so a phrase that the game put in the player's mouth is understood by its source.
static std::string Heard(const std::string& playerText) {
    return OnlineText::Fold(Loc::Vi(playerText));
}

static Mood MoodOf(std::string_view folded) {
    for (const MoodKeys& mood : Moods)
        if (Has(folded, mood.Parts) || HasWord(folded, mood.Words)) return mood.Is;
    return Mood::Chat;
}

static Lines AnswersOn(std::span<const Topic> topics, std::string_view folded, Lines otherwise) {
    for (const Topic& topic : topics)
        if (Has(folded, topic.Parts)) return topic.Answers;
    return otherwise;
}

static Lines PoolOf(std::string_view folded) {
    static constexpr Lines byMood[]{ReChat, ReGreet, ReThanks, ReLaugh, ReRoasted, ReBrag, ReSad};
    Mood mood = MoodOf(folded);
    return mood == Mood::Question ? AnswersOn(Questions, folded, ReAdvice) : byMood[int(mood)];
}

void LocalOnlineService::SendChat(const std::string& channel, std::string_view typed) {
    std::string text = OnlineText::Displayable(OnlineText::Clean(typed, OnlineText::MaxChat));
    if (channel.empty() || channel == "system" || text.empty()) return;
    const PlayerSave& s = G::S();
    if (channel == "clan" && !s.clan) return Events::ShowToast(Loc::T("Bạn chưa gia nhập Tông Môn"));
    ChatMessage mine{channel, s.playerId, s.playerName, text, s.avatar, s.realmStep, WorldTime::Now(), true};
    Append(mine, true, true);
    Events::Track("chat");

    if (IsPm(channel)) {
        BotPtr b = BotById(channel.substr(3));
        if (b && _rng.Chance(b->Activity * 0.4f + 0.55f)) Schedule(_rng.Range(2.5f, 9.f), Act::PmReply, b->Id, text);
    } else if (channel == "clan") {
        if (_rng.Chance(0.5f)) Schedule(_rng.Range(2.f, 8.f), Act::ClanReply, {}, text);
    } else if (channel == "world") {
        std::string named;
        float chance = ChatChance(WorldReplyChance(text, named));
        if (_rng.Chance(chance)) Schedule(_rng.Range(3.f, 9.f), Act::WorldReply, named, text);
    }
}

// Whoever is called by name nearly always answers.
float LocalOnlineService::WorldReplyChance(const std::string& text, std::string& botId) const {
    static constexpr float byMood[]{0.28f, 0.45f, 0.28f, 0.28f, 0.5f, 0.5f, 0.5f, 0.6f};
    BotPtr named = Mentioned(OnlineText::Fold(text));
    botId = named ? named->Id : std::string();
    return named ? 0.9f : byMood[int(MoodOf(Heard(text)))];
}

// The longest name that stands in the text.
LocalOnlineService::BotPtr LocalOnlineService::Mentioned(const std::string& folded) const {
    BotPtr best;
    int longest = 3;
    for (const BotPtr& b : _bots) {
        int length = Utf::Length(b->Name);
        if (length <= longest || folded.find(OnlineText::Fold(b->Name)) == std::string::npos) continue;
        best = b;
        longest = length;
    }
    return best;
}

std::string LocalOnlineService::FillReply(const std::string& raw, const BotPtr& b) {
    const PlayerSave& s = G::S();
    PlayerPtr speaker = Snap(b);
    return OnlineText::Displayable(
        OnlineText::Filled(raw, {{"{set}", AnySetName()},
                                 {"{clan}", speaker->ClanName.empty() ? AnyClanName() : speaker->ClanName},
                                 {"{s}", StageLabel(s.stageCleared + 1)},
                                 {"{r}", G::Cult->RealmName(s.realmStep)},
                                 {"{me}", PlayerName()}}));
}

std::string LocalOnlineService::ReplyTo(const BotPtr& b, const std::string& playerText, bool named) {
    std::string line = Pick(PoolOf(Heard(playerText)));
    if (named && _rng.Chance(0.6f))
        line = Pick(ReMention) + " " + line;
    else if (_rng.Chance(0.3f) && line.find("{me}") == std::string::npos)
        line = "{me}: " + line;
    return Teenify(FillReply(line, b), *b);
}

std::string LocalOnlineService::StickerAnswer(const std::string& playerText) {
    std::string id = Stickers::Parse(playerText);
    if (id.empty() || !_rng.Chance(0.6f)) return {};
    return Stickers::Encode(Stickers::Answer(id, _rng.Value()));
}

void LocalOnlineService::BotWorldReply(const std::string& botId, const std::string& playerText) {
    BotPtr speaker = BotById(botId);
    if (!speaker) speaker = RandomBot(nullptr, true);
    if (!speaker) return;
    std::string text = StickerAnswer(playerText);
    if (text.empty() && _rng.Chance(0.15f)) {
        std::string start = _rng.Chance(0.4f) ? "{me}: " : "";
        text = Teenify(FillReply(start + Pick(WorldReplies), speaker), *speaker);
    }
    if (text.empty()) text = ReplyTo(speaker, playerText, !botId.empty());
    Say(speaker, "world", text);
    if (Stickers::Parse(playerText).empty()) MaybePileOn(playerText, *speaker);
}

void LocalOnlineService::MaybePileOn(const std::string& playerText, const Bot& first) {
    Mood mood = MoodOf(Heard(playerText));
    if (mood != Mood::Laugh && mood != Mood::Roast && mood != Mood::Brag) return;
    if (_rng.Chance(ChatChance(0.35f))) Schedule(_rng.Range(3.f, 7.f), Act::WorldPile, first.Id);
}

void LocalOnlineService::BotWorldPile(const std::string& exceptId) {
    BotPtr speaker = RandomBot([&](const Bot& b) { return b.Id != exceptId; }, true);
    if (speaker) Say(speaker, "world", Teenify(Pick(PileOn), *speaker));
}

void LocalOnlineService::BotClanReply(const std::string& playerText) {
    auto bots = MyClanBots();
    if (bots.empty()) return;
    BotPtr speaker = _rng.Pick(bots);
    std::string text = StickerAnswer(playerText);
    if (text.empty())
        text = _rng.Chance(0.55f) ? ReplyTo(speaker, playerText, false)
                                  : Teenify(Fill(Pick(ClanReplies), speaker), *speaker);
    Say(speaker, "clan", text);
}

void LocalOnlineService::BotPmReply(const std::string& botId, const std::string& playerText) {
    BotPtr b = BotById(botId);
    if (!b) return;
    std::string text = StickerAnswer(playerText);
    if (text.empty()) {
        std::string raw = MentorReply(*b);
        if (raw.empty()) raw = Pick(AnswersOn(PmTopics, "^" + Heard(playerText), PmGeneric));
        text = Teenify(Fill(raw, b), *b);
    }
    SayPm(b, text);
}

}  // namespace Veltrane::Online
