#include <cstdio>
#include <cstring>

#include "Life.h"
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
            "usage: balance stages [FIRST LAST] | sides | worth | life [DAYS SEED] | pace [DAYS SEED] | tune TABLE");
        return 2;
    }
    Resources::Open(VELTRANE_CONTENT);
    Loc::UseForTests("vi");
    auto data = GameData::Load();
    G::Data = data.get();
    bool paced = !std::strcmp(argv[1], "pace");
    if (paced || !std::strcmp(argv[1], "life")) {
        Balance::PrintLife(argc > 2 ? std::atoi(argv[2]) : 60, argc > 3 ? unsigned(std::atoi(argv[3])) : 1,
                           paced ? Balance::Life::WantedPace : Balance::Life::Pace());
        return 0;
    }
    if (!std::strcmp(argv[1], "tune") && argc > 2) {
        Balance::TuneStages(argv[2]);
        return 0;
    }

    ProgressSystem progress;
    G::Progress = &progress;
    int first = argc > 3 ? std::atoi(argv[2]) : 1,
        last = argc > 3 ? std::atoi(argv[3]) : int(data->World.stages.size());
    if (!std::strcmp(argv[1], "stages")) Balance::MeasureStages(first, last);
    if (!std::strcmp(argv[1], "worth")) Balance::MeasureWorth();
    if (!std::strcmp(argv[1], "sides")) Balance::MeasureSides();
}
