#include "Sampled.h"
#include <fluidsynth.h>
#include <algorithm>
#include <map>
#include <memory>
#include <mutex>
#include <stdexcept>

namespace Veltrane::Compose {

namespace {

constexpr const char* Font = "/usr/share/sounds/sf3/MuseScore_General_Full.sf3";
constexpr size_t Block = 64;
constexpr double Tail = 7;

struct Instrument {
    std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)> settings{new_fluid_settings(),
                                                                                 delete_fluid_settings};
    std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)> synth{nullptr, delete_fluid_synth};

    explicit Instrument(Patch patch) {
        fluid_settings_setnum(settings.get(), "synth.sample-rate", Rate);
        fluid_settings_setnum(settings.get(), "synth.gain", 1);
        fluid_settings_setint(settings.get(), "synth.polyphony", 1024);
        fluid_settings_setint(settings.get(), "synth.reverb.active", 0);
        fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
        fluid_settings_setint(settings.get(), "synth.lock-memory", 0);
        fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
        synth.reset(new_fluid_synth(settings.get()));
        int id = fluid_synth_sfload(synth.get(), Font, 0);
        if (id < 0) throw std::runtime_error(std::string("cannot load ") + Font);
        fluid_synth_bank_select(synth.get(), 0, 0);
        if (fluid_synth_program_select(synth.get(), 0, id, patch.bank, patch.program) != FLUID_OK)
            throw std::runtime_error("no such patch: " + std::to_string(patch.bank) + ":" +
                                     std::to_string(patch.program));
        if (patch.skip > 0) {
            fluid_synth_set_gen(synth.get(), 0, GEN_STARTADDROFS, float(patch.skip * 44100));
            fluid_synth_set_gen(synth.get(), 0, GEN_VOLENVATTACK, -5000);
            fluid_synth_set_gen(synth.get(), 0, GEN_VOLENVRELEASE, -1500);
        }
    }
};

// FluidSynth shares samples between its instances, but not safely between threads, so they are made and ended one at a
// time. One silent instance of each patch stays, or its samples would be decoded again for every piece.
std::mutex Door;

std::shared_ptr<Instrument> Take(Patch patch) {
    static std::map<Patch, Instrument> kept;
    std::lock_guard lock(Door);
    kept.try_emplace(patch, patch);
    return {new Instrument(patch), [](Instrument* instrument) {
                std::lock_guard lock(Door);
                delete instrument;
            }};
}

struct Event {
    double at;
    int key, force;
};  // force 0 ends the note

std::vector<Event> Events(const std::vector<Tone>& tones) {
    std::vector<Event> out;
    for (auto& tone : tones) {
        int key = int(std::lround(tone.pitch));
        out.push_back({tone.at, key, std::clamp(int(std::lround(std::pow(tone.force, .7) * 127)), 1, 127)});
        if (tone.length > 0) out.push_back({tone.at + tone.length, key, 0});
    }
    std::ranges::stable_sort(out, {}, [](const Event& e) { return std::pair(e.at, e.force); });
    return out;
}

}  // namespace

Stereo Play(Patch patch, const std::vector<Tone>& tones) {
    auto instrument = Take(patch);
    fluid_synth_t* synth = instrument->synth.get();
    auto list = Events(tones);
    Stereo out((Samples(list.back().at + Tail) / Block + 1) * Block);
    auto next = list.begin();
    for (size_t at = 0; at < out.Size(); at += Block) {
        for (; next != list.end() && next->at <= double(at) / Rate; next++)
            next->force ? fluid_synth_noteon(synth, 0, next->key, next->force)
                        : fluid_synth_noteoff(synth, 0, next->key);
        fluid_synth_write_float(synth, Block, out.left.data() + at, 0, 1, out.right.data() + at, 0, 1);
    }
    return out;
}

}  // namespace Veltrane::Compose
