// From notation to what each player does, with the freedom of people.
#include <algorithm>
#include <array>
#include <stdexcept>
#include "Music.h"

namespace Veltrane::Compose {

namespace {

class Writer {
    const Piece& _piece;
    const Part& _part;
    Random& _random;
    std::vector<Tone>& _out;
    int _key;
    double _start, _length;  // beats
    std::vector<Chord> _harmony;
    Drift _mood;
    double _bass;

public:
    Writer(const Piece& piece, const Section& section, const Part& part, double start, Track& track)
        : _piece(piece),
          _part(part),
          _random(track.random),
          _out(track.tones),
          _key(piece.key + section.lift),
          _start(start + part.shift),
          _length(LengthOf(section.chords, piece.beats)),
          _harmony(Chords(section.chords, piece.beats)),
          _mood(_random, .7),
          _bass(57 + 12 * part.octave) {}

    void Write() {
        switch (_part.as) {
            case Part::Tune:
                return Tune();
            case Part::Held:
                return Held();
            case Part::Figure:
                return Repeat([&](const Step& step) { Figure(step); });
            case Part::Beat:
                return Repeat([&](const Step& step) { Beat(step); });
        }
    }

private:
    double Seconds(double beat) const {
        double phrase = _piece.beats * 4, b = _start + beat;
        return Lead + 60 / _piece.tempo * (b + _piece.freedom * phrase / Tau * std::sin(Tau * b / phrase));
    }

    static double Strength(double loud) { return std::clamp((loud + 36) / 20, .2, 1.); }

    // Nobody plays two notes alike: the beat, the phrase and chance shape each one.
    double Force(double at) {
        double place = std::fmod(at, _piece.beats), phrase = std::fmod(at, _piece.beats * 4) / (_piece.beats * 4);
        double accent = place < .01 ? 1.06 : std::fmod(place, 1) < .01 ? 1 : std::fmod(place, .5) < .01 ? .9 : .8;
        if (_part.as == Part::Tune) accent = (1 + accent) / 2;
        double base =
            _part.end < 0 ? Mix(Strength(_part.loud), Strength(_part.end), at / _length) : Strength(_part.loud);
        return base * accent * (.93 + .12 * std::sin(phrase * Tau / 2)) *
               (1 + .07 * _random.Bell() + .05 * _mood.Next(.3));
    }

    void Put(double at, double length, double pitch, double force, Tone::Start start = Tone::Breath) {
        double loose = _part.as == Part::Beat ? .003 : .008;
        _out.push_back({at - _part.who.early + loose * (_random.Bell() + _mood.Next(0)), length, pitch,
                        std::clamp(force, .05, 1.), start});
    }

    void Repeat(const std::function<void(const Step&)>& play) {
        double span = LengthOf(_part.notes, _piece.beats);
        auto steps = Read(_part.notes, _piece.beats);
        for (double shift = 0; shift < _length; shift += span)
            for (Step step : steps)
                if (step.at += shift; step.text != "." && step.at < _length) play(step);
    }

    void Beat(const Step& step) {
        for (char letter : step.text) Put(Seconds(step.at), 0, letter, Force(step.at));
    }

    // A tone above the key in the octave where it lies nearest to a pitch.
    double Nearest(int tone, double pitch) const { return _key + tone + 12 * std::round((pitch - _key - tone) / 12); }

    // The root lies between the F below middle C and the E above it, moved by the part's octave; the bass walks by
    // small steps around there.
    void Figure(const Step& step) {
        auto& chord = ChordAt(_harmony, step.at);
        int root = int(Nearest(chord.root, 58.5 + 12 * _part.octave)), size = int(chord.tones.size());
        double at = Seconds(step.at), length = Seconds(step.at + step.length) - at;
        for (char digit : step.text) {
            if (digit < '0' || digit > '9') throw std::runtime_error("not a tone of a chord: " + step.text);
            int n = digit - '1';
            if (n < 0) _bass = Nearest(chord.bass, Mix(_bass, 57 + 12 * _part.octave, .5));
            Put(at, length, n < 0 ? _bass : root + chord.tones[size_t(n % size)] + 12 * (n / size), Force(step.at));
            at += .012;  // a chord is rolled a little
        }
    }

    // Three voices, each taking the chord tone nearest to where it was and to its own register.
    void Held() {
        std::array<double, 3> home{60. + 12 * _part.octave, 65. + 12 * _part.octave, 70. + 12 * _part.octave},
            voices = home;
        for (auto& chord : _harmony) {
            auto left = chord.tones;
            double at = Seconds(chord.at), length = Seconds(chord.at + chord.length) - at, strength = Force(chord.at);
            for (size_t i = 0; i < 3; i++) {
                double wish = Mix(voices[i], home[i], .4);
                auto best = std::ranges::min_element(
                    left, {}, [&](int tone) { return std::abs(Nearest(chord.root + tone, wish) - wish); });
                Put(at, length + .12, voices[i] = Nearest(chord.root + *best, wish), strength);
                if (left.size() > 1) left.erase(best);
            }
        }
    }

    void Tune() {
        bool rested = true;
        int before = 0;
        auto steps = Read(_part.notes, _piece.beats);
        if (LengthOf(_part.notes, _piece.beats) != _length)
            throw std::runtime_error("a tune is not as long as its section: " + _part.notes);
        for (auto step = steps.begin(); step != steps.end(); step++) {
            if (step->text == ".") {
                rested = true;
                continue;
            }
            Sign note = ParseSign(step->text);
            bool fresh = rested || note.pitch == before || note.Has('>'),
                 last = step + 1 == steps.end() || (step + 1)->text == ".";
            double at = Seconds(step->at), length = Seconds(step->at + step->length) - at;
            Ornate(note, {at, last ? length * .9 : length, 0, Force(step->at),
                          note.Has('~') ? Tone::Slide
                          : fresh       ? Tone::Breath
                                        : Tone::Slur});
            rested = false;
            before = note.pitch;
        }
    }

    void Ornate(const Sign& note, Tone tone) {
        int base = _key + 12 * _part.octave;
        auto string = [&](int steps) { return base + Neighbour(note.pitch, steps); };
        tone.pitch = base + note.pitch;
        if (note.Has('>')) tone.force *= 1.15;
        if (note.Has('!')) tone.length *= .45;
        if (note.Has('o')) Put(tone.at + .01, tone.length, tone.pitch - 12, tone.force * .75);
        if (note.Has('/'))
            for (int i = 6; i > 0; i--) Put(tone.at - i * .055, .3, string(-i), tone.force * (.75 - .06 * i));
        if (note.Has('\\'))
            for (int i = 1; i < 9; i++)
                Put(tone.at + tone.length * .5 + i * .06, .3, string(-i), tone.force * (.6 - .04 * i));
        if (std::holds_alternative<Patch>(_part.who.voice))
            return Put(tone.at, tone.length, tone.pitch, tone.force);  // sections play plainly
        if (note.Has('t'))
            return std::holds_alternative<const Singer*>(_part.who.voice) ? Trill(tone, string(1)) : Roll(tone);
        if (note.Has('m')) Touch(tone, tone.pitch);
        if (note.Has('m') || note.Has('g')) Touch(tone, string(1));
        Put(tone.at, tone.length, tone.pitch, tone.force, tone.start);
    }

    // A quick tone taken from the start of a longer one.
    void Touch(Tone& tone, double pitch) {
        constexpr double quick = .075;
        Put(tone.at, quick, pitch, tone.force * .9, tone.start);
        tone.at += quick;
        tone.length -= quick;
        tone.start = Tone::Slur;
    }

    void Trill(const Tone& tone, double above) {
        double t = 0;
        for (int i = 0; t < tone.length - .05; i++) {
            double each = std::max(.058, .1 - .006 * i) * (1 + .08 * _random.Next()),
                   length = std::min(each, tone.length - t);
            if (i % 2)
                Put(tone.at + t, length, above, tone.force * .88, Tone::Slur);
            else
                Put(tone.at + t, length, tone.pitch, tone.force, i ? Tone::Slur : tone.start);
            t += each;
        }
    }

    void Roll(const Tone& tone) {
        for (double t = 0; t < tone.length - .03; t += .078 * (1 + .06 * _random.Next()))
            Put(tone.at + t, .12, tone.pitch,
                tone.force * (.62 + .3 * std::sin(t / tone.length * Tau / 2)) * (1 + .1 * _random.Next()));
    }
};

}  // namespace

std::vector<Track> Arrange(const Piece& piece, bool layer) {
    std::vector<Track> tracks;
    double beat = 0;
    for (auto& section : piece.sections) {
        for (auto& part : layer ? section.layer : section.parts) {
            auto track = std::ranges::find(tracks, &part.who, &Track::player);
            if (track == tracks.end())
                track = tracks.insert(track, {&part.who, {}, Random(piece.name + part.who.name + (layer ? "+" : ""))});
            Writer(piece, section, part, beat, *track).Write();
        }
        beat += LengthOf(section.chords, piece.beats);
    }
    return tracks;
}

}  // namespace Veltrane::Compose
