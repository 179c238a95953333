/*
 * Lives simulated players' days through Life and prints the outcome as tab-separated tables.
 * LookAt condenses a life's days and bouts into one Looks, so Live must have run on it first.
 * CompareLives gives each pair of habit and seed its own process, where PrintLine writes one row;
 * PrintLife stays in the calling process and prints a row for each day.
 */
#include "Lives.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <tuple>

#include "core/Fmt.h"
#include "core/G.h"
#include "data/GameData.h"

namespace Veltrane::Balance {
namespace {

constexpr unsigned Worlds = 3;
constexpr size_t Month = 30;

// Near defeat, or saved by a revive.
bool IsNarrow(const Life::Bout& bout) {
    return bout.Revived || bout.Result.HeroHpFrac < 0.25f || bout.Result.GateHpFrac < 0.25f;
}

// In the arena until that day: the odds that were shown, and what they should have been.
std::pair<double, double> Duels(const Life& life, int until) {
    double duels = 0, odds = 0, won = 0;
    for (const Life::Bout& bout : life.Bouts())
        if (bout.Kind == "arena" && bout.Day <= until) ++duels, odds += double(bout.Odds), won += double(bout.Chance);
    // Both are means of chances, not of outcomes: shown odds of 0.5 and 0.7 give 0.6. Without a
    // duel the divisor is 1 and both come out as 0.
    return {odds / std::max(1.0, duels), won / std::max(1.0, duels)};
}

// The days on which each breakthrough was made.
std::string Breakthroughs(const std::vector<Life::Day>& days) {
    std::string text;
    int layers = G::Data->Meta.realmLevels;
    // The division drops the layers within a realm: with 10 of them, going from step 9 to 10 turns
    // 0 into 1 and counts. The first day has none before it to compare with.
    for (size_t i = 1; i < days.size(); ++i)
        if (days[i].RealmStep / layers > days[i - 1].RealmStep / layers)
            text += (text.empty() ? "" : " ") + std::to_string(i + 1);
    return text;
}

void PrintLine(const Habit& habit, unsigned seed, int days) {
    Life life(habit, seed);
    const auto& lived = life.Live(days);
    Looks looks = LookAt(life);
    // A day past the end falls back to the last one lived: with 40 days, stage(90) reads entry 39.
    // This needs at least one day.
    auto stage = [&](int day) { return lived[size_t(std::min(day, days) - 1)].Stage; };
    double defence = 0, lost = 0, seconds = 0;
    std::string refused;
    for (const Life::Bout& bout : life.Bouts()) {
        if (bout.Kind != "stage" || G::Data->Stage(bout.Stage).mode != "defense") continue;
        // Fights are later divided by wins: 12 fights with 4 lost print 1.5, and the seconds are
        // averaged over those 4 alone.
        ++defence;
        if (!bout.Result.Won) ++lost, seconds += double(bout.Result.Time);
    }
    for (const auto& [what, times] : life.Refused())
        refused += "  refused " + std::to_string(times) + " x " + what + "\n";
    std::printf("%s %u\t%d %d %d\t%d\t%s\t%.1f, %.0f\t%.0f\t%.0f, %.0f\t%.0f, %.0f\t%d\t%d\t%d\n%s", habit.Name.c_str(),
                seed, stage(7), stage(30), stage(90), looks.Wall, Breakthroughs(lived).c_str(),
                defence / std::max(1.0, defence - lost), seconds / std::max(1.0, lost), 100 * looks.Narrow,
                100 * looks.FirstOdds, 100 * looks.FirstWon, 100 * looks.Odds, 100 * looks.Won, looks.Beasts,
                lived.back().TowerRank, lived.back().Top, refused.c_str());
}

}  // namespace

Looks LookAt(const Life& life) {
    Looks looks;
    const auto& days = life.Days();
    for (size_t i = 0, wall = 0; i < days.size(); ++i) {
        // Days since the stage last changed: stages 12, 12, 12, 13 give 0, 1, 2, 0, so a wall of
        // 2.
        wall = i > 0 && days[i].Stage == days[i - 1].Stage ? wall + 1 : 0;
        if (i < Month) looks.Wall = std::max(looks.Wall, int(wall));
        looks.Beasts += days[i].BeastFell;
        // Of 90 days, indexes 83 to 89 pass. Adding 7 rather than subtracting it keeps the
        // unsigned size of a shorter life from wrapping, so all its days count.
        if (i + 7 < days.size()) continue;
        for (const auto& [name, deed] : days[i].Deeds) {
            looks.Deeds[name].Seconds += deed.Seconds;
            looks.Deeds[name].Gems += deed.Gems;
        }
    }
    double stages = 0;
    for (const Life::Bout& bout : life.Bouts())
        if (bout.Kind == "stage" && bout.Result.Won) ++stages, looks.Narrow += IsNarrow(bout);
    looks.Narrow /= std::max(1.0, stages);
    std::tie(looks.Odds, looks.Won) = Duels(life, int(days.size()));
    std::tie(looks.FirstOdds, looks.FirstWon) = Duels(life, 1);
    return looks;
}

// The game holds one player at a time, so each life is a process of its own.
void CompareLives(int days) {
    std::puts(
        "player\tstage on day 7, 30, 90\tlongest wall\tbreakthroughs on days\tdefence: fights a stage, seconds until "
        "lost\tnarrow wins %\tarena on the first day: shown, won %\tarena: shown, won %\tbeast down\ttower rank\ttop "
        "pieces");
    // Empties the buffer before forking, or the children would inherit the heading and print it
    // again.
    std::fflush(stdout);
    for (const Habit& habit : Life::Habits())
        for (unsigned seed = 1; seed <= Worlds; ++seed) {
            // The parent moves on to the next seed at once, so lives run side by side and rows
            // appear in the order they finish.
            if (fork()) continue;
            PrintLine(habit, seed, days);
            // _exit does not flush stdio, so the row must go out first. Leaving here also keeps
            // the child from continuing the loops and forking lives of its own.
            std::fflush(stdout);
            _exit(0);
        }
    while (wait(nullptr) > 0) {
    }
}

void PrintLife(const std::string& player, int days, unsigned seed) {
    auto habit = std::ranges::find(Life::Habits(), player, &Habit::Name);
    if (habit == Life::Habits().end()) return void(std::puts("casual, regular, devoted or hasty?"));
    Life life(*habit, seed);
    std::puts("day\tstage\trealm step\ttower\trank\tgear\trarity\ttop\tpower\tbeast\tpurse");
    int number = 0;
    for (const Life::Day& day : life.Live(days)) {
        std::printf("%d\t%d\t%d\t%d\t%d\t%.0f\t%.1f\t%d\t%lld\t%.2f%s\t", ++number, day.Stage, day.RealmStep, day.Tower,
                    day.TowerRank, day.GearLevel, day.Rarity, day.Top, (long long)day.Power, day.BeastDealt,
                    day.BeastFell ? " down" : "");
        for (const auto& [id, amount] : day.Purse)
            if (amount > 0) std::printf("%s %s ", id.c_str(), Fmt::Num(double(amount)).c_str());
        std::puts("");
    }
    std::puts("\nin the last week\tminutes\tgems a minute");
    for (const auto& [name, deed] : LookAt(life).Deeds)
        std::printf("%s\t%.0f\t%.0f\n", name.c_str(), deed.Seconds / 60, deed.Gems * 60 / std::max(1.0, deed.Seconds));
    for (const auto& [what, times] : life.Refused()) std::printf("refused %d x %s\n", times, what.c_str());
}

}  // namespace Veltrane::Balance
