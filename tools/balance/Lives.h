#pragma once

#include <string>

#include "Life.h"

namespace Veltrane::Balance {

// What a life was like, in figures that should stay as they are.
struct Looks {
    int Wall = 0;                             // most days in a row without a new stage, in the first month
    double Narrow = 0;                        // share of the won stages: near defeat, or revived
    double Odds = 0, Won = 0;                 // of duels in the arena: as shown, as it is over many tries
    double FirstOdds = 0, FirstWon = 0;       // the same on the first day
    int Beasts = 0;                           // days on which the sect's beast fell
    std::map<std::string, Life::Deed> Deeds;  // of the last week
};
Looks LookAt(const Life& life);

// Each kind of player in three worlds, a line each.
void CompareLives(int days);

// A life day by day.
void PrintLife(const std::string& player, int days, unsigned seed);

}  // namespace Veltrane::Balance
