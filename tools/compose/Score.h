// Music as text. A bar's time is shared evenly by its slots; [ ] shares one slot again; - holds on; . is a rest.
//   tune    degrees of the key, as in numbered notation: 5  6'  3,  #4   with ornaments after them
//   figure  tones of the chord that sounds, counted from its root: 1 3 5 4; several at once: 135; its bass: 0
//   beat    letters of the drum kit, several at once too: D . d Dc
//   chords  degrees: 1  6  and kinds: 5s (fourth instead of third)  4+ (with ninth)  3M (major)  2m (minor)  1o (open
//   fifth)  b7 (flat, major)
//           with another bass: 1/3
// Ornaments: ~ slide into it   g short tone from above   m turn   t trill, on plucked strings a roll   o with its lower
// octave
//   / run up to it   \ run down from it   > accent   ! short
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace Veltrane::Compose {

struct Step {
    double at, length;  // beats
    std::string text;
};
std::vector<Step> Read(std::string_view notes, int beats);
double LengthOf(std::string_view notes, int beats);

struct Chord {
    double at, length;
    int root, bass;          // half tones above the key
    std::vector<int> tones;  // half tones above the root
};
std::vector<Chord> Chords(std::string_view notes, int beats);
const Chord& ChordAt(const std::vector<Chord>& chords, double beat);

struct Sign {
    int pitch;  // half tones above the key
    std::string ornaments;
    bool Has(char ornament) const { return ornaments.find(ornament) != std::string::npos; }
};
Sign ParseSign(const std::string& text);

int Neighbour(int pitch, int steps);  // tones of the five-tone scale above or below one
double FiveTone(int step);            // MIDI pitch of a step of the same scale in the key of home

}  // namespace Veltrane::Compose
