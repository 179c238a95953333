// Reads the scores as a teacher of composition would.
#include <algorithm>
#include <array>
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

// One melody in its section.
class Reader {
    const Piece& _piece;
    const Part& _part;
    int _key;
    std::vector<Chord> _harmony;
    std::vector<Note> _notes;

public:
    Reader(const Piece& piece, const Section& section, const Part& part)
        : _piece(piece), _part(part), _key(piece.key + section.lift), _harmony(Chords(section.chords, piece.beats)) {
        bool rested = true;
        for (auto& step : Read(part.notes, piece.beats)) {
            if (step.text != ".")
                _notes.push_back({step.at + part.shift, step.length, ParseSign(step.text).pitch, rested});
            rested = step.text == ".";
        }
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

}  // namespace

std::vector<std::string> Faults(const Piece& piece) {
    std::vector<std::string> out;
    bool river = false;
    for (auto& section : piece.sections) {
        std::vector<Reader> melodies;
        for (auto* parts : {&section.parts, &section.layer})
            for (auto& part : *parts)
                if (part.as == Part::Tune) melodies.emplace_back(piece, section, part);
        for (auto melody = melodies.begin(); melody != melodies.end(); melody++) {
            melody->Judge(out);
            river |= melody->QuotesRiver();
            for (auto other = melody + 1; other != melodies.end(); other++) melody->Compare(*other, out);
        }
    }
    if (!river) out.push_back("does not know the river theme");
    return out;
}

}  // namespace Veltrane::Compose
