/*
 * Declares a world of generated players and sects, together with what the game may ask of it.
 * People are shared Bot objects: the lists, the lookup by id and the sects point to them and hold
 * no copies. Their standing at a given moment is read through snapshots, so Refresh has to run
 * first, and the counter _snapVer marks arena snapshots built under an older value as outdated.
 * Ids, gender and handles come from hashes of _seed and a person's index, which is why the same
 * seed gives the same people again.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "core/Rng.h"
#include "engine/base/Signal.h"
#include "meta/SubtractiveRng.h"
#include "online/OnlineRecords.h"
#include "save/PlayerSave.h"

namespace Veltrane::Online {

// The other people of the world: bots that are the same at every start, because everything about them follows from
// the player's id, while their strength follows the player's own.
class LocalOnlineService {
public:
    // One generated player. Ordinary bots count from 0, senior mentors from 1000, junior ones from 2000.
    struct Bot {
        // Goes into the hashes behind the id, the gender, the handle and the daily arena strength.
        // Giving a person another index therefore makes somebody else of them.
        int Index = 0;
        std::string Id;
        std::string Name;
        std::string MainSet;
        int Avatar = 0;
        float U = 0;      // strength among the others, 0 to 1
        float Ratio = 0;  // strength by the world's anchor
        // Raises the chance of an answer to a private message: 0.55 at 0, up to 0.95 at 1.
        float Activity = 0;
        float Chatty = 0;
        // Has to be set before Handle runs, which chooses both the word lists and the kind of
        // classic name by it.
        bool Female = false;
        float AtkBias = 1, HpBias = 1, ShieldBias = 1;
        float CritAdd = 0, CritDmgAdd = 0, AspdAdd = 0, DrAdd = 0, LsAdd = 0;
        int Clan = -1;
        int Role = 0;
        int JoinOrder = -1;  // its turn to join a sect that the player founds
        int BaseContrib = 0;
        int Kind = 0;  // 0 ordinary, 1 senior mentor, 2 junior mentor
        int BaseStep = 0;
        int Style = 0, Motto = 0, Graduates = 0, Pupils = 0;
        float Pace = 1.4f;
        PlayerPtr Snap;
        // Starts at -1 while _snapVer starts at 0, so a new bot does not pass for one that already
        // has a current snapshot.
        int SnapVer = -1;
    };
    using BotPtr = std::shared_ptr<Bot>;

    // Copying a sect copies the pointers in Members but not the people, so a change to a member
    // shows in both copies.
    struct BotClan {
        int Index = 0;
        int Emblem = 0;
        int BaseExp = 0;
        int ExpPerDay = 0;
        int Target = 0;
        std::string Id;
        std::string Name;
        std::string Notice;
        float Prestige = 0;
        float MinFrac = 0;
        float Activity = 0;
        std::vector<BotPtr> Members;  // strongest first
    };

    // While this is false, SettleSeason and UpdateArenaDefense return before they touch the save.
    // Being static, it holds for the whole program and not for one service object.
    static inline bool Authority = true;  // no game server: this device owns the social state
    static inline bool Cosmetic = true;
    // Empty until somebody assigns it. Calling an empty std::function throws, so test it first.
    static inline std::function<void()> AskServer;

    // The message arrives by reference; a listener that wants to keep it has to copy it.
    Signal<const ChatMessage&> OnChat;
    Signal<> OnSocialChanged;

    std::string BackendName() const;
    bool IsOnline() const { return false; }
    void Init();
    void Tick(float dt);
    void Clock() {}

    // Who exists (WorldRoster.cpp, WorldNames.cpp)
    const std::vector<BotPtr>& Bots() const { return _bots; }
    // This and the other roster getters return the live list. Don't hold iterators over a call
    // that may change the roster.
    const std::vector<BotPtr>& Seniors() const { return _seniors; }
    const std::vector<BotPtr>& Juniors() const { return _juniors; }
    // Sects are stored by value, so a pointer or reference to one is lost as soon as the vector
    // reallocates.
    const std::vector<BotClan>& Clans() const { return _clans; }

    // How they stand now (WorldSnapshots.cpp)
    PlayerPtr Me() const;
    PlayerPtr GetPlayer(std::string_view playerId);
    PlayerPtr Snap(const BotPtr& b);
    // Being const and taking a const Bot, it cannot store its result in the person. ArenaSnap
    // relies on that: it asks for a strength that suits an arena band and leaves the person's
    // ordinary snapshot as it was.
    PlayerPtr BuildSnap(const Bot& b, double targetPower) const;
    static PlayerPtr FromState(const FriendState& f);
    bool BotOnline(const Bot& b) const;
    bool OnlineAt(const Bot& b, int64_t hourIdx) const;
    int64_t LastOnlineOf(const Bot& b, int64_t now) const;
    int ArenaPointsOf(const Bot& b, int64_t now) const;
    void Refresh(bool force);  // before snapshots are read

    static double TypicalPower();
    static double PowerOf(float atk, float hp, float shield, float crit, float critDmg, float aspd, float dr, float ls,
                          float dmg);
    static std::string MainSetOfPlayer();
    static int TowerFloors();

    // Sects as the roster knows them (WorldSnapshots.cpp)
    const BotClan* BotClanById(std::string_view id) const;
    // The length is tested first, so an empty id is never indexed. "U" alone fails, "U5" passes.
    static bool IsCreated(std::string_view id) { return id.size() > 1 && id[0] == 'U'; }
    static int64_t CreatedAt(std::string_view id);
    static int SeatOf(int i, int count);
    static int64_t JoinDelay(int k);
    int CreatedJoinCount(int64_t now) const;
    std::vector<BotPtr> MyClanBots() const;

    // Neutral answers of what does not happen in this world yet.
    std::vector<ChatMessage> Chat(std::string_view) const { return {}; }
    void SendChat(std::string_view, std::string_view) {}
    std::vector<std::string> PrivateChannels() const { return {}; }
    std::vector<PlayerPtr> Friends() { return {}; }
    std::vector<PlayerPtr> FriendRequests() { return {}; }
    std::vector<PlayerPtr> Recommended() { return {}; }
    // A null pointer means that there is no such player, so callers have to test it before use.
    PlayerPtr FindPlayer(std::string_view) { return nullptr; }
    bool SendFriendRequest(std::string_view) { return false; }
    void AcceptFriend(std::string_view, bool) {}
    void RemoveFriend(std::string_view) {}
    bool SendGift(std::string_view) { return false; }
    int ClaimGifts() { return 0; }
    bool HasGiftFrom(std::string_view) const { return false; }
    bool GiftSentTo(std::string_view) const { return false; }
    bool IsFriend(std::string_view) const { return false; }
    bool FriendRequestSent(std::string_view) const { return false; }
    // An empty optional means that the player has no sect, which differs from a sect whose fields
    // are empty.
    std::optional<ClanInfo> MyClan() { return {}; }
    std::vector<ClanInfo> SearchClans(std::string_view) { return {}; }
    bool CreateClan(std::string_view, int, std::string_view) { return false; }
    bool JoinClan(std::string_view) { return false; }
    void LeaveClan() {}
    bool SetClanNotice(std::string_view) { return false; }
    std::vector<ClanMember> ClanMembers() { return {}; }
    std::vector<PlayerPtr> ClanMembersOf(std::string_view) { return {}; }
    bool ClanSignIn() { return false; }
    bool ClanDonate(std::string_view) { return false; }
    int ClanTechLevel(std::string_view) const { return 0; }
    bool ClanUpgradeTech(std::string_view) { return false; }
    bool ClanBuy(std::string_view) { return false; }
    void ClanAddExp(int) {}
    double ClanBossHp() { return 0; }
    double ClanBossMaxHp() { return 1; }
    int ClanBossAttemptsLeft() const { return 0; }
    void BeginClanBoss() {}
    void ReportClanBossDamage(double) {}
    std::vector<LeaderEntry> ClanBossRanking() { return {}; }
    std::vector<PlayerPtr> ArenaOpponents(bool) { return {}; }
    PlayerPtr ArenaFighter(std::string_view, bool) { return nullptr; }
    void UpdateArenaDefense() {}
    int ReportArenaResult(const PlayerPtr&, bool) { return 0; }
    std::vector<LeaderEntry> Leaderboard(Board) { return {}; }
    PlayerPtr VeinOwner(std::string_view, int) { return nullptr; }
    PlayerPtr VeinRaider(std::string_view, int, int64_t) { return nullptr; }
    PlayerPtr HourVisitor(uint32_t) { return nullptr; }
    std::vector<MentorCard> MasterCandidates(bool) { return {}; }
    std::optional<MentorCard> MentorCardOf(std::string_view) { return {}; }
    bool OfferTea(std::string_view) { return false; }
    std::vector<PlayerPtr> FellowDisciples() { return {}; }
    void MentorNews(Online::MentorNews, std::string_view) {}
    std::vector<PlayerPtr> AuctionCrowd(int64_t, int) { return {}; }

private:
    // Texts that are taken, whatever their case.
    class TakenTexts {
    public:
        // Claims the text and reports whether it was free, in one step, so no separate test is
        // needed before it.
        bool Take(std::string_view text);  // false when it was taken before
        // Frees a text for others. Releasing one that was not taken does nothing.
        void Release(std::string_view text);

    private:
        // Holds the lower-case forms, so "Kiem" and "kiem" are one entry.
        std::unordered_set<std::string> _texts;
    };

    void Generate();
    // The generator comes by reference, here and in the methods below, so each draw moves the
    // sequence for whoever draws next. One more or one fewer draw changes everything generated
    // after it.
    BotPtr NewBot(int index, Rng& rng);
    void GenerateClans(Rng& rng, const std::vector<std::string>& names);
    BotClan NewClan(int k, float prestige, int rank, int count, const std::string& name, Rng& rng) const;
    void FillClans(Rng& rng);
    void SeatMembers(BotClan& clan);
    void GenerateMentors();
    static void ApplyArchetype(Bot& b, Rng& rng);
    static std::string AnySkillSet(Rng& rng);

    std::string MakeName(Rng& rng);
    // Needs no generator: the id follows from the seed and the index, so making one does not shift
    // the sequence that names are drawn from.
    std::string MakeId(int i);
    bool FemaleBot(int index) const;
    std::string FemaleClassic(const Bot& b);
    // Takes the classic name by value because it may replace it. It also writes to _names and
    // _teen, so the order in which people pass through it decides who gets a contested name.
    std::string Handle(const Bot& b, std::string classic);

    float Jit(const Bot& b, uint32_t salt) const;
    PlayerPtr MentorSnap(const Bot& b) const;
    int MentorRealm(const Bot& b) const;
    std::string ClanNameOf(const Bot& b) const;
    std::string LookOf(const Bot& b, double eff) const;
    void GivePet(const Bot& b, double eff, PlayerSnapshot& s) const;

    std::string _playerId;  // the world was built for this player
    bool _ready = false;
    // Mixed with a different constant for each purpose, such as gender or handle, so that one
    // trait does not follow from another.
    uint32_t _seed = 0;
    int64_t _epoch = 0;
    std::vector<BotPtr> _bots, _clanless, _seniors, _juniors;
    std::vector<BotClan> _clans;
    // Ids made by MakeId are in this form already: "P" followed by digits and the letters A to F.
    std::unordered_map<std::string, BotPtr> _botById;  // by the id in capitals
    // Filled by Handle while names are being given.
    std::unordered_set<std::string> _teen;             // ids of those who write youth slang
    // Two separate sets, so a name cannot block an id that happens to read the same.
    TakenTexts _names, _ids;

    // Raising it makes ArenaSnap rebuild its fighters at their next use. SettleSeason does so when
    // a season ends.
    int _snapVer = 0;
    // ArenaSnap multiplies _power by a factor of the band to get an opponent's strength. At the
    // starting value of 1 its lower limit of 60 decides instead.
    double _anchor = -1, _typical = 1, _power = 1;
    int64_t _hourStamp = -1;
    int _stageStamp = -1, _realmStamp = -1, _towerStamp = -1;
};

using IOnlineService = LocalOnlineService;

}  // namespace Veltrane::Online
