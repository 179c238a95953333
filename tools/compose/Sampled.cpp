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

using Settings = std::unique_ptr<fluid_settings_t, decltype(&delete_fluid_settings)>;
using Synth = std::unique_ptr<fluid_synth_t, decltype(&delete_fluid_synth)>;

// FluidSynth's instances share decoded samples, but not safely between threads: whoever loads or leaves any has to hold
// this.
std::mutex Door;

Settings Plain() {
    Settings out(new_fluid_settings(), delete_fluid_settings);
    fluid_settings_setnum(out.get(), "synth.sample-rate", Rate);
    fluid_settings_setnum(out.get(), "synth.gain", 1);
    fluid_settings_setint(out.get(), "synth.polyphony", 1024);
    fluid_settings_setint(out.get(), "synth.reverb.active", 0);
    fluid_settings_setint(out.get(), "synth.chorus.active", 0);
    fluid_settings_setint(out.get(), "synth.lock-memory", 0);
    fluid_settings_setint(out.get(), "synth.dynamic-sample-loading", 1);
    return out;
}

// The sound font, opened once by each thread. What was played stays decoded.
class Shelf {
    Settings _settings = Plain();
    Synth _owner{new_fluid_synth(_settings.get()), delete_fluid_synth};
    fluid_sfont_t* _font;

public:
    Shelf() {
        std::lock_guard lock(Door);
        fluid_synth_sfload(_owner.get(), Font, 0);
        _font = fluid_synth_get_sfont(_owner.get(), 0);
        if (!_font) throw std::runtime_error(std::string("cannot load ") + Font);
    }
    ~Shelf() {
        std::lock_guard lock(Door);
        _owner.reset();
    }

    // An instance that nobody has played: one that was used sounds different.
    std::shared_ptr<fluid_synth_t> Take(Patch patch) {
        std::lock_guard lock(Door);
        fluid_synth_pin_preset(_owner.get(), fluid_sfont_get_id(_font), patch.bank, patch.program);
        std::shared_ptr<fluid_synth_t> out(new_fluid_synth(_settings.get()), [this](fluid_synth_t* synth) {
            std::lock_guard leaving(Door);
            fluid_synth_unset_program(synth, 0);
            fluid_synth_remove_sfont(synth, _font);
            delete_fluid_synth(synth);
        });
        for (int channel = 0; channel < 16; channel++) fluid_synth_unset_program(out.get(), channel);
        fluid_synth_add_sfont(out.get(), _font);
        fluid_synth_bank_select(out.get(), 0, 0);
        if (fluid_synth_program_select(out.get(), 0, fluid_sfont_get_id(_font), patch.bank, patch.program) != FLUID_OK)
            throw std::runtime_error("no such patch: " + std::to_string(patch.bank) + ":" +
                                     std::to_string(patch.program));
        if (patch.skip > 0) {
            fluid_synth_set_gen(out.get(), 0, GEN_STARTADDROFS, float(patch.skip * 44100));
            fluid_synth_set_gen(out.get(), 0, GEN_VOLENVATTACK, -5000);
            fluid_synth_set_gen(out.get(), 0, GEN_VOLENVRELEASE, -1500);
        }
        return out;
    }
};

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
    thread_local Shelf shelf;
    const auto instrument = shelf.Take(patch);
    fluid_synth_t* synth = instrument.get();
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
