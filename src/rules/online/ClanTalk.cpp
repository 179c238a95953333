// What the members of a sect say among themselves.
#include <algorithm>
#include <cmath>
#include <unordered_set>

#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "online/ChatterLines.h"
#include "online/ClanRules.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineText.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

static bool HasMark(const std::string& line, std::string_view mark) {
    return line.find(mark) != std::string::npos;
}

// Talk from before the player came (`history`) never addresses the player.
std::string LocalOnlineService::ClanLine(const BotPtr& b, bool history) {
    std::span<const std::string_view> pool = ClanLines;
    if (Teen(*b) && _rng.Chance(0.5f)) pool = TeenClan;
    std::string line = Pick(pool);
    while (history && HasMark(line, "{me}")) line = Pick(pool);
    if (HasMark(line, "{hp}")) {
        double hp = ClanBossHp();
        int percent = ToInt(std::ceil(float(hp * 100 / std::max(1.0, ClanBossMaxHp()))));
        line = hp > 0 ? OnlineText::Filled(line, {{"{hp}", std::to_string(percent)}})
                      : Loc::T("Thần Thú hôm nay hạ rồi, mai tiếp tục nhé anh em!");
    }
    line = OnlineText::Filled(line, {{"{dmg}", Fmt::Num(double(std::max<int64_t>(1000, Snap(b)->Power * 18)))}});
    return WithEmoji(Teenify(Fill(line, b), *b));
}

// Lines that begin alike count as the same.
static std::string Head(std::string_view text) {
    return Utf::Cut(text, 18);
}

// A deed of the member, or words that have not been said yet.
ChatMessage LocalOnlineService::PastClanMessage(const BotPtr& b, const std::unordered_set<std::string>& heads) {
    const auto& donations = ClanRules::Def().donate;
    float luck = _rng.Value();
    if (luck < 0.28f) return SysMsg("clan", Loc::F("{0} đã điểm danh tông môn.", b->Name));
    if (luck < 0.42f && !donations.empty()) {
        const ClanDonateDef& d = _rng.Pick(donations);
        return SysMsg("clan", Loc::F("{0} cống hiến {1} {2}.", b->Name, Fmt::Num(double(d.cost)),
                                     G::Data->CurrencyName(d.currency)));
    }
    std::string line = ClanLine(b, true);
    for (int tries = 0; tries < 6 && heads.contains(Head(line)); tries++) line = ClanLine(b, true);
    return BotMsg(b, "clan", line);
}

void LocalOnlineService::SeedClanHistory() {
    auto bots = MyClanBots();
    if (bots.empty()) return;
    int64_t now = WorldTime::Now(), time = now - _rng.Range(45, 95) * 60;
    std::unordered_set<std::string> heads;
    BotPtr last;
    for (int left = std::min(8, int(bots.size()) / 3 + 3); left > 0; left--) {
        BotPtr b = _rng.Pick(bots);
        for (int tries = 0; tries < 4 && b == last && bots.size() > 1; tries++) b = _rng.Pick(bots);
        last = b;
        ChatMessage m = PastClanMessage(b, heads);
        bool repeated = !heads.insert(Head(m.Text)).second;
        if (repeated && m.FromId == SystemId) {
            time += 60;
            continue;
        }
        m.Time = time;
        Append(m, false, false);
        time = std::min(now - 60, time + _rng.Range(3, 14) * 60);
    }
}

}  // namespace Veltrane::Online
