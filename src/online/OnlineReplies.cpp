// What the people of the world answer when the player writes. Moods and topics are told by words, in lower case and
// without accents.
#include <algorithm>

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

// One row of a table: the keys that a text must contain and the lines that answer it. It owns
// nothing, so the keys and lines have to outlive the tables.
struct Mood {
    // A key may end in a space to keep longer words out: "man " is found in "man 5" but not in
    // "mang".
    std::string_view Parts;  // any of them anywhere in the text
    std::string_view Words;  // any of them as a word of its own
    std::span<const std::string_view> Answers;
    // The private table leaves it at 0, because there the bot's Activity decides.
    float Chance = 0;  // that somebody in the world's channel answers
    // After the first answer in the world's channel somebody else may join in.
    bool PilesOn = false;
};

// The first that fits; the last fits all.
static constexpr Mood Moods[]{
    {"cam on|thank|tks|da ta|cam ta", "", ReThanks, 0.28f},
    {"cui bap|ngao|yeu xiu", "ga|non|phe", ReRoasted, 0.5f, true},
    {"chao|hello|alo|xin chao|hey", "hi", ReGreet, 0.45f},
    {"=))|haha|hihi|kkk|:v|lol", "", ReLaugh, 0.28f, true},
    {"dot pha|vua len|da len|len duoc|thang roi|win|top 1|3 sao|ra s |duoc s |hoan my|manh qua|vo dich", "", ReBrag,
     0.5f, true},
    {"tay den|chan qua|cay qua|buon qua|kho qua|chet roi|den qua", "thua|xui|met|lag|toang|kho", ReSad, 0.5f},
    {"", "", ReChat, 0.28f}};

// Any of these sends the text to the Questions table and not to Moods.
static constexpr std::string_view QuestionParts =
    "?|sao |the nao|lam sao|cach |nen |co ai|ai biet|chi voi|chi giup|help|giup";
static constexpr Mood Questions[]{{"kiem quyet|build|bo nao|set |skill|ky nang|kiem y", "", ReBuild, 0.6f},
                                  {"boss|yeu vuong|qua man|man ", "", ReBoss, 0.6f},
                                  {"linh thach|kiem tien|het tien|vang|gold|ngan luong", "", ReGold, 0.6f},
                                  {"dau gia|van bao|ky gui|thu mua", "", ReAuction, 0.6f},
                                  {"tu vi|dot pha|canh gioi|do kiep|len cap", "", ReRealm, 0.6f},
                                  {"tong mon|clan|bang ", "", ReClan, 0.6f},
                                  {"", "", ReAdvice, 0.6f}};

// In private. "^" stands for the start of the text.
static constexpr Mood PmMoods[]{{"tro chien", "", PmAssist},
                                {"chao|hello|alo|xin chao|^hi", "", PmGreet},
                                {"tang|gift|cam on|cam ta|da ta|thank", "", PmThanks},
                                {"luan ban|pk|solo|dau thu|ti thi", "", PmSpar},
                                {"tong mon|clan|bang hoi", "", PmClan},
                                {"?|sao |the nao|lam sao|cach ", "", PmAdvice},
                                {"", "", PmGeneric}};

// Whether any key of a list such as "a|b" passes the test.
template <class Test>
static bool AnyKey(std::string_view keys, Test test) {
    // "ga|non" is tested as "ga" and then "non". The min covers the last key, which has no bar
    // behind it. An empty list fails without a test.
    while (!keys.empty()) {
        std::string_view key = keys.substr(0, keys.find('|'));
        if (test(key)) return true;
        keys.remove_prefix(std::min(keys.size(), key.size() + 1));
    }
    return false;
}

// Finds a key inside longer words too; keys that are too short for this belong in Words.
static bool Has(std::string_view folded, std::string_view keys) {
    return AnyKey(keys, [folded](std::string_view key) { return folded.find(key) != std::string_view::npos; });
}

// "ga" is found in "ga qua" but not in "gap". The signs = : ) ? count as letters, so "hi:)" is a
// single word and differs from "hi".
static bool HasWord(std::string_view folded, std::string_view keys) {
    constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyz0123456789=:)?";
    for (size_t from = 0; (from = folded.find_first_of(letters, from)) != std::string_view::npos;) {
        // When the word runs to the end of the text, the search returns npos and the size takes
        // its place.
        size_t to = std::min(folded.find_first_not_of(letters, from), folded.size());
        std::string_view word = folded.substr(from, to - from);
        if (AnyKey(keys, [word](std::string_view key) { return key == word; })) return true;
        from = to;
    }
    return false;
}

// Rows are tried in order, so "cam on, haha" counts as thanks and not as laughter. The last row
// has no keys and is reached as the fallback, so a table must have at least one row and end with
// the general one.
static const Mood& FirstThatFits(std::span<const Mood> moods, std::string_view folded) {
    auto found = std::ranges::find_if(
        moods, [folded](const Mood& mood) { return Has(folded, mood.Parts) || HasWord(folded, mood.Words); });
    return found == moods.end() ? moods.back() : *found;
}

// The same words can mean different things: "dot pha roi" is a boast, while "dot pha sao?" is a
// question about realms.
static const Mood& MoodOf(std::string_view folded) {
    return FirstThatFits(Has(folded, QuestionParts) ? std::span<const Mood>(Questions) : Moods, folded);
}

void LocalOnlineService::SendChat(const std::string& channel, std::string_view typed) {
    // Cleaned before the test for emptiness, so a text of which nothing remains is not sent.
    std::string text = OnlineText::Displayable(OnlineText::Clean(typed, OnlineText::MaxChat));
    if (channel.empty() || channel == "system" || text.empty()) return;
    const PlayerSave& s = G::S();
    if (channel == "clan" && !s.clan) return Events::ShowToast(Loc::T("Bạn chưa gia nhập Tông Môn"));
    ChatMessage mine{channel, s.playerId, s.playerName, text, s.avatar, s.realmStep, WorldTime::Now(), true};
    // The player's line is stored before an answer is scheduled, and answers wait for seconds, so
    // they follow it.
    Append(mine, true, true);
    Events::Track("chat");

    if (IsPm(channel)) {
        // The first three characters mark a private channel and the rest is the id. If no bot has
        // it, nobody answers.
        BotPtr b = BotById(channel.substr(3));
        if (b && _rng.Chance(b->Activity * 0.4f + 0.55f)) Schedule(_rng.Range(2.5f, 9.f), Act::PmReply, b->Id, text);
    } else if (channel == "clan") {
        // No speaker is named; BotClanReply picks one when the answer falls due, from those who
        // are members then.
        if (_rng.Chance(0.5f)) Schedule(_rng.Range(2.f, 8.f), Act::ClanReply, {}, text);
    } else if (channel == "world") {
        std::string folded = OnlineText::Fold(text);
        BotPtr named = Mentioned(folded);
        // Calling somebody by name raises the base chance to 0.9, whatever the mood. The id
        // travels with the task, and without a name it stays empty.
        if (_rng.Chance(ChatChance(named ? 0.9f : MoodOf(folded).Chance)))
            Schedule(_rng.Range(3.f, 9.f), Act::WorldReply, named ? named->Id : std::string(), text);
    }
}

// The longest name that stands in the text.
LocalOnlineService::BotPtr LocalOnlineService::Mentioned(const std::string& folded) const {
    BotPtr best;
    // Names of three characters or fewer are passed over, since they could turn up inside ordinary
    // words.
    int longest = 3;
    for (const BotPtr& b : _bots) {
        int length = Utf::Length(b->Name);
        // The length is compared first, which spares folding most names once a long one has been
        // found. If both "Lý Vân" and "Lý Vân Khê" are in the text, the longer one wins.
        if (length <= longest || folded.find(OnlineText::Fold(b->Name)) == std::string::npos) continue;
        best = b;
        longest = length;
    }
    return best;
}

// Puts names and numbers into a line. {s} is the stage after the last one cleared, so 12 cleared
// gives 13, and a speaker without a sect mentions some other sect. Displayable comes last so that
// it covers the inserted names as well.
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
    std::string line = Line(MoodOf(OnlineText::Fold(playerText)).Answers);
    // Somebody called by name opens with a mention in 60% of cases. The rest go on to the second
    // test, which puts the player's name in front unless the line has it already.
    if (named && _rng.Chance(0.6f))
        line = Line(ReMention) + " " + line;
    else if (_rng.Chance(0.3f) && line.find("{me}") == std::string::npos)
        line = "{me}: " + line;
    // Placeholders are filled first, so that Teenify works on the finished sentence.
    return Teenify(FillReply(line, b), *b);
}

// An empty result tells the caller to answer in words. That happens without a sticker, and in 40%
// of cases with one.
std::string LocalOnlineService::StickerAnswer(const std::string& playerText) {
    std::string id = Stickers::Parse(playerText);
    if (id.empty() || !_rng.Chance(0.6f)) return {};
    return Stickers::Encode(Stickers::Answer(id, _rng.Value()));
}

void LocalOnlineService::BotWorldReply(const std::string& botId, const std::string& playerText) {
    BotPtr speaker = BotById(botId);
    // An empty id means that nobody was named, and an id that is no longer found is treated the
    // same way.
    if (!speaker) speaker = RandomBot(nullptr, true);
    if (!speaker) return;
    std::string text = StickerAnswer(playerText);
    // Tries in turn a sticker, a general line in 15% of cases, and then a line that fits the mood.
    if (text.empty() && _rng.Chance(0.15f)) {
        std::string start = _rng.Chance(0.4f) ? "{me}: " : "";
        text = Teenify(FillReply(start + Line(WorldReplies), speaker), *speaker);
    }
    if (text.empty()) text = ReplyTo(speaker, playerText, !botId.empty());
    Say(speaker, "world", text);

    bool pileOn = Stickers::Parse(playerText).empty() && MoodOf(OnlineText::Fold(playerText)).PilesOn;
    // Passes on who has just spoken, so that another person joins in. BotWorldPile schedules
    // nothing itself, so the chain ends there.
    if (pileOn && _rng.Chance(ChatChance(0.35f))) Schedule(_rng.Range(3.f, 7.f), Act::WorldPile, speaker->Id);
}

void LocalOnlineService::BotWorldPile(const std::string& exceptId) {
    BotPtr speaker = RandomBot([&](const Bot& b) { return b.Id != exceptId; }, true);
    if (speaker) Say(speaker, "world", Teenify(Line(PileOn), *speaker));
}

void LocalOnlineService::BotClanReply(const std::string& playerText) {
    auto bots = MyClanBots();
    // The player may have left the sect while the answer was waiting.
    if (bots.empty()) return;
    BotPtr speaker = _rng.Pick(bots);
    std::string text = StickerAnswer(playerText);
    if (text.empty())
        text = _rng.Chance(0.55f) ? ReplyTo(speaker, playerText, false)
                                  : Teenify(Fill(Line(ClanReplies), speaker), *speaker);
    Say(speaker, "clan", text);
}

// A sticker comes first, then a mentor's own words, then the table of private moods.
void LocalOnlineService::BotPmReply(const std::string& botId, const std::string& playerText) {
    BotPtr b = BotById(botId);
    if (!b) return;
    std::string text = StickerAnswer(playerText);
    if (text.empty()) {
        std::string raw = MentorReply(*b);
        // The "^" in front lets the key "^hi" fit "hi ban" but not "chi oi", where the text begins
        // with "^c".
        if (raw.empty()) raw = Line(FirstThatFits(PmMoods, "^" + OnlineText::Fold(playerText)).Answers);
        text = Teenify(Fill(raw, b), *b);
    }
    SayPm(b, text);
}

}  // namespace Veltrane::Online
