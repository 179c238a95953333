#include "core/Fmt.h"

#include <cmath>

#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"

namespace Veltrane::Core::Fmt {

namespace {

std::string Written(auto value, std::string_view pattern) {
    return NumberText::Write(value, pattern, Loc::NumberCulture());
}

}  // namespace

std::string Num(double v) {
    double size = std::abs(v);
    if (size < 1e4) return Written(RoundEven(v), "#,0");
    if (size < 1e6) return Written(v / 1e3, "0.#") + "K";
    if (size < 1e9) return Written(v / 1e6, "0.##") + "M";
    if (size < 1e12) return Written(v / 1e9, "0.##") + "B";
    return Written(v / 1e12, "0.##") + "T";
}

std::string Full(int64_t v) {
    return Written(v, "#,0");
}

std::string Times(double v) {
    return "×" + (v < 10 ? Written(v, "0.###") : v < 100 ? Written(v, "0.#") : Num(v));
}

std::string Pct(float fraction) {
    float p = fraction * 100, whole = RoundEven(p);
    return (std::abs(p - whole) < 0.05f ? NumberText::Write(whole, "0") : Written(p, "0.#")) + "%";
}

std::string Stat(Data::Stat stat, float value, const GameData& data) {
    return (value >= 0 ? "+" : "") + (data.StatIsPct(stat) ? Pct(value) : Num(value));
}

}  // namespace Veltrane::Core::Fmt
