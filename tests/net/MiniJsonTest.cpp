#include "net/MiniJson.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Veltrane::Net {

std::string Outcome(const auto& call) {
    try {
        return call();
    } catch (const JsonFailure& failure) {
        return failure.what();
    }
}

// A text comes back as it is written, or says what is wrong with it.
TEST(MiniJson, ReadsAndWrites) {
    const std::string deep(33, '['), deeper(34, '[');
    struct {
        std::string text, expected;
    } cases[] = {
        {"{}", "{}"},
        {" [ ] ", "[]"},
        {"", "JSON ends early"},
        {"1 2", "text after the JSON value at 2"},
        {"9223372036854775807", "9223372036854775807"},
        {"9223372036854775808", "9223372036854775808"},
        {"1e400", "a bad number at 0"},
        {"1e-400", "0"},
        {"-0", "0"},
        {"007", "7"},
        {"[1.0,-.5,1.]", "[1,-0.5,1]"},
        {"[1,]", "unexpected ']' at 3"},
        {"{\"a\":1,}", "expected a name at 7"},
        {"{\"a\" 1}", "expected ':' at 5"},
        {"{\"é\":1 x", "expected ',' or '}' at 7"},
        {"[1", "JSON ends early"},
        {"[1x", "expected ',' or ']' at 2"},
        {"{\"b\":1,\"a\":2,\"b\":3}", "{\"b\":3,\"a\":2}"},
        {"\"\\u00e9\\ud83d\\uDE00\\/\"", "\"é😀/\""},
        {"\"\\x\"", "a bad escape at 3"},
        {"\"\\u12g4\"", "a bad \\u escape at 3"},
        {"\"abc", "a string without its end"},
        {"\"\\", "a string without its end"},
        {"[true,false,null]", "[true,false,null]"},
        {"trüe", "expected true at 0"},
        {"1-2", "a bad number at 0"},
        {"+1", "unexpected '+' at 0"},
        {"0x10", "text after the JSON value at 1"},
        {"\"a\tb\\u0008\\\"\"", "\"a\\tb\\u0008\\\"\""},
        {deep + std::string(33, ']'), deep + std::string(33, ']')},
        {deep + "1" + std::string(33, ']'), "JSON nested too deep"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Outcome([&] { return MiniJson::Write(MiniJson::Parse(c.text)); }), c.expected) << c.text;

    EXPECT_EQ(MiniJson::Write(JsonList{0.1f, 3.f, 1e-5, NAN, 7, "x", true}), R"([0.1,3,1E-05,0,7,"x",true])");
    EXPECT_NE(MiniJson::Parse("1.0").As<double>(), nullptr);
}

TEST(MiniJson, CutsAnObjectIntoItsMembers) {
    auto fields = MiniJson::Fields(R"({"a": [1, {"b":2}] , "c":"x\"y"} trailing)");
    EXPECT_EQ(*fields.Find("a"), R"([1, {"b":2}])");
    EXPECT_EQ(*fields.Find("c"), R"("x\"y")");
    EXPECT_TRUE(MiniJson::Fields(" \n").empty());
    auto wrong = [](std::string_view text) {
        return Outcome([&] { return std::to_string(MiniJson::Fields(text).size()); });
    };
    EXPECT_EQ(wrong("null"), "not a JSON object");
    EXPECT_EQ(wrong("{\"a\":[1 2]}"), "expected ',' or ']' at 8");
    EXPECT_EQ(wrong("{\"a\":" + std::string(300, '[')), "JSON nested too deep");
    EXPECT_EQ(wrong("{\"a\":" + std::string(100, '[') + std::string(100, ']') + "}"), "1");
}

}  // namespace Veltrane::Net
