// Reads the scores as a teacher of composition would.
#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>
#include "Music.h"

namespace Veltrane::Compose {

namespace {

struct Note {
    double at, length;  // beats
    int pitch;          // half tones above the key
    bool fresh;         // after a rest
};

int Degree(int pitch) {
    constexpr std::array major{0, 2, 4, 5, 7, 9, 11};
    int octave = (pitch + 120) / 12 - 10;
    return octave * 7 + int(std::ranges::upper_bound(major, pitch - octave * 12) - major.begin()) - 1;
}

bool HalfToneApart(int pitch, int other) {
    return std::abs(pitch - other) % 12 == 1 || std::abs(pitch - other) % 12 == 11;
}

std::vector<Note> NotesOf(const std::string& text, int beats, double shift = 0) {
    std::vector<Note> out;
    bool rested = true;
    for (auto& step : Read(text, beats)) {
        if (step.text != ".") out.push_back({step.at + shift, step.length, ParseSign(step.text).pitch, rested});
        rested = step.text == ".";
    }
    return out;
}

// One melody in its section.
class Reader {
    const Piece& _piece;
    const Part& _part;
    int _key;
    std::vector<Chord> _harmony;
    std::vector<Note> _notes;

public:
    Reader(const Piece& piece, const Section& section, const Part& part)
        : _piece(piece),
          _part(part),
          _key(piece.key + section.lift),
          _harmony(Chords(section.chords, piece.beats)),
          _notes(NotesOf(part.notes, piece.beats, part.shift)) {}

    bool Sings(const Song& song) const {
        return std::ranges::equal(_notes, NotesOf(song.notes, song.beats), {}, &Note::pitch, &Note::pitch);
    }

    // The river theme is known by its way down, up and down again, in any key and mode, forwards or backwards.
    bool QuotesRiver() const {
        constexpr std::array forwards{-2, 3, -1, -2}, backwards{2, 1, -3, 2};
        std::vector<int> way;
        for (size_t i = 1; i < _notes.size(); i++)
            if (int by = Degree(_notes[i].pitch) - Degree(_notes[i - 1].pitch)) way.push_back(by);
        return !std::ranges::search(way, forwards).empty() || !std::ranges::search(way, backwards).empty();
    }

    void Judge(std::vector<std::string>& out) const {
        bool sung = std::holds_alternative<const Singer*>(_part.who.voice);
        double inhaled = 0;
        for (size_t i = 0; i < _notes.size(); i++) {
            const Note& note = _notes[i];
            auto rule = [&](bool kept, const std::string& fault) {
                if (!kept) out.push_back(Place(note) + fault);
            };
            int pitch = _key + 12 * _part.octave + note.pitch;
            rule(pitch >= _part.who.low && pitch <= _part.who.high, "cannot play " + std::to_string(pitch));
            if (note.fresh) inhaled = note.at;
            rule(_part.who.breath == 0 || (note.at + note.length - inhaled) * 60 / _piece.tempo <= _part.who.breath,
                 "out of breath");
            rule(note.length < (_part.loud > -23 ? 1 : 2) || !Rubs(note), "rubs against its chord");
            if (note.fresh) continue;
            int leap = std::abs(note.pitch - _notes[i - 1].pitch);
            rule(leap <= 12 && !(sung && (leap == 6 || leap == 10 || leap == 11)), "leaps by " + std::to_string(leap));
            rule(_part.loud <= -20 || !FollowsBass(_notes[i - 1], note), "walks in octaves with the bass");
        }
    }

    void Compare(const Reader& other, std::vector<std::string>& out) const {
        for (auto& a : _notes)
            for (auto& b : other._notes)
                if (std::min(a.at + a.length, b.at + b.length) - std::max(a.at, b.at) >= 1 &&
                    HalfToneApart(a.pitch, b.pitch))
                    out.push_back(Place(a) + "rubs against " + other._part.who.name);
    }

private:
    std::string Place(const Note& note) const {
        auto bar = std::to_string(int(note.at) / _piece.beats + 1);
        return _part.who.name + (", bar " + bar) + " of \"" + _part.notes.substr(0, 24) + "...\": ";
    }

    // The chord that the note is heard with; an echo may begin too early for it.
    const Chord& Under(const Note& note) const {
        return ChordAt(_harmony, std::clamp(note.at + std::min(.6, note.length / 2), 0., _harmony.back().at));
    }

    bool Rubs(const Note& note) const {
        auto& chord = Under(note);
        return std::ranges::any_of(chord.tones, [&](int tone) {  // a major seventh above the root is fine
            return HalfToneApart(note.pitch + 120, chord.root + tone) &&
                   (tone != 0 || (note.pitch + 120 - chord.root) % 12 == 1);
        });
    }

    bool FollowsBass(const Note& before, const Note& now) const {
        int from = Under(before).bass, to = Under(now).bass;
        return from != to && (before.pitch - from) % 12 == 0 && (now.pitch - to) % 12 == 0;
    }
};

// What stays in the ear of a melody's first four bars: its way, up to its key, and where its notes begin.
struct Memory {
    std::array<double, 32> way{};  // one place for each half beat
    std::array<bool, 32> rhythm{};

    explicit Memory(const Song& song) {
        for (auto& note : NotesOf(song.notes, song.beats))
            for (size_t i = size_t(note.at * 2); i < way.size(); i++) {
                way[i] = note.pitch;
                rhythm[i] |= i == size_t(note.at * 2);
            }
        double mean = std::accumulate(way.begin(), way.end(), 0.) / double(way.size());
        for (double& pitch : way) pitch -= mean;
    }
};

double Dot(const std::array<double, 32>& a, const std::array<double, 32>& b) {
    return std::inner_product(a.begin(), a.end(), b.begin(), 0.);
}

}  // namespace

double Likeness(const Song& one, const Song& other) {
    const Memory a(one), b(other);
    int both = 0, any = 0;
    for (size_t i = 0; i < a.rhythm.size(); i++) {
        both += a.rhythm[i] && b.rhythm[i];
        any += a.rhythm[i] || b.rhythm[i];
    }
    const double way = Dot(a.way, b.way) / std::sqrt(Dot(a.way, a.way) * Dot(b.way, b.way) + 1e-9);
    return std::max(way, 0.) * both / any;
}

Portrait Portray(const Song& song) {
    const std::vector<Note> notes = NotesOf(song.notes, song.beats);
    const std::vector<Chord> harmony = Chords(song.chords, song.beats);
    const auto [low, high] = std::ranges::minmax(notes, {}, &Note::pitch);
    int heavy = 0, settled = 0, peaks = 0;
    for (size_t i = 0; i < notes.size(); i++) {
        const Note& note = notes[i];
        peaks += note.pitch == high.pitch && (i == 0 || notes[i - 1].pitch != high.pitch);
        if (std::fmod(note.at, song.beats == 4 ? 2 : song.beats) > .01) continue;
        const Chord& chord = ChordAt(harmony, note.at);
        heavy++;
        settled += std::ranges::any_of(chord.tones,
                                       [&](int tone) { return (note.pitch + 120 - chord.root - tone) % 12 == 0; });
    }
    return {notes[1].pitch - notes[0].pitch, high.pitch - low.pitch, int(high.at) / song.beats + 1, peaks,
            double(settled) / heavy};
}

std::vector<std::string> Faults(const Piece& piece) {
    std::vector<std::string> out;
    bool river = false;
    int sung = 0;
    for (auto& section : piece.sections) {
        std::vector<Reader> melodies;
        bool own = false;
        for (auto* parts : {&section.parts, &section.layer})
            for (auto& part : *parts)
                if (part.as == Part::Tune) melodies.emplace_back(piece, section, part);
        for (auto melody = melodies.begin(); melody != melodies.end(); melody++) {
            melody->Judge(out);
            own |= melody->Sings(piece.song);
            river |= melody->QuotesRiver();
            for (auto other = melody + 1; other != melodies.end(); other++) melody->Compare(*other, out);
        }
        sung += own;
    }
    if (!piece.song.notes.empty() && sung < 2) out.push_back("sings its own melody less than twice");
    if (!river) out.push_back("does not know the river theme");
    return out;
}

}  // namespace Veltrane::Compose
