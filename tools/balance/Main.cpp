/*
 * Loads the game data, publishes it through G::Data and runs the balance command named by the
 * first argument. The commands lives, life and tune return before main sets up a ProgressSystem;
 * stages, worth and sides run with it in place.
 */
#include <cstdio>
#include <cstring>

#include "Lives.h"
#include "Stages.h"
#include "Tuning.h"
#include "Worth.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/io/Resources.h"
#include "meta/ProgressSystem.h"

using namespace Veltrane;

int main(int argc, char** argv) {
    if (argc < 2) {
        std::puts(
            "usage: balance lives [DAYS] | life PLAYER [DAYS SEED] | tune TABLE | stages [FIRST LAST] | sides | worth");
        return 2;
    }
    Resources::Open(VELTRANE_CONTENT);
    Loc::UseForTests("vi");
    auto data = GameData::Load();
    // G::Data only borrows the pointer: data owns the object and has to outlive every command.
    G::Data = data.get();
    if (!std::strcmp(argv[1], "lives")) {
        Balance::CompareLives(argc > 2 ? std::atoi(argv[2]) : 90);
        return 0;
    }
    if (!std::strcmp(argv[1], "life") && argc > 2) {
        Balance::PrintLife(argv[2], argc > 3 ? std::atoi(argv[3]) : 90, argc > 4 ? unsigned(std::atoi(argv[4])) : 1);
        return 0;
    }
    if (!std::strcmp(argv[1], "tune") && argc > 2) {
        Balance::TuneStages(argv[2]);
        return 0;
    }

    ProgressSystem progress;
    G::Progress = &progress;
    // A range needs both ends: "stages 5 10" measures six stages, while "stages 5" measures them
    // all.
    int first = argc > 3 ? std::atoi(argv[2]) : 1,
        last = argc > 3 ? std::atoi(argv[3]) : int(data->World.stages.size());
    if (!std::strcmp(argv[1], "stages")) Balance::MeasureStages(first, last);
    if (!std::strcmp(argv[1], "worth")) Balance::MeasureWorth();
    if (!std::strcmp(argv[1], "sides")) Balance::MeasureSides();
}
