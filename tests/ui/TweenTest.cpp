#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "ui/Tw.h"

namespace Veltrane::UI {
namespace {

class TweenTest : public testing::Test {
protected:
    void TearDown() override { Scene::Clear(); }
    void Frames(int count) {
        for (int i = 0; i < count; i++) {
            Scene::Update(0.1f);
            Scene::Free();
        }
    }
    Node* node = Scene::Root().AddChild("Owner");
};

TEST_F(TweenTest, EasesReachTheirValues) {
    struct Row {
        Ease ease;
        float quarter, half, end;
    };
    for (Row row : {Row{Ease::Linear, 0.25f, 0.5f, 1},
                    {Ease::OutQuad, 0.4375f, 0.75f, 1},
                    {Ease::OutCubic, 0.578f, 0.875f, 1},
                    {Ease::OutBack, 0.817f, 1.088f, 1},
                    {Ease::InQuad, 0.0625f, 0.25f, 1},
                    {Ease::InOutQuad, 0.125f, 0.5f, 1},
                    {Ease::OutElastic, 0.912f, 1.016f, 1}}) {
        EXPECT_NEAR(Tw::Apply(row.ease, 0.25f), row.quarter, 0.001f) << int(row.ease);
        EXPECT_NEAR(Tw::Apply(row.ease, 0.5f), row.half, 0.001f) << int(row.ease);
        EXPECT_EQ(Tw::Apply(row.ease, 1), row.end) << int(row.ease);
    }
}

TEST_F(TweenTest, StepsWaitEndAndDieWithTheirOwner) {
    std::vector<float> seen;
    int done = 0;
    Tw::Run(
        node, 0.2f, [&](float k) { seen.push_back(k); }, Ease::Linear, 0.1f, [&] { done++; });
    Frames(4);
    EXPECT_EQ(seen, (std::vector<float>{0.5f, 1}));
    EXPECT_EQ(done, 1);

    Tw::Run(
        node, 1, [&](float) { seen.push_back(9); }, Ease::Linear, 0, [&] { done++; });
    node->Destroy();
    Frames(20);
    EXPECT_EQ(seen.back(), 9);  // the node was there until the first frame's end
    EXPECT_EQ(seen.size(), 3u);
    EXPECT_EQ(done, 1);
}

TEST_F(TweenTest, SurvivesWhatStepsDo) {
    Node* other = Scene::Root().AddChild("Other");
    int steps = 0, done = 0;
    Tw::Run(
        other, 1, [&](float) { steps++; }, Ease::Linear, 0, [&] { done++; });
    Tw::Run(
        node, 1, [](float) { throw std::runtime_error("a step that fails"); }, Ease::Linear, 0, [&] { done++; });
    Tw::Run(
        node, 0.1f, [&](float) { Tw::Kill(other); }, Ease::Linear, 0, [&] { Tw::Pop(node, 2, 1); });
    Frames(20);
    EXPECT_EQ(steps, 0);
    EXPECT_EQ(done, 0);
    EXPECT_EQ(node->scale.x, 1);
}

}  // namespace
}  // namespace Veltrane::UI
