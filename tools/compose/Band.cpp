#include "Band.h"

namespace Veltrane::Compose {

static constexpr Patch March{128, 59}, Orchestra{128, 48}, Cymbals{128, 58}, Blocks{1, 115}, Tom{0, 117},
    BassDrum{8, 116};
static const Kit DrumKit{
    {'D', {{March, 37, 1}, {BassDrum, 40, .6}, {March, 39, .8}}},  // great drum with the knock of the stick
    {'d', {{Orchestra, 86, .8}, {Tom, 58, .6}}},                   // middle drum
    {'t', {{Tom, 69, .6}, {March, 85, .6}}},                       // small drum
    {'r', {{March, 63, .8}}},                                      // rim
    {'f', {{Foley::FrameDrum, 0, .5}}},                            // frame drum: middle, edge
    {'e', {{Foley::FrameRim, 0, .4}}},
    {'w', {{Blocks, 59, .7}}},  // wood blocks, low and high
    {'W', {{Blocks, 62, .7}}},
    {'k', {{Foley::Sticks, 0, .4}}},  // clapping sticks, hands
    {'h', {{Foley::Clap, 0, 1}}},
    {'s', {{Foley::Shaker, 0, .09}}},  // bamboo shaker
    {'A', {{Foley::Anvil, 0, .11}}},
    {'c', {{Cymbals, 72, .8}}},  // cymbals: crash, sizzle
    {'z', {{Cymbals, 77, .6}}},
    {'g', {{&Voice::HandGong, 74, .35}}},  // opera gong
    {'H', {{Foley::Heart, 0, .8}}},
    {'T', {{Foley::Rumble, 0, .6}}},    // thunder
    {'u', {{Foley::Footstep, 0, .5}}},  // steps on wood, broom, fan, fallen bowl
    {'x', {{Foley::Broom, 0, .07}}},
    {'v', {{Foley::Fan, 0, .13}}},
    {'o', {{Foley::FallenBowl, 0, .18}}},
    {'p', {{Foley::Drip, 0, .4}}},  // water, bird, breath, steel
    {'q', {{Foley::Songbird, 0, .09}}},
    {'b', {{Foley::Breath, 0, .24}}},
    {'S', {{Foley::Steel, 0, .2}}},
};

// `level` brings a phrase of force .7 to -20 LUFS.
const Player Dizi{.name = "dizi",
                  .voice = &Voice::Dizi,
                  .level = -12,
                  .pan = .12,
                  .room = .3,
                  .lowCut = 250,
                  .low = 69,
                  .high = 91,
                  .breath = 8};
const Player Xiao{.name = "xiao",
                  .voice = &Voice::Xiao,
                  .level = -9.5,
                  .pan = -.1,
                  .room = .4,
                  .lowCut = 200,
                  .low = 64,
                  .high = 88,
                  .breath = 11};
const Player Erhu{
    .name = "erhu", .voice = &Voice::Erhu, .level = -15, .pan = .15, .room = .35, .lowCut = 200, .low = 62, .high = 86};
const Player Suona{.name = "suona",
                   .voice = &Voice::Suona,
                   .level = -18,
                   .pan = -.15,
                   .room = .3,
                   .lowCut = 250,
                   .low = 67,
                   .high = 89,
                   .breath = 9};
const Player Folk{.name = "folk",
                  .voice = &Voice::Folk,
                  .level = -29,
                  .room = .4,
                  .lowCut = 120,
                  .low = 50,
                  .high = 76,
                  .breath = 8,
                  .people = 6};
const Player Guzheng{.name = "guzheng",
                     .voice = &Voice::Guzheng,
                     .level = -8,
                     .pan = -.12,
                     .room = .25,
                     .lowCut = 70,
                     .air = 2,
                     .ring = 1.6,
                     .low = 43,
                     .high = 91};
const Player GuzhengBack{.name = "guzhengBack",
                         .voice = &Voice::Guzheng,
                         .level = -8,
                         .pan = .1,
                         .room = .45,
                         .lowCut = 70,
                         .air = 2,
                         .ring = .3,
                         .low = 43,
                         .high = 91,
                         .backwards = true};
const Player Flageolet{.name = "flageolet",
                       .voice = &Voice::Flageolet,
                       .level = -6,
                       .pan = -.2,
                       .room = .5,
                       .lowCut = 150,
                       .ring = 3,
                       .low = 60,
                       .high = 96};
const Player Pipa{.name = "pipa",
                  .voice = &Voice::Pipa,
                  .level = -3,
                  .pan = .25,
                  .room = .2,
                  .lowCut = 120,
                  .ring = .4,
                  .low = 55,
                  .high = 90};
const Player Konghou{.name = "konghou",
                     .voice = &Voice::Konghou,
                     .level = -5,
                     .pan = .25,
                     .room = .3,
                     .lowCut = 70,
                     .air = 3,
                     .ring = 1.2,
                     .low = 40,
                     .high = 96};
const Player Ruan{
    .name = "ruan", .voice = &Voice::Ruan, .level = -9.5, .room = .1, .lowCut = 45, .ring = .4, .low = 38, .high = 76};
const Player Bell{.name = "bell", .voice = &Voice::Bell, .level = -7.5, .pan = .1, .room = .5, .lowCut = 90, .ring = 6};
const Player ToyBells{
    .name = "toyBells", .voice = &Voice::SmallBell, .level = -4, .pan = .3, .room = .3, .lowCut = 300, .ring = 1};
const Player Chime{
    .name = "chime", .voice = &Voice::Chime, .level = 0, .pan = .35, .room = .5, .lowCut = 300, .ring = 3};
const Player MusicBox{.name = "musicBox",
                      .voice = &Voice::Tine,
                      .level = -4,
                      .pan = -.1,
                      .room = .45,
                      .lowCut = 200,
                      .ring = 1.5,
                      .low = 72,
                      .high = 101};
const Player Bowl{
    .name = "bowl", .voice = &Voice::Bowl, .level = -6.5, .pan = -.25, .room = .5, .lowCut = 90, .ring = 7};
const Player Gong{.name = "gong", .voice = &Voice::Gong, .level = 0, .pan = .1, .room = .4, .lowCut = 40, .ring = 8};
const Player Violins{.name = "violins",
                     .voice = Patch{0, 48, .06},
                     .level = 2,
                     .pan = -.1,
                     .room = .25,
                     .lowCut = 120,
                     .air = 4,
                     .early = .03,
                     .low = 55,
                     .high = 98};
const Player Strings{
    .name = "strings", .voice = Patch{0, 49}, .level = 5, .room = .25, .lowCut = 120, .air = 4, .early = .09};
const Player LowStrings{.name = "lowStrings",
                        .voice = Patch{40, 49},
                        .level = 5.5,
                        .pan = .1,
                        .room = .2,
                        .lowCut = 45,
                        .air = 3,
                        .early = .07,
                        .low = 36,
                        .high = 67};
const Player Spiccato{.name = "spiccato", .voice = Patch{0, 48, .08}, .level = 4, .room = .2, .lowCut = 50, .air = 5};
const Player Pizzicato{.name = "pizzicato",
                       .voice = Patch{0, 45},
                       .level = 8.5,
                       .room = .25,
                       .lowCut = 60,
                       .air = 3,
                       .low = 40,
                       .high = 88};
const Player Tremolo{.name = "tremolo",
                     .voice = Patch{0, 44},
                     .level = 2.5,
                     .room = .3,
                     .lowCut = 120,
                     .air = 3,
                     .early = .03,
                     .low = 43,
                     .high = 90};
const Player Choir{.name = "choir",
                   .voice = Patch{0, 52},
                   .level = 5,
                   .room = .4,
                   .lowCut = 150,
                   .air = 4,
                   .early = .08,
                   .low = 50,
                   .high = 81,
                   .breath = 12};
const Player Horns{.name = "horns",
                   .voice = Patch{0, 60},
                   .level = 1,
                   .pan = -.1,
                   .room = .35,
                   .lowCut = 60,
                   .air = 4,
                   .early = .04,
                   .low = 46,
                   .high = 77,
                   .breath = 9};
const Player Brass{.name = "brass",
                   .voice = Patch{0, 61},
                   .level = 3,
                   .pan = .1,
                   .room = .3,
                   .lowCut = 60,
                   .air = 2,
                   .early = .03,
                   .low = 43,
                   .high = 77,
                   .breath = 9};
const Player Bassoon{.name = "bassoon",
                     .voice = Patch{0, 70, .02},
                     .level = 2,
                     .pan = -.2,
                     .room = .2,
                     .lowCut = 50,
                     .air = 2,
                     .early = .02,
                     .low = 36,
                     .high = 67,
                     .breath = 9};
const Player Drums{.name = "drums", .voice = &DrumKit, .level = 8, .room = .18, .lowCut = 42, .air = 2};
const Player LeftDrums{
    .name = "leftDrums", .voice = &DrumKit, .level = 8, .pan = -.7, .room = .18, .lowCut = 42, .air = 2};
const Player RightDrums{
    .name = "rightDrums", .voice = &DrumKit, .level = 8, .pan = .7, .room = .18, .lowCut = 42, .air = 2};

namespace {

// One singer is exact; several start, tune and stand a little apart.
Stereo Sound(const Singer* singer, const Player& player, const std::vector<Tone>& tones, Random& random) {
    Stereo out;
    for (int i = 0; i < player.people; i++) {
        auto own = tones;
        bool alone = player.people == 1;
        double late = alone ? 0 : .03 + .025 * random.Next(), off = alone ? 0 : .1 * random.Next(),
               side = alone ? 0 : .7 * random.Next();
        for (Tone& tone : own) tone.pitch += off;
        Add(out, Sing(*singer, own, random), late, 1, side);
    }
    return out;
}

// The string is bent up to its tone after a slide, and a long tone is shaken a little.
Curve LeftHand(double from, bool shaken) {
    if (from == 0 && !shaken) return {};
    return [=](double t) {
        double shake = shaken ? .12 * Smooth((t - .25) / .3) * std::sin(Tau * 5.2 * t) * std::exp(-t) : 0;
        return from * (1 - Smooth((t - .03) / .12)) + shake;
    };
}

// Strings lie from left (low) to right (high).
Stereo Sound(const String* string, const Player& player, const std::vector<Tone>& tones, Random& random) {
    Stereo out;
    double before = tones[0].pitch;
    for (auto& tone : tones) {
        Curve bend =
            LeftHand(tone.start == Tone::Slide ? std::clamp(before - tone.pitch, -3., 3.) : 0, tone.length > .5);
        Mono note = Pluck(*string, tone.pitch, tone.force, tone.length + player.ring, random, bend);
        double at = tone.at;
        if (player.backwards) {
            note = Reversed(std::move(note));
            at = std::max(0., at - double(note.size()) / Rate);
        }
        Add(out, note, at, .3, (tone.pitch - 64) / 80);
        before = tone.pitch;
    }
    return out;
}

Stereo Sound(const Shape* shape, const Player& player, const std::vector<Tone>& tones, Random& random) {
    Stereo out;
    for (auto& tone : tones)
        Add(out, Strike(*shape, Hertz(tone.pitch), tone.force, tone.length + player.ring, random), tone.at, .25,
            (tone.pitch - 72) / 40);
    return out;
}

Stereo Sound(Patch patch, const Player&, const std::vector<Tone>& tones, Random&) {
    return Play(patch, tones);
}

// A drum tone's pitch is the letter of its stroke.
Stereo Sound(const Kit* kit, const Player&, const std::vector<Tone>& tones, Random& random) {
    std::map<Patch, std::vector<Tone>> sampled;
    Stereo out;
    for (auto& tone : tones)
        for (auto& [voice, pitch, force] : kit->at(char(tone.pitch))) {
            double at = tone.at + .002 * random.Next(), side = .2 * random.Next(), hit = force * tone.force;
            if (auto* patch = std::get_if<Patch>(&voice))
                sampled[*patch].push_back({at, 0, pitch, hit});
            else if (auto* shape = std::get_if<const Shape*>(&voice))
                Add(out, Strike(**shape, Hertz(pitch), hit, 3, random), at, .4, side);
            else
                Add(out, std::get<Event>(voice)(random), at, .4 * hit, side);
        }
    for (auto& [patch, list] : sampled) Add(out, Play(patch, list));
    return out;
}

}  // namespace

Stereo Render(const Player& player, const std::vector<Tone>& tones, Random& random) {
    Stereo out = std::visit([&](auto v) { return Sound(v, player, tones, random); }, player.voice);
    Filter cut, air;
    cut.High(player.lowCut);
    air.HighShelf(4000, player.air);
    Apply(out, std::array{cut, air},
          Gain(player.level) * Both{std::min(1., 1 - player.pan), std::min(1., 1 + player.pan)});
    return out;
}

}  // namespace Veltrane::Compose
