#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"

// How a tester played, summed up from the event log on the device, which lies with it in one file.
namespace Veltrane::UI::PlaytestReport {

struct Summary {
    int Sessions = 0, Days = 0, Battles = 0, Wins = 0, Losses = 0, Errors = 0, Feedbacks = 0, StageMax = 0;
    double PlayMinutes = 0, AvgFps = 0;
    std::vector<std::string> TutorialDone;
    std::map<int, int> FailsByStage;
    std::vector<std::string> Ratings;
};

std::optional<std::string> Field(std::string_view line, std::string_view key);
Summary Build(const std::vector<std::string>& lines);
std::string Export();  // answers the file; throws a Failure

}  // namespace Veltrane::UI::PlaytestReport
