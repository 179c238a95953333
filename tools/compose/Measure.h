// What can be known of a sound without listening.
#pragma once
#include <string>
#include "Dsp.h"

namespace Veltrane::Compose {

double Loudness(const Stereo& sound);  // LUFS by ITU-R BS.1770-4
double Loudness(const Stereo& sound, double seconds, double length);
double Loudest(const Stereo& sound);   // the same for the loudest tenth of a second, to compare effects
double TruePeak(const Stereo& sound);  // gain, between the samples too
double Seam(const Stereo& loop);       // step over the loop point, as a multiple of the steps around it

struct Report {
    double seconds, loudness, range, peak;  // s, LUFS, dB between loud and quiet parts, dBTP
    double late, centroid;                  // s until it is heard (12 dB below its strongest moment), Hz
    double phone;                           // dB that a phone's small speaker loses
    double seam;
    std::string key;  // the five strongest pitch classes
};
Report Measure(const Stereo& sound);

}  // namespace Veltrane::Compose
