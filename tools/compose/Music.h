// A piece of music: sections of chords, each with parts for players. See score.h for the notation.
#pragma once
#include "Band.h"
#include "Mixing.h"
#include "Score.h"

namespace Veltrane::Compose {

struct Part {
    const Player& who;
    enum As { Tune, Figure, Held, Beat } as;  // held: the chords themselves, in three voices
    std::string notes;                        // a figure or beat shorter than its section repeats
    double loud;  // LUFS in the mix before mastering: leads -18, accompaniment -24, background -28
    int octave = 0;
    double end = 0;    // the same at the end of the section, if it grows or fades
    double shift = 0;  // beats by which all of it comes later: echoes and rounds
};

struct Section {
    std::string chords;
    std::vector<Part> parts, layer = {};  // the layer is a second loop that the game mixes in
    int lift = 0;                         // half tones by which the section stands above the key
};

// A melody and the chords that it was written over.
struct Song {
    std::string notes, chords;
    int beats = 4;  // in a bar
};

struct Piece {
    std::string name;
    Song song;           // its own melody, which no other piece is known by; empty if it has none
    int key;             // MIDI pitch of degree 1
    double tempo;        // beats a minute
    int beats = 4;       // in a bar
    double freedom = 0;  // share by which the tempo breathes over four bars; sections must then be whole fours
    Room room = Hall;
    std::vector<Section> sections;
};
std::vector<Piece> Pieces();

// What a good ear would object to: range, breath, leaps, clashes, parallels, and a piece without the river theme.
std::vector<std::string> Faults(const Piece& piece);

// What can be known of a melody without singing it.
struct Portrait {
    int first, range;  // half tones of its first step, and between its lowest and its highest note
    int peak, peaks;   // bar of the highest note, and how often it comes
    double settled;    // share of the notes on strong beats that belong to their chord
};
Portrait Portray(const Song& song);
double Likeness(const Song& one, const Song& other);  // 1: the same way in the same rhythm; 0: nothing in common

// What one player has to play in the whole piece.
struct Track {
    const Player* player;
    std::vector<Tone> tones;
    Random random;
};
constexpr double Lead = 2;  // seconds kept free before the first beat, for runs and slow attacks
std::vector<Track> Arrange(const Piece& piece, bool layer);

// The finished loop, and after it the layer of exactly the same length if the piece has one.
std::vector<Stereo> Perform(const Piece& piece);

// A piece played once that rings out, for effects.
Stereo Jingle(const Piece& piece);

}  // namespace Veltrane::Compose
