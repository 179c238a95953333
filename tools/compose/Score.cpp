#include "Score.h"
#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

namespace Veltrane::Compose {

namespace {

constexpr std::array Major{0, 2, 4, 5, 7, 9, 11};
constexpr std::array Five{0, 2, 4, 7, 9};

std::string_view Take(std::string_view& rest) {
    rest.remove_prefix(std::min(rest.find_first_not_of(" \n"), rest.size()));
    size_t length =
        rest.starts_with('[') || rest.starts_with(']') ? 1 : std::min(rest.find_first_of(" \n[]"), rest.size());
    auto out = rest.substr(0, length);
    rest.remove_prefix(length);
    return out;
}

std::vector<std::string_view> Slots(std::string_view group) {
    std::vector<std::string_view> out;
    for (auto rest = group, token = Take(rest); !token.empty(); token = Take(rest)) {
        const char* start = token.data();
        for (int depth = token == "["; depth;) {
            token = Take(rest);
            if (token.empty()) throw std::runtime_error("a [ is not closed: " + std::string(group));
            depth += token == "[" ? 1 : token == "]" ? -1 : 0;
        }
        out.emplace_back(start, size_t(token.data() + token.size() - start));
    }
    return out;
}

void Place(std::vector<Step>& steps, std::string_view group, double at, double length) {
    auto parts = Slots(group);
    double share = length / double(parts.size());
    for (auto part : parts) {
        if (part[0] == '[')
            Place(steps, part.substr(1, part.size() - 2), at, share);
        else if (part == "-" && !steps.empty())
            steps.back().length += share;
        else
            steps.push_back({at, share, std::string(part)});
        at += share;
    }
}

}  // namespace

std::vector<Step> Read(std::string_view notes, int beats) {
    std::vector<Step> steps;
    double at = 0;
    while (!notes.empty()) {
        size_t end = std::min(notes.find('|'), notes.size());
        auto bar = notes.substr(0, end);
        size_t count = Slots(bar).size();
        if (count && 16 * size_t(beats) % count)
            throw std::runtime_error("a bar of " + std::to_string(count) + " slots: " + std::string(bar));
        if (count) {
            Place(steps, bar, at, beats);
            at += beats;
        }
        notes.remove_prefix(std::min(end + 1, notes.size()));
    }
    return steps;
}

double LengthOf(std::string_view notes, int beats) {
    auto steps = Read(notes, beats);
    return steps.empty() ? 0 : std::round(steps.back().at + steps.back().length);
}

std::vector<Chord> Chords(std::string_view notes, int beats) {
    std::vector<Chord> out;
    for (auto& step : Read(notes, beats)) {
        bool flat = step.text[0] == 'b';
        std::string_view text = std::string_view(step.text).substr(flat), bass;
        if (size_t slash = text.find('/'); slash != text.npos) {
            bass = text.substr(slash + 1);
            text = text.substr(0, slash);
        }
        if (text.empty() || text[0] < '1' || text[0] > '7') throw std::runtime_error("not a chord: " + step.text);
        int degree = text[0] - '1';
        auto above = [&](int steps) {
            return Major[size_t(degree + steps) % 7] + (degree + steps) / 7 * 12 - Major[size_t(degree)];
        };
        std::vector<int> tones{0, flat ? 4 : above(2), flat ? 7 : above(4)};
        for (char kind : text.substr(1)) switch (kind) {
                case 's':
                    tones[1] = 5;
                    break;
                case 'm':
                    tones[1] = 3;
                    break;
                case 'M':
                    tones[1] = 4;
                    break;
                case 'o':
                    tones = {0, 7};
                    break;
                case '+':
                    tones.insert(tones.begin() + 1, 2);
                    break;
                default:
                    throw std::runtime_error("not a chord: " + step.text);
            }
        int root = Major[size_t(degree)] - flat;
        out.push_back({step.at, step.length, root, bass.empty() ? root : ParseSign(std::string(bass)).pitch, tones});
    }
    return out;
}

const Chord& ChordAt(const std::vector<Chord>& chords, double beat) {
    return *std::ranges::find_if(chords, [&](const Chord& c) { return beat < c.at + c.length - .01; });
}

Sign ParseSign(const std::string& text) {
    size_t i = text[0] == '#' || text[0] == 'b' ? 1 : 0;
    if (i >= text.size() || text[i] < '1' || text[i] > '7') throw std::runtime_error("not a note: " + text);
    int pitch = Major[size_t(text[i] - '1')] + (i ? (text[0] == '#' ? 1 : -1) : 0);
    for (i++; i < text.size() && (text[i] == '\'' || text[i] == ','); i++) pitch += text[i] == '\'' ? 12 : -12;
    return {pitch, text.substr(i)};
}

int Neighbour(int pitch, int steps) {
    int octave = int(std::floor(pitch / 12.)), place = pitch - octave * 12;
    int index = int(std::ranges::upper_bound(Five, place) - Five.begin()) - 1;
    if (steps < 0 && Five[size_t(index)] < place) index++;  // from a foreign tone down to the next lower one
    index += steps;
    int turns = int(std::floor(index / 5.));
    return Five[size_t(index - turns * 5)] + 12 * (octave + turns);
}

double FiveTone(int step) {
    return 67 + Neighbour(0, step);
}

}  // namespace Veltrane::Compose
