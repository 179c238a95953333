#include "Hearing.h"

#include <algorithm>
#include <array>
#include <fstream>
#include <map>
#include <numeric>
#include <stdexcept>

#include "Measure.h"
#include "Vorbis.h"

namespace Veltrane::Compose {

namespace {

namespace fs = std::filesystem;

constexpr size_t Window = 4096;  // 85 ms
constexpr double Clear = 3;      // decibels above the music from which an effect is heard well
constexpr std::array Edges{400.,  510.,  630.,  770.,  920.,  1080., 1270., 1480., 1720., 2000.,
                           2320., 2700., 3150., 3700., 4400., 5300., 6400., 7700., 9500., 12000.};  // the ear's own

using Spectrum = std::vector<double>;
using Bands = std::array<double, Edges.size() - 1>;

struct Played {
    double at;
    std::string clip;
    double volume, pitch, lost;
};

// What several plays of one effect have in common.
struct Row {
    int times = 0, masked = 0, cuts = 0;
    double loudness = 0, bands = 0, lost = 0;
    std::vector<double> above;
};

Stereo LoadWave(const fs::path& file) {
    constexpr std::streamoff header = 44;
    std::ifstream in(file, std::ios::binary);
    if (!in) throw std::runtime_error("cannot read " + file.string());
    std::vector<int16_t> samples((fs::file_size(file) - header) / sizeof(int16_t));
    in.seekg(header);
    in.read(reinterpret_cast<char*>(samples.data()), std::streamsize(samples.size() * sizeof(int16_t)));
    Stereo out(samples.size() / 2);
    for (size_t i = 0; i < out.Size(); i++) {
        out.left[i] = float(samples[i * 2]) / 32768;
        out.right[i] = float(samples[i * 2 + 1]) / 32768;
    }
    return out;
}

Spectrum Around(const Stereo& sound, size_t at) {
    Spectrum out(Window / 2);
    for (const Mono* side : {&sound.left, &sound.right}) {
        std::vector<std::complex<float>> bins(Window);
        for (size_t i = 0; i < Window && at + i < side->size(); i++)
            bins[i] = (*side)[at + i] * float(.5 - .5 * std::cos(Tau * double(i) / Window));
        Transform(bins);
        for (size_t i = 0; i < out.size(); i++) out[i] += std::norm(bins[i]);
    }
    return out;
}

Bands Divide(const Spectrum& spectrum, double pitch = 1) {
    Bands out{};
    for (size_t i = 1; i < spectrum.size(); i++) {
        const double hz = double(i) * Rate / Window * pitch;
        const auto edge = std::ranges::upper_bound(Edges, hz);
        if (edge != Edges.begin() && edge != Edges.end()) out[size_t(edge - Edges.begin()) - 1] += spectrum[i];
    }
    return out;
}

// A clip's strongest moment.
struct Clip {
    double loudness;
    size_t at = 0;
    Spectrum spectrum;

    explicit Clip(const Stereo& sound) : loudness(Loudest(sound)) {
        double most = -1;
        for (size_t i = 0; i < sound.Size(); i += Window / 4) {
            Spectrum here = Around(sound, i);
            const Bands bands = Divide(here);
            const double power = std::accumulate(bands.begin(), bands.end(), 0.);
            if (power > most) most = power, at = i, spectrum = std::move(here);
        }
    }
};

void Enter(Row& row, const Played& played, const Clip& clip, const Stereo& music) {
    const Bands effect = Divide(clip.spectrum, played.pitch);
    const Bands beside = Divide(Around(music, Samples(played.at) + size_t(double(clip.at) / played.pitch)));
    const auto decibels = [&](size_t band) {
        return 10 * std::log10((effect[band] * played.volume * played.volume + 1e-9) / (beside[band] + 1e-9));
    };
    const double above = decibels(size_t(std::ranges::max_element(effect) - effect.begin()));
    row.times++;
    row.masked += above < Clear;
    row.above.push_back(above);
    for (size_t band = 0; band < effect.size(); band++) row.bands += decibels(band) > 0;
    row.loudness += clip.loudness + Decibels(played.volume);
    row.cuts += played.lost > 0;
    row.lost += played.lost;
}

}  // namespace

void Hear(const fs::path& content, const fs::path& recording) {
    const Stereo music = LoadWave(recording / "music.wav");
    std::ifstream list(recording / "effects.tsv");
    std::map<std::string, Clip> clips;
    std::map<std::string, Row> rows;
    Row all;
    for (Played p; list >> p.at >> p.clip >> p.volume >> p.pitch >> p.lost;) {
        if (Samples(p.at) + Window > music.Size()) break;
        auto clip = clips.find(p.clip);
        if (clip == clips.end()) clip = clips.emplace(p.clip, Load(content / "Audio/Sfx" / (p.clip + ".ogg"))).first;
        Enter(rows[p.clip], p, clip->second, music);
        Enter(all, p, clip->second, music);
    }
    rows["all"] = std::move(all);
    std::puts(
        "effect               times   LUFS  above music: middle  least   bands  masked  cuts others off, seconds");
    for (auto& [name, row] : rows) {
        std::ranges::sort(row.above);
        if (row.times)
            std::printf("%-20s %5d %6.1f %20.1f %6.1f %7.1f %7d %16d %8.1f\n", name.c_str(), row.times,
                        row.loudness / row.times, row.above[row.above.size() / 2], row.above[0], row.bands / row.times,
                        row.masked, row.cuts, row.lost);
    }
    const Stereo heard = LoadWave(recording / "heard.wav");
    std::printf("\n%.0f s: %.1f LUFS, its music alone %.1f, peak %.1f dB\n", double(heard.Size()) / Rate,
                Loudness(heard), Loudness(music), Decibels(TruePeak(heard)));
}

}  // namespace Veltrane::Compose
