#include <gtest/gtest.h>

#include "core/G.h"
#include "core/Loc.h"
#include "engine/canvas/Canvas.h"
#include "engine/scene/Scene.h"
#include "save/SaveManager.h"
#include "ui/ButtonFX.h"
#include "ui/UISkin.h"
#include "ui/UITextScale.h"

namespace Veltrane::UI {
namespace {

class UIKitTest : public testing::Test {
protected:
    UIKitTest() {
        G::SaveMgr = save.get();
        Loc::UseForTests("vi");
    }
    ~UIKitTest() override {
        G::SaveMgr = nullptr;
        Scene::Clear();
    }

    std::unique_ptr<SaveManager> save = SaveManager::InMemory();
    RectNode* root = &Canvas::Make()->rect;
};

Label* LabelOf(Button* b) {
    return b->rect.Find("Label")->Get<Label>();
}

TEST_F(UIKitTest, ButtonsWearWhatFitsTheirSize) {
    struct Row {
        Btn style;
        float w, h;
        const char* face;
        Insets room;
    };
    for (const Row& row : {Row{Btn::Primary, 400, 100, "btn_primary", {28.57f, 7, 28.57f, 9}},
                           {Btn::Primary, 400, 83, "btn_s_primary", {15.29f, 5.81f, 15.29f, 7.47f}},
                           {Btn::Primary, 240, 90, "btn_s_primary", {16.58f, 6.3f, 16.58f, 8.1f}},
                           {Btn::Red, 100, 83, "btn_red", {23.71f, 5.81f, 23.71f, 7.47f}},
                           {Btn::Gold, 400, 100, "btn_primary", {28.57f, 7, 28.57f, 9}},
                           {Btn::Paper, 400, 100, "rr22_EFDDB5FF_0E1020FF_3_B38E55FF_9_FFF6DEFF", {10, 4, 10, 12}}}) {
        Button* button = UIKit::Button(root, "Nhận", row.style, nullptr, row.w, row.h);
        EXPECT_EQ(button->rect.Get<Image>()->sprite.name, row.face) << row.w << " x " << row.h;
        const Insets room = LabelOf(button)->rect.InsetsFromAnchors();
        EXPECT_NEAR(room.left, row.room.left, 0.01f) << row.face;
        EXPECT_NEAR(room.top, row.room.top, 0.01f) << row.face;
        EXPECT_NEAR(room.right, row.room.right, 0.01f) << row.face;
        EXPECT_NEAR(room.bottom, row.room.bottom, 0.01f) << row.face;
    }
}

TEST_F(UIKitTest, ButtonsGoGreyAndComeBack) {
    Button* gold = UIKit::Button(root, "Nhận", Btn::Gold, nullptr);
    LabelOf(gold)->rect.SetInsets({20, 10, 20, 40});  // its owner wants room below
    UIKit::SetEnabled(gold, false);
    EXPECT_FALSE(gold->Usable());
    EXPECT_EQ(gold->rect.Get<Image>()->sprite.name, "btn_gray");
    EXPECT_EQ(LabelOf(gold)->color, Color::Rgb(0xE3E6EF));
    EXPECT_EQ(gold->rect.Group()->alpha, 0.92f);
    UIKit::SetEnabled(gold, true);
    EXPECT_EQ(gold->rect.Get<Image>()->sprite.name, "btn_primary");
    EXPECT_EQ(LabelOf(gold)->color, Color());
    EXPECT_EQ(gold->rect.Group()->alpha, 1);
    EXPECT_NEAR(LabelOf(gold)->rect.InsetsFromAnchors().bottom, 40, 0.01f);

    Button* own = UIKit::Button(root, "Nhận", Btn::Red, nullptr);
    own->rect.Get<Image>()->sprite = UISkin::Button(Btn::Primary);  // a face of its owner's
    for (Button* faded : {own, UIKit::Button(root, "Nhận", Btn::Dark, nullptr)}) {
        const Sprite before = faded->rect.Get<Image>()->sprite;
        UIKit::SetEnabled(faded, false);
        EXPECT_EQ(faded->rect.Get<Image>()->sprite, before);
        EXPECT_EQ(faded->rect.Group()->alpha, 0.55f);
    }
}

TEST_F(UIKitTest, PressedButtonsSpringBack) {
    Button* button = UIKit::Button(root, "Nhận", Btn::Red, nullptr);
    auto* feel = button->rect.Get<ButtonFX>();
    Touch touch;
    feel->OnDown(touch);
    EXPECT_EQ(button->rect.scale.x, 0.93f);
    feel->OnUp(touch);
    for (int i = 0; i < 20; i++) Scene::Update(1 / 60.f);
    EXPECT_EQ(button->rect.scale.x, 1);
    UIKit::SetEnabled(button, false);
    feel->OnDown(touch);
    EXPECT_EQ(button->rect.scale.x, 1);
}

TEST_F(UIKitTest, TextsFollowLanguageAndLargeLetters) {
    struct Row {
        const char* lang;
        bool large;
        float size, ownLeast;  // above 0: its maker lets it shrink so far
        bool fits;
        float least, most;
    };
    for (const Row& row : {Row{"vi", false, 38, 0, false, 0, 0},
                           {"en", false, 38, 0, true, 23.56f, 38},
                           {"en", false, 20, 0, true, 16, 20},
                           {"en", false, 14, 0, true, 14, 14},
                           {"vi", true, 30, 0, true, 30, 33.6f},
                           {"en", true, 30, 0, true, 18.6f, 33.6f},
                           {"vi", false, 38, 24, true, 24, 38},
                           {"vi", true, 38, 24, true, 24, 42.56f},
                           {"en", false, 38, 24, true, 23.56f, 38}}) {
        Loc::UseForTests(row.lang);
        save->Data->settings.largeText = row.large;
        Label* text = UIKit::Text(root, "Kiếm", row.size);
        if (row.ownLeast > 0) {
            text->autoSize = true;
            text->least = row.ownLeast;
            text->most = row.size;
        }
        Scene::Update(0);
        const std::string what = std::string(row.lang) + ' ' + std::to_string(row.size) + (row.large ? " large" : "");
        EXPECT_EQ(text->autoSize, row.fits) << what;
        EXPECT_NEAR(text->size, row.size * (row.large ? 1.12f : 1), 0.01f) << what;
        if (!row.fits) continue;
        EXPECT_NEAR(text->least, row.least, 0.01f) << what;
        EXPECT_NEAR(text->most, row.most, 0.01f) << what;
    }
}

TEST_F(UIKitTest, SettingAppliesToTextsOnScreen) {
    Label* text = UIKit::Text(root, "Kiếm", 30);
    text->size = 50;  // changed by its maker
    Scene::Update(0);
    save->Data->settings.largeText = true;
    UITextScale::ApplyAll();
    EXPECT_NEAR(text->size, 56, 0.01f);
    save->Data->settings.largeText = false;
    UITextScale::ApplyAll();
    EXPECT_NEAR(text->size, 50, 0.01f);
    EXPECT_FALSE(text->autoSize);
}

TEST_F(UIKitTest, ExemptTextStillShrinksAsItsMakerAsked) {
    Label* text = UIKit::Shrink(UIKit::Text(root, "Kiếm", 30), 24);
    UITextScale::NoFit(text);
    Scene::Update(0);
    EXPECT_TRUE(text->autoSize);
    EXPECT_NEAR(text->least, 24, 0.01f);
    EXPECT_NEAR(text->most, 30, 0.01f);
}

TEST_F(UIKitTest, TintsByHue) {
    const std::pair<const char*, std::string_view> rows[] = {
        {"#808080", ""},      {"#100000", ""},     {"#FF0070", "red"},  {"#FF0000", "red"},
        {"#FFB02E", "amber"}, {"#35C99B", "teal"}, {"#4C95FF", "blue"}, {"#9D6BFF", "purple"}};
    for (const auto& [color, tint] : rows) EXPECT_EQ(UISkin::TintFor(Theme::Hex(color)), tint) << color;
}

}  // namespace
}  // namespace Veltrane::UI
