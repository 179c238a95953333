/*
 * Tests the engine by running whole frames of one small headless app: input, the order of a frame,
 * pictures, scripts and shader warm-up. The fixture empties the scene around each test and gives
 * it a new canvas, but the app and its clock, pictures and input are shared. A test therefore
 * makes what it needs and finishes work on other threads before its locals go. Results are read
 * from recorded letters, from the event queue or from the pixels of a photograph.
 */
#include "engine/app/App.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include <fstream>

#include "engine/app/Input.h"
#include "engine/app/ScriptPlayer.h"
#include "engine/app/ShaderWarmUp.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/render/Pictures.h"
#include "engine/scene/Scene.h"

namespace Veltrane::Engine {

class AppTest : public testing::Test {
protected:
    // The font is static because DefaultFont keeps its address beyond a single test. The closing
    // frame lets the new canvas go through the app once before a test uses it.
    AppTest() : app(TheApp()) {
        Scene::Clear();
        static Font font(FontFace::Load("/usr/share/fonts/truetype/noto/NotoSerif-Bold.ttf"));
        Label::DefaultFont = &font;
        canvas = Canvas::Make();
        Frames(1);
    }
    ~AppTest() override { Scene::Clear(); }

    void Frames(int count) const {
        for (int i = 0; i < count; i++) app.Frame(1 / 60.0);
    }

    // The image is what takes the tap, so the button needs one even though it has no picture.
    Button* AddButton(const char* caption, Vec2 at, std::function<void()> action) const {
        RectNode* node = canvas->rect.AddChild(caption)->At({0, 0}, at, {300, 100});
        node->Add<Image>()->takesTaps = true;
        node->AddChild("Label")->Stretch()->Add<Label>(caption, 40.f);
        return node->Add<Button>(std::move(action));
    }

    App& app;
    Canvas* canvas;

private:
    // Made on first use and kept for the whole run, so tests must not count on a fresh app.
    static App& TheApp() {
        static App app({.width = 180, .height = 320, .headless = true});
        return app;
    }
};

// One letter for each thing that happens, in the order in which it happens; Worker and the button
// below write to it.
static std::string order;

struct Worker : Component {
    void Start() override { host.Start(Work()); }
    // Writes its letter before it throws, so the record shows that the update ran and the later
    // letters show that the frame went on.
    void Update(float) override {
        order += 'u';
        throw std::runtime_error("a fault in an update");
    }
    void LateUpdate(float) override { order += 'l'; }
    void Settle() override { order += 'e'; }

    // Start begins this, but the first wait puts 's' off to the next frame and the second puts 'f'
    // at that frame's end.
    static Sequence Work() {
        co_await NextFrame{};
        order += 's';
        co_await EndOfFrame{};
        order += 'f';
    }
    SequenceHost host;
};

TEST_F(AppTest, AFrameKeepsItsOrderWhateverFails) {
    order.clear();
    AddButton("Tap", {200, 200}, [] { order += 't'; });
    Scene::Root().AddChild("Worker")->Add<Worker>();
    Input::Add({.kind = InputEvent::Kind::Press, .at = Vec2{200, 200} * canvas->Scale()});
    Frames(1);
    // The press alone is no tap, and the sequence is still waiting, so neither 't' nor 's' and 'f'
    // appear.
    EXPECT_EQ(order, "ule");
    order.clear();
    Input::Add({.kind = InputEvent::Kind::Release, .at = Vec2{200, 200} * canvas->Scale()});
    Frames(1);
    // The release taps before the update; the sequence goes on between Update and LateUpdate, and
    // its last part runs after Settle.
    EXPECT_EQ(order, "tuslef");
}

TEST_F(AppTest, FingersMoveOnceAFrameAndAreAlwaysReleased) {
    using Kind = InputEvent::Kind;
    Input::Add({.kind = Kind::Move, .finger = 3, .at = {1, 1}});
    EXPECT_TRUE(Input::events.empty()) << "a mouse without a pressed button";
    Input::Add({.kind = Kind::Press, .finger = 1});
    Input::Add({.kind = Kind::Press, .finger = 2});
    for (float x : {1.f, 2.f, 3.f}) {
        Input::Add({.kind = Kind::Move, .finger = 1, .at = {x, 0}});
        Input::Add({.kind = Kind::Move, .finger = 2, .at = {0, x}});
    }
    // Two presses and six moves leave four events: each finger's moves merge into one that keeps
    // the last place, (3, 0) and (0, 3).
    ASSERT_EQ(Input::events.size(), 4u);
    EXPECT_EQ(Input::events[2].at, (Vec2{3, 0}));
    EXPECT_EQ(Input::events[3].at, (Vec2{0, 3}));
    Input::ReleaseAll();
    // One cancelled release for each finger still down makes 4 + 2 = 6.
    ASSERT_EQ(Input::events.size(), 6u);
    EXPECT_TRUE(Input::events[5].kind == Kind::Release && Input::events[5].cancelled && Input::events[5].finger == 2);
    Frames(1);
    // The frame has used up the events and no finger is down, so there is nothing left to release.
    Input::ReleaseAll();
    EXPECT_TRUE(Input::events.empty());
}

// Gives every pixel the same red and full alpha, so a test can recognise the picture by one byte.
static Pixels Plain(int side, uint8_t red) {
    Pixels pixels(side, side);
    for (size_t i = 0; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = red, pixels.rgba[i + 3] = 255;
    return pixels;
}

TEST_F(AppTest, ALostContextIsDrawnAnew) {
    AddButton("Đột phá", {540, 900}, {});
    canvas->rect.AddChild("Icon")
        ->At({0, 0}, {540, 500}, {300, 300})
        ->Add<Image>(Pictures::Make("icon", Plain(64, 200)));
    canvas->rect.AddChild("Art")
        ->At({0, 0}, {540, 1500}, {500, 300})
        ->Add<Image>(Pictures::Make("art", Plain(700, 90)));
    Frames(2);
    Pixels before = app.Photograph();
    app.RenewContext();
    Frames(1);
    EXPECT_EQ(before.rgba, app.Photograph().rgba);
    // Two blank photographs would be equal too; the bytes of the icon's red prove that something
    // was drawn.
    EXPECT_GT(std::ranges::count(before.rgba, uint8_t(200)), 1000);
}

TEST_F(AppTest, UnseenPicturesLeaveAndComeBack) {
    auto large = [](uint8_t red) { return Pictures::Add("large", {1500, 1500}, [red] { return Plain(1500, red); }); };
    Sprite first = large(200);
    auto* image = canvas->rect.AddChild("Art")->Stretch()->Add<Image>(first);
    EXPECT_EQ(app.Photograph().At(90, 160)[0], 200);
    ASSERT_TRUE(Pictures::Loaded(first));

    // Keeps hold of the sprites, so that a picture leaves because it is unseen and not because
    // nobody owns it any more.
    std::vector<Sprite> others;
    for (int i = 0; i < 36; i++) {
        image->sprite = others.emplace_back(large(uint8_t(i)));
        app.Photograph();
        // Lets a second pass between photographs, so the first picture has gone unseen for a long
        // while at the end.
        Clock::Advance(1);
    }
    app.Photograph();
    EXPECT_FALSE(Pictures::Loaded(first));
    EXPECT_TRUE(Pictures::Loaded(image->sprite));
    EXPECT_LT(Texture::Bytes(), size_t(340) << 20);
    image->sprite = first;
    // The middle of the 180 by 320 screen shows 200 again, so the loader was asked once more.
    EXPECT_EQ(app.Photograph().At(90, 160)[0], 200);
}

TEST_F(AppTest, ScriptsPlayThePlayer) {
    struct Case {
        const char* script;
        const char* taps;
        const char* problem;
    };
    // An empty problem means that the script must succeed. Remarks and blank lines count as lines,
    // hence ":3:" in the second case. "ff" is one tap by label and one by place, both on the same
    // button.
    const Case cases[] = {
        {"tap \"Free\"\nwait 0.2\ntap 200 200\nexpect \"Free\"\ngone \"Nobody\"", "ff", ""},
        {"# a remark\n\ntap \"Covered\"", "", ":3: a tap on \"Covered\" would meet 'Cover'"},
        {"expect \"Nobody\"", "", ":1: no label shows it"},
        {"hold \"Free\" 0.5\njump 3", "f", ":2: 'jump' is no step"},
        {"drag 200 200 200 900 0.2\ntap 1 2 3", "", ":2: 'tap' wants other words"},
    };
    std::string taps, logged;
    AddButton("Free", {200, 200}, [&] { taps += 'f'; });
    AddButton("Covered", {600, 900}, [&] { taps += 'c'; });
    // Fully transparent yet taking taps, so it blocks the button beneath without hiding it.
    canvas->rect.AddChild("Cover")
        ->At({0, 0}, {600, 900}, {500, 500})
        ->Add<Image>(Sprite(), Color{0, 0, 0, 0})
        ->takesTaps = true;
    Subscription listening = Log::Written.Listen([&](LogLevel, std::string_view line) { logged += line; });
    Path folder = testing::TempDir();
    std::filesystem::current_path(folder);
    const Path program = std::filesystem::read_symlink("/proc/self/exe");
    for (const Case& c : cases) {
        taps.clear();
        logged.clear();
        // The temporary stream closes at the end of this statement, so the script is complete
        // before the player opens it.
        std::ofstream("play.txt") << c.script;
        ScriptPlayer player("play.txt");
        SequenceHost host;
        RunningSequence run = host.Start(player.Play());
        while (!run.Done()) Frames(1);
        EXPECT_EQ(taps, c.taps) << c.script;
        if (*c.problem)
            EXPECT_NE(logged.find(c.problem), logged.npos) << c.script << "\n" << logged;
        else
            EXPECT_EQ(logged, "") << c.script;
        // remove() says whether the file was there: a failed script must leave a picture beside
        // the program, a good one none. It also clears the way for the next case.
        EXPECT_EQ(std::filesystem::remove(program.parent_path() / "play.txt.failed.png"), *c.problem != 0);
    }
}

TEST_F(AppTest, AFigureKeepsItsPoseUntilTheNextCanBeDrawn) {
    Sprite shown = Pictures::Make("shown", Plain(64, 200)),
           next = Pictures::Add("next", {64, 64}, [] { return Plain(64, 90); });
    app.Photograph();
    EXPECT_FALSE(Pictures::CanFollow(shown, next));
    Frames(2);
    // Two frames without a photograph are enough for the answer to change, or a figure that nobody
    // draws would wait for ever.
    EXPECT_TRUE(Pictures::CanFollow(shown, next)) << "frames that nobody draws bring no pictures";
    app.Photograph();
    EXPECT_TRUE(Pictures::Loaded(next));
}

TEST_F(AppTest, WhatIsMissedOnTheScreenOvertakesWhatWasAskedAhead) {
    app.Photograph();
    std::atomic<bool> open = false;
    std::atomic<int> begun = 0, place = 0;
    auto slow = [&] {
        begun++;
        open.wait(false);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return Plain(8, 0);
    };
    std::vector<Sprite> ahead;
    // The jobs that get a worker block on open, so the rest are still queued when the missed
    // picture is asked for.
    for (int i = 0; i < 60; i++) Pictures::Load(ahead.emplace_back(Pictures::Add("ahead", {8, 8}, slow)));
    // Notes how many of the 60 had begun when its own turn came. Were it served last, that would
    // be 60.
    Sprite missed = Pictures::Add("missed", {700, 700}, [&] { return place = begun.load(), Plain(700, 0); });
    EXPECT_FALSE(missed.Find());
    open = true;
    open.notify_all();
    Pictures::FinishAll();
    EXPECT_LT(place, 50);
    EXPECT_EQ(Pictures::Opacity(missed), 1) << "a photograph shows no fading";
}

TEST_F(AppTest, APictureThatNobodyWantsEndsWhileItsPixelsAreStillRead) {
    app.Photograph();
    std::atomic<bool> begun = false, open = false;
    Sprite dropped = Pictures::Add("dropped", {8, 8}, [&] {
        begun = true;
        begun.notify_all();
        open.wait(false);
        return Plain(8, 0);
    });
    Pictures::Load(dropped);
    // Waits until the worker is inside the loader; dropping the sprite sooner would not test a
    // picture in the middle of being read.
    begun.wait(false);
    // The old sprite is a temporary that dies with this statement, which leaves just the weak
    // pointer.
    const std::weak_ptr<Picture> picture = std::exchange(dropped, {}).picture;
    EXPECT_TRUE(picture.expired()) << "else its texture ends on the worker";
    open = true;
    open.notify_all();
    // The loader uses begun and open by reference, so it must end before they do.
    Pictures::FinishAll();
}

TEST_F(AppTest, WarmingTheShadersLeavesThePictureAsItIs) {
    AddButton("Đột phá", {540, 900}, {});
    Frames(2);
    Pixels before = app.Photograph();
    SequenceHost host;
    host.Start(WarmUpShaders(&app.screen));
    Frames(45);
    // Reads the screen itself first, as a new photograph would draw over whatever the warm-up had
    // left there.
    EXPECT_EQ(before.rgba, app.screen.Read().rgba);
    EXPECT_EQ(before.rgba, app.Photograph().rgba);
}

}  // namespace Veltrane::Engine
