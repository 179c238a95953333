#include "../../bench/Allocations.h"
#include "engine/app/App.h"
#include "engine/scene/Scene.h"
#include "rules/RulesFixture.h"
#include "ui/InfoPopup.h"
#include "ui/UIManager.h"
#include "ui/gallery/TrialScreens.h"

namespace Veltrane::UI {
namespace {

TEST_F(Rules, AScreenThatStandsStillCostsNoMemory) {
    App app({.width = 90, .height = 160, .headless = true});
    G::UI = Scene::Root().AddChild("Game")->Add<UIManager>();
    G::UI->Init();
    G::UI->ShowTab<TrialScreen>();
    std::string text;  // too long for the figure that floats below a short one
    for (int line = 0; line < 12; line++) text += "Đứng yên\n";
    G::UI->Open<InfoPopup>("Báo tin", text);
    auto frames = [&](int count) {
        for (int i = 0; i < count; i++) {
            app.Frame(1 / 60.0);
            app.screen.BeginFrame();
            Canvas::Main()->Draw(app.screen);
        }
    };
    frames(400);
    app.Photograph();
    frames(2);
    const size_t before = Allocations;
    frames(20);
    EXPECT_EQ(Allocations, before);
    G::UI = nullptr;
    Scene::Clear();
}

}  // namespace
}  // namespace Veltrane::UI
