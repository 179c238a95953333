#include <gtest/gtest.h>

#include "battle/view/UnitFrames.h"

namespace Veltrane::Battle {
namespace {

using namespace UnitFrames;

FrameClip Clip(int frames, int hit, int lead = 0, bool swing = false) {
    FrameClip clip;
    clip.Frames.resize(size_t(frames));
    clip.Hit = hit;
    clip.Lead = lead;
    clip.Swing = swing;
    return clip;
}

TEST(FramesTest, ActionsAreTimedByTheFrameThatHits) {
    FrameClip swung = Clip(10, 6, 3, true), plain = Clip(8, 4), cast = Clip(8, 5);
    struct Row {
        Shown (*play)(const FrameClip&, float, float);
        const FrameClip& clip;
        float dur, t;
        int frame;
        bool ended = false;
    };
    const Row rows[] = {
        {Strike, swung, 0.5f, 0, 0},          {Strike, swung, 0.5f, 0.055f, 3},     {Strike, swung, 0.5f, 0.061f, 3},
        {Strike, swung, 0.5f, 0.14f, 6},      {Strike, swung, 0.5f, 0.24f, 7},      {Strike, swung, 0.5f, 0.49f, 9},
        {Strike, swung, 0.5f, 0.5f, 9, true}, {Strike, plain, 0.4f, 0.05f, 2},      {Strike, plain, 0.4f, 0.119f, 4},
        {Strike, plain, 0.4f, 0.2f, 5},       {Strike, plain, 0.4f, 0.4f, 7, true}, {Windup, cast, 1.5f, 0.7f, 2},
        {Windup, cast, 1.5f, 2.05f, 4},       {Windup, cast, 1.5f, 2.15f, 4, true}, {Release, cast, 0.5f, 0, 5},
        {Release, cast, 0.5f, 0.4f, 7},       {Release, cast, 0.5f, 0.5f, 7, true},
    };
    for (const Row& row : rows) {
        Shown shown = row.play(row.clip, row.t, row.dur);
        EXPECT_EQ(shown.Frame, row.frame) << row.clip.Frames.size() << " frames at " << row.t;
        EXPECT_EQ(shown.Ended, row.ended) << row.clip.Frames.size() << " frames at " << row.t;
    }
}

TEST(FramesTest, HeldPosesSwayBetweenTwoFrames) {
    FrameClip stagger = Clip(8, 5, 2);
    Hold hold = Hold::Of(stagger);
    std::vector<int> sway;
    for (int i = 0; i < 7; i++) sway.push_back(hold.Sway(0.13f * float(i) + 0.01f, 0.13f));
    EXPECT_EQ(sway, (std::vector{2, 3, 4, 5, 4, 3, 2}));
    EXPECT_EQ(hold.Enter(0.34f, 0.35f), 2);
    EXPECT_EQ(hold.Leave(stagger, 0, 0.4f), 5);
    EXPECT_EQ(hold.Leave(stagger, 0.4f, 0.4f), 7);

    for (int frames : {1, 2, 3}) {  // whatever is painted, no frame beyond the last is shown
        FrameClip brief = Clip(frames, frames - 1);
        Hold short_ = Hold::Of(brief);
        for (float t = 0; t < 1; t += 0.07f) {
            EXPECT_LT(std::max({short_.Enter(t, 0.35f), short_.Sway(t, 0.1f), short_.Leave(brief, t, 0.4f)}), frames);
        }
    }
}

}  // namespace
}  // namespace Veltrane::Battle
