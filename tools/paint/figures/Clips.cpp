/*
 * Builds the clips of man and woman out of hand-set body poses. A Manner holds the poses and
 * stride of one of them; Battle and Home set these on timed keys, Steps works out walking and
 * running from a foot curve, and Stills adds a portrait and a seated clip. AllOf joins the lists,
 * ClipsOf builds both on first use and keeps them, and ClipOf finds a clip by name. In poses y
 * grows downwards, so a lifted foot or a raised hand has a smaller y. Key times run from 0 to 1
 * within a clip.
 */
#include "Clips.h"

#include <stdexcept>

namespace Veltrane::Figures {

namespace {

// x is positive ahead, y is 0 on the ground and negative in the air, and toe is the tilt of the
// foot.
struct Foot {
    float x, y, toe;
};

// One foot over a step cycle: on the ground for `duty` of the time, then lifted forward.
Foot Gait(float phase, float stride, float lift, float duty, float kick) {
    // Wraps any phase into 0 to 1, so the far foot can ask for 1.375 and get 0.375.
    phase -= std::floor(phase);
    // duty must lie strictly between 0 and 1, since each branch divides by its own share of the
    // cycle.
    if (phase < duty) {
        // On the ground the foot goes back from stride to -stride at an even rate, as the ground
        // does under a body of steady speed; easing here would make the feet slip. The toe uses t
        // squared, so the heel comes up late.
        float t = phase / duty;
        return {Mix(stride, -stride, t), 0, Mix(-0.25f, 0.55f, t * t)};
    }
    // For duty 0.55 and lift 10, phase 0.775 gives t = 0.5 and up = 1: the foot passes x = 0 at a
    // height of 10 * 1.05 = 10.5 if kick is 0.
    float t = (phase - duty) / (1 - duty), up = std::sin(t * Pi);
    // The eased path starts and ends exactly where the ground half ends and starts. kick holds the
    // foot back early in the swing and is zero at both ends, so it causes no jump in x.
    return {Mix(-stride, stride, t * t * (3 - 2 * t)) - kick * up * (1 - t), -lift * up * (1.3f - 0.5f * t),
            Mix(0.9f, -0.35f, Smooth(0.2f, 0.9f, t))};
}

// Steps the legs through eight keys on top of an upper-body pose.
std::vector<Key> Steps(Pose base, float stride, float lift, float duty, float kick, float bounce, float swing) {
    std::vector<Key> k;
    // Keys fall at 0, 0.125 and so on up to 0.875. There is none at 1, because these clips loop
    // and 1 is the same moment as 0.
    for (int i = 0; i < 8; i++) {
        float t = i / 8.f;
        // The far foot runs half a cycle apart from the near one. With duty 0.55 both are down for
        // t from 0 to 0.05 and 0.5 to 0.55, a walk; with 0.36 both are up from 0.36 to 0.5 and
        // 0.86 to 1, a run.
        Foot n = Gait(t, stride, lift, duty, kick), f = Gait(t + 0.5f, stride, lift, duty, kick);
        // Feet and toes of the base are overwritten below, so a base pose need not set them; hips,
        // hands and nod are added to.
        Pose p = base;
        p.nearFootX = n.x;
        p.nearFootY = n.y;
        p.nearToe = n.toe;
        p.farFootX = f.x;
        p.farFootY = f.y;
        p.farToe = f.toe;
        // Two dips per cycle, lowest in the middle of each foot's time on the ground: for duty
        // 0.55 at t = 0.275 and 0.775.
        p.hipY += bounce * std::cos(4 * Pi * (t - duty * 0.5f));
        // The far hand is furthest forward at t = 0, together with the near foot, so arm and leg
        // swing crosswise. The near hand moves the other way by less than a third as much.
        p.farHandX += swing * std::cos(2 * Pi * t);
        p.nearHandX -= 0.3f * swing * std::cos(2 * Pi * t);
        p.nod += 0.03f * std::sin(4 * Pi * t);
        k.push_back({t, p});
    }
    return k;
}

// Works on a copy, so the source pose stays as it was. The values replace the fields and are not
// added to them; if a field is listed twice, the later value stands.
Pose With(Pose p, std::initializer_list<std::pair<float Pose::*, float>> changes) {
    for (auto& [field, value] : changes) p.*field = value;
    return p;
}

using P = Pose;

// What man and woman do differently: how they stand, walk, run, and draw back for a blow.
struct Manner {
    // Battle and Home both start from stand, breath is the middle key of idle, and stroll and
    // sprint are bases for Steps.
    Pose stand, breath, stroll, sprint;
    // These go in pairs, a wind-up and the blow that follows: highGuard and cutDown, lowGuard and
    // cutUp, drawn and lunge, coil and whirl, gather and release.
    Pose highGuard, cutDown, lowGuard, cutUp, drawn, lunge, coil, whirl, gather, release;
    // stride is half the ground a foot covers in a walking step; running takes it times 1.5 and
    // has a bounce of its own.
    float stride, bounce;
};

// He stands broad and low and throws his weight into the blade.
Manner ManOf() {
    Manner m;
    // Fields left out keep the defaults of Pose, and those given must follow the order in which
    // Pose declares them. Nearly every battle clip starts or ends here, so a change shows in all
    // of them.
    m.stand = {.hipX = -2,
               .hipY = 3,
               .lean = 0.03f,
               .nod = 0.02f,
               .nearHandX = -12,
               .nearHandY = 43,
               .farHandX = 15,
               .farHandY = 35,
               .nearFootX = -24,
               .nearToe = 0,
               .farFootX = 22,
               .blade = 0.62f};
    // The values are absolute: if the stand's hip height changes, this one must follow, or the
    // breath grows or turns round. Here the hips sink by 2.5.
    m.breath = With(m.stand,
                    {{&P::hipY, 5.5f}, {&P::nearHandY, 44}, {&P::farHandY, 33}, {&P::blade, 0.68f}, {&P::nod, 0.05f}});
    // No feet are set, since Steps supplies them.
    m.stroll = {.lean = 0.07f, .nearHandX = -8, .nearHandY = 44, .farHandX = 6, .farHandY = 42, .blade = 0.85f};
    m.sprint = {.hipX = 8,
                .hipY = 5,
                .lean = 0.42f,
                .nod = -0.24f,
                .nearHandX = -38,
                .nearHandY = 29,
                .farHandX = 14,
                .farHandY = 30,
                .blade = 2.9f};
    // The near hand goes up to -38 and behind the body, which gives the cut 52 down and 66 forward
    // to travel.
    m.highGuard = {.hipX = -10,
                   .hipY = 12,
                   .lean = -0.16f,
                   .nearHandX = -20,
                   .nearHandY = -38,
                   .farHandX = 38,
                   .farHandY = 6,
                   .nearFootX = -34,
                   .farFootX = 26,
                   .blade = -2.5f};
    // trail is 1 in the four blows cutDown, cutUp, lunge and whirl; Battle sets it back to 0 for
    // the follow-through of the first three.
    m.cutDown = {.hipX = 22,
                 .hipY = 20,
                 .lean = 0.4f,
                 .nearHandX = 46,
                 .nearHandY = 14,
                 .farHandX = -32,
                 .farHandY = 16,
                 .nearFootX = -50,
                 .nearToe = 0.3f,
                 .farFootX = 52,
                 .blade = 0.25f,
                 .trail = 1};
    // Hips and hand sink before the rising cut: the hips then go from 26 to -14 and the hand from
    // 36 to -22.
    m.lowGuard = {.hipX = -6,
                  .hipY = 26,
                  .lean = 0.34f,
                  .nearHandX = -30,
                  .nearHandY = 36,
                  .farHandX = 28,
                  .farHandY = 18,
                  .nearFootX = -40,
                  .farFootX = 32,
                  .blade = 2.6f};
    // Both feet have a negative y, so the cut carries him off the ground.
    m.cutUp = {.hipX = 14,
               .hipY = -14,
               .lean = -0.12f,
               .nearHandX = 42,
               .nearHandY = -22,
               .farHandX = -28,
               .farHandY = 28,
               .nearFootX = -24,
               .nearFootY = -6,
               .nearToe = 0.8f,
               .farFootX = 30,
               .farFootY = -12,
               .farToe = 0.5f,
               .blade = -0.7f,
               .trail = 1};
    // The blade is already almost at the angle of the lunge, -0.02 against 0, so the thrust runs
    // along its own line and does not swing.
    m.drawn = {.hipX = -26,
               .hipY = 20,
               .lean = -0.04f,
               .nearHandX = -32,
               .nearHandY = 12,
               .farHandX = 42,
               .farHandY = 6,
               .nearFootX = -48,
               .farFootX = 12,
               .blade = -0.02f};
    // The feet stand 132 apart, against 46 in the stand, and the hips drop to 30 to go with it.
    m.lunge = {.hipX = 6,
               .hipY = 30,
               .lean = 0.44f,
               .nod = -0.22f,
               .nearHandX = 50,
               .nearHandY = 2,
               .farHandX = -42,
               .farHandY = 4,
               .nearFootX = -84,
               .nearToe = 0.4f,
               .farFootX = 48,
               .blade = 0,
               .trail = 1};
    // The sword hand waits at -32 and comes round to 46 in the whirl.
    m.coil = {.hipX = -4,
              .hipY = 24,
              .lean = 0.14f,
              .nearHandX = -32,
              .nearHandY = 20,
              .farHandX = 22,
              .farHandY = 10,
              .nearFootX = -36,
              .farFootX = 30,
              .blade = 2.9f};
    // Both feet are off the ground, because Battle holds this pose while the body turns.
    m.whirl = {.hipX = 4,
               .hipY = -6,
               .lean = 0.06f,
               .nearHandX = 46,
               .nearHandY = 10,
               .farHandX = -38,
               .farHandY = 8,
               .nearFootX = -24,
               .nearFootY = -8,
               .nearToe = 0.6f,
               .farFootX = 26,
               .farFootY = -14,
               .farToe = 0.4f,
               .blade = 0.05f,
               .trail = 1};
    // spark grows from 0.6 here to 1 in the release.
    m.gather = {.hipY = 10,
                .lean = -0.05f,
                .nearHandX = -10,
                .nearHandY = 40,
                .farHandX = 8,
                .farHandY = 14,
                .nearFootX = -26,
                .farFootX = 24,
                .blade = 1.3f,
                .spark = 0.6f};
    m.release = {.hipX = 8,
                 .hipY = 6,
                 .lean = 0.16f,
                 .nearHandX = -28,
                 .nearHandY = 28,
                 .farHandX = 46,
                 .farHandY = -12,
                 .nearFootX = -34,
                 .farFootX = 28,
                 .blade = 2.5f,
                 .spark = 1};
    m.stride = 27;
    m.bounce = 2;
    return m;
}

// She stands straight with the sword behind her arm and two fingers before her heart; she strikes from one leg, like a
// crane.
Manner WomanOf() {
    Manner m;
    // Her feet are 18 apart where his are 46, and the hips stay at 0, which gives the narrow,
    // upright stand.
    m.stand = {.hipX = -4,
               .hipY = 0,
               .lean = -0.05f,
               .nod = 0.06f,
               .nearHandX = -10,
               .nearHandY = 40,
               .farHandX = 20,
               .farHandY = 12,
               .nearFootX = -7,
               .farFootX = 11,
               .blade = -1.86f};
    // Hips sink by 1.8 and the hands move by 1 and 2; as with the man, these are absolute values
    // tied to the stand above.
    m.breath = With(m.stand,
                    {{&P::hipY, 1.8f}, {&P::nearHandY, 41}, {&P::farHandY, 10}, {&P::nod, 0.09f}, {&P::blade, -1.82f}});
    m.stroll = {.lean = 0.0f, .nearHandX = -14, .nearHandY = 38, .farHandX = 14, .farHandY = 22, .blade = -2.0f};
    m.sprint = {.hipX = 8,
                .hipY = 2,
                .lean = 0.3f,
                .nod = -0.12f,
                .nearHandX = -40,
                .nearHandY = 18,
                .farHandX = 30,
                .farHandY = 14,
                .blade = 3.25f};
    // The far foot is lifted by 34, so she waits on the near leg; the cut then puts the far foot
    // down ahead and lifts the near one behind.
    m.highGuard = {.hipX = -6,
                   .hipY = -6,
                   .lean = -0.1f,
                   .nearHandX = -12,
                   .nearHandY = -46,
                   .farHandX = 44,
                   .farHandY = -4,
                   .nearFootX = -6,
                   .farFootX = 16,
                   .farFootY = -34,
                   .farToe = 0.7f,
                   .blade = -0.5f};
    m.cutDown = {.hipX = 20,
                 .hipY = 8,
                 .lean = 0.44f,
                 .nod = -0.1f,
                 .nearHandX = 46,
                 .nearHandY = 12,
                 .farHandX = -44,
                 .farHandY = -12,
                 .nearFootX = -62,
                 .nearFootY = -18,
                 .nearToe = 1.1f,
                 .farFootX = 26,
                 .blade = 0.3f,
                 .trail = 1};
    m.lowGuard = {.hipX = -10,
                  .hipY = 14,
                  .lean = 0.16f,
                  .nearHandX = -34,
                  .nearHandY = 28,
                  .farHandX = 40,
                  .farHandY = -6,
                  .nearFootX = -18,
                  .farFootX = 34,
                  .farToe = -0.4f,
                  .blade = 2.3f};
    // Here both feet leave the ground, the far one by 44, and the hips rise to -26 from 14 in the
    // low guard.
    m.cutUp = {.hipX = 12,
               .hipY = -26,
               .lean = -0.2f,
               .nearHandX = 36,
               .nearHandY = -34,
               .farHandX = -42,
               .farHandY = 14,
               .nearFootX = -18,
               .nearFootY = -14,
               .nearToe = 1.1f,
               .farFootX = 16,
               .farFootY = -44,
               .farToe = 0.7f,
               .blade = -0.9f,
               .trail = 1};
    m.drawn = {.hipX = -16,
               .hipY = -2,
               .lean = -0.08f,
               .nearHandX = -26,
               .nearHandY = -8,
               .farHandX = 46,
               .farHandY = 0,
               .nearFootX = -14,
               .farFootX = 14,
               .farFootY = -30,
               .farToe = 0.6f,
               .blade = 0.05f};
    // The near leg stretches out behind at a height of 34 while the far foot carries her, and the
    // strong lean is offset by a nod the other way.
    m.lunge = {.hipX = 16,
               .hipY = 14,
               .lean = 0.62f,
               .nod = -0.4f,
               .nearHandX = 49,
               .nearHandY = -4,
               .farHandX = -46,
               .farHandY = -6,
               .nearFootX = -74,
               .nearFootY = -34,
               .nearToe = 1.3f,
               .farFootX = 24,
               .blade = -0.04f,
               .trail = 1};
    m.coil = {.hipX = -4,
              .hipY = 10,
              .lean = 0.08f,
              .nearHandX = -30,
              .nearHandY = 16,
              .farHandX = 16,
              .farHandY = -8,
              .nearFootX = -12,
              .farFootX = 20,
              .blade = 3.0f};
    // Like his whirl this one is airborne, with the far foot drawn up by 40.
    m.whirl = {.hipX = 4,
               .hipY = -16,
               .lean = 0.02f,
               .nearHandX = 46,
               .nearHandY = 2,
               .farHandX = -44,
               .farHandY = -8,
               .nearFootX = -4,
               .nearFootY = -10,
               .nearToe = 0.7f,
               .farFootX = 14,
               .farFootY = -40,
               .farToe = 0.8f,
               .blade = -0.02f,
               .trail = 1};
    m.gather = {.hipY = 2,
                .lean = -0.1f,
                .nearHandX = -24,
                .nearHandY = 32,
                .farHandX = 14,
                .farHandY = 0,
                .nearFootX = -6,
                .farFootX = 10,
                .blade = -1.8f,
                .spark = 0.6f};
    m.release = {.hipX = 4,
                 .hipY = -8,
                 .lean = -0.02f,
                 .nearHandX = -36,
                 .nearHandY = 18,
                 .farHandX = 40,
                 .farHandY = -28,
                 .nearFootX = -10,
                 .farFootX = 16,
                 .farFootY = -26,
                 .farToe = 0.6f,
                 .blade = 2.7f,
                 .spark = 1};
    // Shorter and smoother steps than his 27 and 2, in keeping with the narrow stand.
    m.stride = 20;
    m.bounce = 1.2f;
    return m;
}

// Each blow has the same build: stand, wind-up, strike, follow-through, stand. A pose given at two
// times in a row is held between them.
std::vector<Clip> Battle(const Manner& m) {
    // The & belongs to s alone; rested is a pose of its own, the stand after a full turn.
    const Pose &s = m.stand, rested = With(s, {{&P::turn, 1}});
    // The cut carried to its end, with the hand drawn in and down, the blade lower and the trail
    // off.
    Pose through = With(m.cutDown, {{&P::nearHandX, 22}, {&P::nearHandY, 42}, {&P::blade, 1.15f}, {&P::trail, 0}});
    Pose over = With(m.cutUp, {{&P::nearHandX, 6}, {&P::nearHandY, -47}, {&P::blade, -1.9f}, {&P::trail, 0}});
    // whirled keeps the trail of the whirl, as the blade still cuts during the turn; landed takes
    // the end of the downward cut with the turn kept.
    Pose lunged = With(m.lunge, {{&P::trail, 0}}), whirled = With(m.whirl, {{&P::turn, 1}}),
         landed = With(through, {{&P::turn, 1}});
    Pose side = With(m.coil, {{&P::nearHandX, -34}, {&P::nearHandY, 4}, {&P::blade, -2.8f}});
    // The plain attack borrows the downward cut but sinks only 0.6 as deep: hips at 12 for him
    // instead of 20, and at 4.8 for her instead of 8.
    Pose sweep = With(m.cutDown,
                      {{&P::hipY, m.cutDown.hipY * 0.6f}, {&P::nearHandX, 48}, {&P::nearHandY, 6}, {&P::blade, -0.1f}});
    Pose swept = With(sweep, {{&P::nearHandX, 34}, {&P::nearHandY, 30}, {&P::blade, 0.55f}, {&P::trail, 0}});
    // The poses of pain and falling do not come from the Manner, so man and woman share them.
    Pose hurt{.hipX = -18,
              .hipY = 10,
              .lean = -0.36f,
              .nod = 0.4f,
              .nearHandX = 18,
              .nearHandY = 34,
              .farHandX = 30,
              .farHandY = -2,
              .nearFootX = -34,
              .farFootX = 10,
              .farFootY = -8,
              .farToe = -0.4f,
              .blade = 0.9f};
    // Between two hurt keys in the stagger this brings the body partly upright and the far foot
    // down, so it sways and does not freeze.
    Pose reel = With(hurt, {{&P::hipX, -12}, {&P::hipY, 14}, {&P::lean, -0.2f}, {&P::nod, 0.15f}, {&P::farFootY, 0}});
    Pose knees{.hipX = -6,
               .hipY = 44,
               .lean = 0.3f,
               .nod = 0.5f,
               .nearHandX = 8,
               .nearHandY = 44,
               .farHandX = 16,
               .farHandY = 42,
               .nearFootX = -46,
               .nearToe = 1.2f,
               .farFootX = 22,
               .blade = 0.9f};
    // Hands and feet stay as in the kneeling pose; the body folds forward and down over them.
    Pose lying = With(knees, {{&P::hipY, 62}, {&P::lean, 1.0f}, {&P::nod, 0.6f}, {&P::hipX, 6}});
    // Looped clips have no key at 1, while the others run to 1 and come back to the stand, so idle
    // can follow without a jump. Death is the exception and stays lying. In atk_slash the guard is
    // held from 0.25 to 0.34 and the blow lands at 0.46, which is 0.072 of its 0.6 seconds.
    // atk_spin ends on rested, since going back to plain s would undo the turn.
    return {
        {"idle", 18, 2.0f, true, {{0, s}, {0.5f, m.breath}}, Mood::Calm, 0, 0, 0, 13},
        {"walk", 12, 0.96f, true, Steps(m.stroll, m.stride, 10, 0.55f, 0, m.bounce, 10), Mood::Calm, 0.25f},
        {"run", 12, 0.6f, true, Steps(m.sprint, m.stride * 1.5f, 24, 0.36f, 16, 4, 12), Mood::Fierce, 1.1f},
        {"attack",
         11,
         0.5f,
         false,
         {{0, s}, {0.22f, side}, {0.32f, side}, {0.46f, sweep}, {0.6f, swept}, {0.76f, swept}, {1, s}},
         Mood::Fierce,
         0.5f,
         3,
         5},
        {"atk_slash",
         13,
         0.6f,
         false,
         {{0, s},
          {0.25f, m.highGuard},
          {0.34f, m.highGuard},
          {0.46f, m.cutDown},
          {0.6f, through},
          {0.78f, through},
          {1, s}},
         Mood::Shout,
         0.5f,
         4,
         6},
        {"atk_rise",
         13,
         0.6f,
         false,
         {{0, s}, {0.25f, m.lowGuard}, {0.34f, m.lowGuard}, {0.46f, m.cutUp}, {0.6f, over}, {0.75f, over}, {1, s}},
         Mood::Shout,
         0.5f,
         4,
         6},
        {"atk_thrust",
         13,
         0.6f,
         false,
         {{0, s}, {0.26f, m.drawn}, {0.36f, m.drawn}, {0.46f, m.lunge}, {0.58f, lunged}, {0.74f, lunged}, {1, s}},
         Mood::Fierce,
         0.5f,
         4,
         6},
        {"atk_spin",
         16,
         0.8f,
         false,
         {{0, s},
          {0.2f, m.coil},
          {0.28f, m.coil},
          {0.36f, m.whirl},
          {0.68f, whirled},
          {0.78f, landed},
          {0.86f, landed},
          {1, rested}},
         Mood::Shout,
         0.3f,
         4,
         7},
        {"cast",
         14,
         0.9f,
         false,
         {{0, s}, {0.3f, m.gather}, {0.42f, m.gather}, {0.55f, m.release}, {0.78f, m.release}, {1, s}},
         Mood::Fierce,
         0.5f,
         5,
         9},
        {"stagger",
         10,
         0.6f,
         false,
         {{0, s}, {0.22f, hurt}, {0.45f, reel}, {0.62f, hurt}, {1, s}},
         Mood::Pain,
         0,
         2,
         6},
        {"death",
         14,
         1.1f,
         false,
         {{0, s}, {0.14f, hurt}, {0.4f, knees}, {0.5f, knees}, {0.7f, lying}, {1, lying}},
         Mood::Pain,
         0,
         0,
         0,
         -1,
         false,
         true,
         0.5f},
    };
}

// The hero at home: no sword in the hand, and the hands tell what he does.
std::vector<Clip> Home(const Manner& m) {
    // Feet and hips come from the stand, so each keeps the own stance at home too.
    Pose s =
        With(m.stand, {{&P::nearHandX, -4}, {&P::nearHandY, 46}, {&P::farHandX, 8}, {&P::farHandY, 44}, {&P::lean, 0}});
    Pose b = With(s, {{&P::hipY, s.hipY + 2}, {&P::nod, 0.07f}});
    // Sets all seven fields each time. The hips default to 2 for both, not to the 3 or 0 of their
    // stands.
    auto hands = [&](float nx, float ny, float fx, float fy, float lean = 0, float hipY = 2, float nod = 0) {
        return With(s, {{&P::nearHandX, nx},
                        {&P::nearHandY, ny},
                        {&P::farHandX, fx},
                        {&P::farHandY, fy},
                        {&P::lean, lean},
                        {&P::hipY, hipY},
                        {&P::nod, nod}});
    };
    // Pairs such as wave and waveOut or stir and stirOut differ slightly, and switching between
    // them makes the motion.
    Pose wave = hands(-4, 46, 30, -36), waveOut = hands(-4, 46, 42, -26), joined = hands(38, 14, 14, 12, 0.05f),
         bow = hands(36, 12, 12, 10, 0.5f, 6, 0.3f), crouch = hands(-10, 40, 10, 38, 0.15f, 14),
         up = hands(-22, -42, 24, -42, -0.1f, -8, -0.2f), yawn = hands(-12, -46, 14, -46, -0.16f, -4, -0.25f),
         stir = hands(26, 26, 22, 30, 0.18f, 4, 0.2f), stirOut = hands(34, 22, 30, 26, 0.18f, 4, 0.2f),
         bowl = hands(32, 12, 10, 14, 0.04f, 2, 0.1f), bite = hands(30, -2, 10, 12, -0.02f, 2, -0.05f);
    // Everything made here starts as unarmed and not looped; the few exceptions are set by index
    // further down.
    auto act = [&](const char* name, int frames, float seconds, std::vector<Key> k, Mood mood) {
        Clip c{name, frames, seconds, false, std::move(k), mood};
        c.armed = false;
        return c;
    };
    // The order matters, because the lines after the list pick clips by position: 0 idle, 1 walk,
    // 6 cook, 7 eat. Add new ones at the end or adjust those numbers.
    std::vector<Clip> all = {
        act("home_idle", 20, 2.0f, {{0, s}, {0.5f, b}}, Mood::Smile),
        act("home_walk", 12, 0.96f, Steps(With(s, {{&P::lean, 0.05f}}), m.stride, 10, 0.55f, 0, m.bounce, 12),
            Mood::Calm),
        act("home_wave", 12, 1.0f,
            {{0, s}, {0.2f, wave}, {0.35f, waveOut}, {0.5f, wave}, {0.65f, waveOut}, {0.8f, wave}, {1, s}},
            Mood::Smile),
        act("home_salute", 12, 1.1f, {{0, s}, {0.22f, joined}, {0.45f, bow}, {0.65f, bow}, {0.82f, joined}, {1, s}},
            Mood::Calm),
        act("home_cheer", 12, 0.8f, {{0, s}, {0.2f, crouch}, {0.42f, up}, {0.62f, up}, {0.8f, crouch}, {1, s}},
            Mood::Smile),
        act("home_stretch", 12, 1.2f, {{0, s}, {0.3f, yawn}, {0.7f, yawn}, {1, s}}, Mood::Closed),
        act("home_cook", 8, 0.5f, {{0, stir}, {0.5f, stirOut}, {1, stir}}, Mood::Calm),
        act("home_eat", 8, 0.5f, {{0, bowl}, {0.45f, bite}, {1, bowl}}, Mood::Smile),
    };
    // Only these two lack a key at 1. Cooking and eating are not marked as loops, but begin and
    // end on the same pose, so they can be repeated without a jump.
    all[0].loop = all[1].loop = true;
    all[0].blink = 13;
    all[1].wind = 0.25f;
    all[6].holds = Holds::Ladle;
    all[7].holds = Holds::Bowl;
    return all;
}

std::vector<Clip> Stills(bool female) {
    Pose poise = female ? Pose{.hipX = -3,
                               .lean = -0.04f,
                               .nod = 0.05f,
                               .nearHandX = -12,
                               .nearHandY = 38,
                               .farHandX = 22,
                               .farHandY = 6,
                               .nearFootX = -6,
                               .farFootX = 12,
                               .blade = -1.9f}
                        : Pose{.hipX = -2,
                               .hipY = 3,
                               .lean = 0.02f,
                               .nearHandX = -24,
                               .nearHandY = 34,
                               .farHandX = 16,
                               .farHandY = 30,
                               .nearFootX = -25,
                               .farFootX = 23,
                               .blade = 0.9f};
    // Shared by both; the hips at 74 are lower than in any other pose here, even lying at 62.
    Pose lotus{.hipY = 74,
               .lean = -0.02f,
               .nod = 0.06f,
               .nearHandX = 20,
               .nearHandY = 42,
               .farHandX = 5,
               .farHandY = 42,
               .spark = 0};
    // Breathing lifts the hips by 2.5 at the half and lets them sink again as the clip loops.
    Clip sit{"cultivate", 20, 2.4f, true, {{0, lotus}, {0.5f, With(lotus, {{&P::hipY, 71.5f}})}}, Mood::Closed};
    sit.seated = true;
    sit.armed = false;
    return {{"portrait", 1, 1.6f, true, {{0, poise}}, Mood::Smile, 0.45f}, sit};
}

// Gives 21 clips: 11 for battle, 8 for home and 2 stills. Names must differ across the three
// lists, as ClipOf takes the first match.
std::vector<Clip> AllOf(const Manner& m, bool female) {
    std::vector<Clip> all = Battle(m);
    for (const auto& more : {Home(m), Stills(female)}) all.insert(all.end(), more.begin(), more.end());
    return all;
}

}  // namespace

const std::vector<Clip>& ClipsOf(bool female) {
    // Both lists are made once, on the first call, whichever is asked for. They live until the
    // program ends, so references to their clips stay valid.
    static const std::vector<Clip> man = AllOf(ManOf(), false), woman = AllOf(WomanOf(), true);
    return female ? woman : man;
}

// Looks for the exact name, in order through the list, and returns a reference into it, not a
// copy.
const Clip& ClipOf(bool female, const std::string& name) {
    for (const Clip& c : ClipsOf(female))
        if (c.name == name) return c;
    throw std::invalid_argument("no such pose: " + name);
}

}  // namespace Veltrane::Figures
