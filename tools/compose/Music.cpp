#include "Music.h"
#include <algorithm>
#include "Measure.h"

namespace Veltrane::Compose {

namespace {

double Seconds(const Piece& piece, const Section& section) {
    return LengthOf(section.chords, piece.beats) * 60 / piece.tempo;
}

size_t Length(const Piece& piece) {
    double sum = 0;
    for (auto& section : piece.sections) sum += Seconds(piece, section);
    return Samples(sum);
}

// The loudness that the parts of a player in a section ask for together; 0 if it rests.
double Wanted(const std::vector<Part>& parts, const Player& player) {
    double power = 0;
    for (auto& part : parts)
        if (&part.who == &player) power += std::pow(10, (part.end < 0 ? (part.loud + part.end) / 2 : part.loud) / 10);
    return power > 0 ? 10 * std::log10(power) : 0;
}

// Changes the loudness evenly from one gain to another.
void Swell(Stereo& sound, size_t from, size_t to, double first, double last) {
    for (size_t i = from; i < to; i++) {
        const float gain = float(Mix(first, last, double(i - from) / double(to - from)));
        sound.left[i] *= gain;
        sound.right[i] *= gain;
    }
}

// The mix is made by measuring: each player is brought to its loudness section by section.
void Balance(const Piece& piece, bool layer, const Player& player, Stereo& sound) {
    double at = Lead, now = 0;
    size_t done = 0;
    for (auto& section : piece.sections) {
        double length = Seconds(piece, section), loud = Wanted(layer ? section.layer : section.parts, player);
        if (loud < 0) {
            double next = Gain(loud - Loudness(sound, at, length));
            if (now == 0) now = next;
            size_t turn = Samples(at - .45), ready = Samples(at - .35);  // before any run into the section
            Swell(sound, done, turn, now, now);
            Swell(sound, turn, ready, now, next);
            done = ready;
            now = next;
        }
        at += length;
    }
    Swell(sound, done, sound.Size(), now, now);
}

// All players together, each sending its share to one room. Starts `lead` seconds before the first beat and rings out.
Stereo Record(const Piece& piece, bool layer) {
    Stereo dry, wet;
    for (auto& track : Arrange(piece, layer)) {
        Stereo sound = Render(*track.player, track.tones, track.random);
        Balance(piece, layer, *track.player, sound);
        Add(dry, sound);
        Add(wet, sound, 0, track.player->room);
    }
    Add(dry, Answer(wet, piece.room));
    return dry;
}

Stereo Closed(Stereo sound, size_t length) {
    Fold(sound, length);
    for (Mono* side : {&sound.left, &sound.right}) std::ranges::rotate(*side, side->begin() + long(Samples(Lead)));
    return sound;
}

}  // namespace

std::vector<Stereo> Perform(const Piece& piece) {
    std::vector<Stereo> layers;
    for (bool layer : {false, true})
        if (!Arrange(piece, layer).empty()) layers.push_back(Closed(Record(piece, layer), Length(piece)));
    for (Stereo& layer : layers) {
        Equalise(layer);
        Compress(layer, .2);
    }
    StartQuietly(layers, .04);
    Master(layers, -16);
    return layers;
}

Stereo Jingle(const Piece& piece) {
    Stereo out = Record(piece, false);
    for (Mono* side : {&out.left, &out.right}) side->erase(side->begin(), side->begin() + long(Samples(Lead - .05)));
    return out;
}

}  // namespace Veltrane::Compose
