#include "engine/base/Text.h"

#include <gtest/gtest.h>

namespace Veltrane::Engine {
namespace {

TEST(Text, CountsUtf16Units) {
    EXPECT_EQ(Utf::Length("Kiếm😀"), 6);
    EXPECT_EQ(Utf::Cut("Kiếm😀", 5), "Kiếm");
    EXPECT_EQ(Utf::Cut("Kiếm😀", 3), "Kiế");
    EXPECT_LT(Utf::Compare("😀", "\uFF5E"), 0);  // the other way round in UTF-8
}

TEST(Text, ChangesVietnameseCase) {
    EXPECT_EQ(Utf::Upper("Phi kiếm đầy trời", "vi"), "PHI KIẾM ĐẦY TRỜI");
    EXPECT_EQ(Utf::Lower("ĐỘT PHÁ", "vi"), "đột phá");
    EXPECT_EQ(Utf::Compose("e\u0302\u0301"), "ế");
}

}  // namespace
}  // namespace Veltrane::Engine
