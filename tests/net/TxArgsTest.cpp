#include "net/TxArgs.h"

#include <gtest/gtest.h>

#include "net/TxFail.h"

namespace Veltrane::Net {
namespace {

using Read = std::string (*)(const TxArgs&);

std::string Shown(const auto& value) {
    return MiniJson::Write(value);
}

// Every reader reads an argument named n.
TEST(TxArgs, TakesOnlyWhatItIsAskedFor) {
    Read whole = [](const TxArgs& a) { return Shown(a.Long("n", 1, 10)); };
    Read any = [](const TxArgs& a) { return Shown(a.Long("n", INT64_MIN, INT64_MAX)); };
    Read withFallback = [](const TxArgs& a) { return Shown(a.Int("n", 0, 5, 3)); };
    Read share = [](const TxArgs& a) { return Shown(a.Float("n", 0, 1, 0.5)); };
    Read flag = [](const TxArgs& a) { return Shown(a.Bool("n", false)); };
    Read neededFlag = [](const TxArgs& a) { return Shown(a.Bool("n")); };
    Read word = [](const TxArgs& a) { return Shown(a.Str("n", 3)); };
    Read maybe = [](const TxArgs& a) { return Shown(a.OptionalStr("n", 3)); };
    Read translated = [](const TxArgs& a) { return Shown(a.Text("n", "zh-Hans", 3)); };
    Read words = [](const TxArgs& a) { return Shown(a.Strs("n", 2)); };
    Read once = [](const TxArgs& a) { return Shown(a.Ints("n", 3, 1, 9)); };
    Read repeated = [](const TxArgs& a) { return Shown(a.IntList("n", 3, 1, 9)); };
    Read oneOf = [](const TxArgs& a) { return Shown(a.OneOf("n", {"daily", "ach"})); };
    const std::string bad = "bad_args:n", longest(48, 'x');
    struct {
        Read read;
        std::string args, expected;
    } cases[] = {
        {whole, R"({"n":10})", "10"},
        {whole, R"({"n":10.0})", "10"},
        {whole, R"({"n":10.5})", bad},
        {whole, R"({"n":11})", bad},
        {whole, R"({"n":true})", bad},
        {whole, R"({"n":"10"})", bad},
        {whole, R"({"n":null})", bad},
        {whole, "", bad},
        {any, R"({"n":9223372036854775808})", "9223372036854775807"},
        {any, R"({"n":1e19})", bad},
        {withFallback, "  ", "3"},
        {withFallback, R"({"n":null})", "3"},
        {withFallback, R"({"n":6})", bad},
        {share, R"({"n":1})", "1"},
        {share, R"({"n":0.1})", "0.1"},
        {share, R"({"n":1.5})", bad},
        {share, R"({"n":"1"})", bad},
        {flag, "{}", "false"},
        {flag, R"({"n":null})", bad},
        {neededFlag, "{}", bad},
        {neededFlag, R"({"n":1})", bad},
        {word, R"({"n":"đạo"})", "\"đạo\""},
        {word, R"({"n":"long"})", bad},
        {word, R"({"n":"😀😀"})", bad},
        {maybe, "{}", "\"\""},
        {maybe, R"({"n":5})", bad},
        {translated, R"({"n":"abc"})", "\"abc\""},
        {translated, R"({"n":{"en":"e","zhHans":"z","zh-Hans":""}})", "\"z\""},
        {translated, R"({"n":{"th":"t","vi":"v"}})", "\"v\""},
        {translated, R"({"n":{"th":"","ms":"m"}})", "\"m\""},
        {translated, R"({"n":{"en":"long","vi":"v"}})", bad},
        {translated, R"({"n":{}})", bad},
        {words, R"({"n":["a",")" + longest + "\"]}", R"(["a",")" + longest + "\"]"},
        {words, R"({"n":["x)" + longest + "\"]}", bad},
        {words, R"({"n":["a",null]})", bad},
        {words, R"({"n":["a","b","c"]})", bad},
        {words, R"({"n":{}})", bad},
        {once, R"({"n":[5,5.0,3]})", "[5,3]"},
        {once, R"({"n":[0]})", bad},
        {repeated, R"({"n":[5,5,3]})", "[5,5,3]"},
        {repeated, R"({"n":[5.0]})", bad},
        {repeated, R"({"n":[4294967297]})", bad},
        {oneOf, R"({"n":"ach"})", "\"ach\""},
        {oneOf, R"({"n":"Daily"})", bad},
        {oneOf, "null", "bad_args"},
        {oneOf, "[1]", "bad_args"},
        {oneOf, "{", "bad_args"},
    };
    for (const auto& c : cases) {
        std::string answer;
        try {
            answer = c.read(TxArgs(c.args));
        } catch (const TxFail& refusal) {
            answer = refusal.Code;
        }
        EXPECT_EQ(answer, c.expected) << c.args;
    }
    EXPECT_EQ(TxArgs::A("a", 1, "b").Json(), R"({"a":1})");
    EXPECT_EQ(TxArgs::A("a", 1, "b", 0.1f, "a", "x").Json(), R"({"a":"x","b":0.1})");
}

}  // namespace
}  // namespace Veltrane::Net
