#include "Rules.h"

#include <stdexcept>

namespace Veltrane::Compose {

std::vector<Report> Inspect(const Work& work, const std::vector<Stereo>& sounds) {
    std::vector<Report> out;
    for (const Stereo& sound : sounds) out.push_back(Measure(sound));
    if (sounds.size() < 2) return out;
    if (sounds[0].Size() != sounds[1].Size())
        throw std::runtime_error(work.names[1] + " has another length than its music");
    Stereo together = sounds[0];
    Add(together, sounds[1]);
    out[1].peak = Decibels(TruePeak(together));
    return out;
}

std::string Broken(const Work& work, size_t file, const Report& report) {
    std::string out;
    auto rule = [&](bool kept, const char* fault) {
        if (!kept) out.append(" ").append(fault);
    };
    rule(report.peak <= -1, "PEAK");
    rule(report.phone >= -7, "LOST-ON-PHONE");
    if (work.kind == Work::EffectKind) {
        rule(report.late <= .09, "LATE");
        return out;
    }
    const double loudness = work.kind == Work::AmbienceKind ? -26 : file > 0 ? -20 : -16;
    rule(report.seam <= 3, "SEAM");
    rule(std::abs(report.loudness - loudness) <= .5, "LOUDNESS");
    rule(work.kind == Work::AmbienceKind || (report.seconds >= 60 && report.seconds <= 120), "LENGTH");
    return out;
}

}  // namespace Veltrane::Compose
