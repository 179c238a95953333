// What players type, made fit to be shown.
#include "online/OnlineText.h"

#include <gtest/gtest.h>

#include "core/Loc.h"
#include "online/Emoji.h"
#include "online/Stickers.h"

namespace Veltrane {
namespace {

struct OnlineTexts : testing::Test {
    void SetUp() override { Loc::UseForTests("vi"); }
};

TEST_F(OnlineTexts, AreFoldedCleanedAndMasked) {
    EXPECT_EQ(OnlineText::Fold("Đạo Hữu ƯỚC Ậ é"), "dao huu uoc a e");
    EXPECT_TRUE(OnlineText::Contains("Thục Kiếm Các", " kiem "));
    EXPECT_FALSE(OnlineText::Contains("Thục Kiếm Các", ""));
    EXPECT_TRUE(OnlineText::Contains("강하연", "하연"));
    EXPECT_FALSE(OnlineText::Contains("강하연", "호영")) << "only their first letters are alike";
    EXPECT_EQ(OnlineText::Clean("  a \t\n b   c ", 100), "a b c");
    EXPECT_EQ(OnlineText::Clean("  a \t\n b   c ", 3), "a b");
    EXPECT_EQ(OnlineText::Clean("ab😀", 3), "ab") << "half an emoji stayed";
    EXPECT_EQ(OnlineText::MaskProfanity("Đéo ổn, ĐCM nha, vlog"), "*** ổn, *** nha, vlog");
    EXPECT_EQ(OnlineText::Displayable("❤ 👍 ok 🦄   x"), "<3 (like) ok  x");
}

TEST_F(OnlineTexts, NamesAreChecked) {
    struct Case {
        const char *name, *message;
    };
    const Case cases[]{{"A", "Tên quá ngắn (tối thiểu 2 ký tự)"},
                       {"12345678901234567", "Tên quá dài (tối đa 16 ký tự)"},
                       {"Kiếm_Tu-01", ""},
                       {"Kiếm#Tu", "Tên chỉ gồm chữ, số và khoảng trắng"},
                       {"Kie\u0302\u0301m Tu", ""},  // typed as letters and marks
                       {"ที่นี่", ""},
                       {"\u0301a", "Tên chỉ gồm chữ, số và khoảng trắng"},
                       {"a dcm", "Tên chứa từ ngữ không phù hợp"}};
    for (auto [name, message] : cases) EXPECT_EQ(OnlineText::ValidateName(name, 2, 16), message) << name;
}

TEST_F(OnlineTexts, BecomePicturesOnlyWhereAskedFor) {
    EXPECT_EQ(Emoji::Rich("gg :fire: :nope: ::"),
              "<noparse>gg </noparse><sprite name=\"e_fire\"><noparse> :nope: ::</noparse>");
    EXPECT_EQ(Emoji::Rich("</nopar</noparse>se><size=900>x"), "<noparse><size=900>x</noparse>");
    EXPECT_EQ(Stickers::Parse("[st:hello]"), "hello");
    EXPECT_EQ(Stickers::Parse("[st:other]"), "");
    EXPECT_EQ(Stickers::Parse("x[st:hello]"), "");
    EXPECT_EQ(int(Stickers::All().size()), Stickers::Classic + Stickers::Memes + Stickers::Bua);
    EXPECT_EQ(Stickers::Answer("cry", 0.5f), "cheer");
    EXPECT_EQ(Stickers::Answer("cry", 0.1f), "m_chamhoi");
}

}  // namespace
}  // namespace Veltrane
