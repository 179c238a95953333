#include "core/NumberText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "engine/base/Failure.h"

namespace Veltrane::Core::NumberText {

namespace {

// A number as decimal digits: 0.d1d2d3… × 10^point.
struct Decimal {
    bool negative = false;
    std::string digits;
    int point = 0;

    bool Zero() const { return digits.find_first_not_of('0') == std::string::npos; }

    void RoundTo(int decimals) {
        int keep = point + decimals;
        if (keep >= int(digits.size())) return;
        if (keep < 0) return digits.clear();
        bool up = digits[size_t(keep)] >= '5';
        digits.resize(size_t(keep));
        if (!up) return;
        auto nine = digits.find_last_not_of('9');
        std::fill(digits.begin() + std::ptrdiff_t(nine + 1), digits.end(), '0');
        if (nine != std::string::npos) return void(++digits[nine]);
        digits.insert(0, 1, '1');
        ++point;
    }

    char At(int place) const { return place >= 0 && place < int(digits.size()) ? digits[size_t(place)] : '0'; }
};

Decimal DecimalOf(double value, int significant) {
    char text[40];
    std::snprintf(text, sizeof text, "%.*e", significant - 1, std::abs(value));
    std::string_view all = text;
    size_t e = all.find('e');
    Decimal out{std::signbit(value), std::string(1, all[0]), 0};
    out.digits += all.substr(2, e - 2);
    out.point = std::atoi(text + e + 1) + 1;
    return out;
}

Decimal DecimalOf(int64_t value) {
    std::string digits = std::to_string(value);
    if (value < 0) digits.erase(0, 1);
    int point = int(digits.size());
    return {value < 0, std::move(digits), point};
}

std::string Written(Decimal number, std::string_view pattern, Culture culture) {
    size_t cut = std::min(pattern.find(';'), pattern.size());
    std::string_view shown = pattern.substr(0, cut), below = pattern.substr(std::min(cut + 1, pattern.size()));
    size_t dot = std::min(shown.find('.'), shown.size());
    number.RoundTo(std::max(0, int(shown.size() - dot) - 1));

    std::string out;
    if (number.negative && !number.Zero()) {
        if (below.empty())
            out = "-";
        else
            shown = below;
    }
    for (; shown.starts_with('+') || shown.starts_with('-'); shown.remove_prefix(1)) out += shown[0];
    dot = std::min(shown.find('.'), shown.size());
    std::string_view whole = shown.substr(0, dot), part = shown.substr(std::min(dot + 1, shown.size()));

    int least = int(std::count(whole.begin(), whole.end(), '0'));
    int places = std::max(number.Zero() ? 0 : number.point, least);
    bool grouped = whole.find(',') != std::string_view::npos;
    for (int left = places; left > 0; --left) {
        out += number.At(number.point - left);
        if (grouped && left > 1 && left % 3 == 1) out += culture.group;
    }

    size_t decimals = part.size();
    while (decimals > 0 && part[decimals - 1] == '#' && number.At(number.point + int(decimals) - 1) == '0') --decimals;
    if (decimals) out += culture.decimal;
    for (int i = 0; i < int(decimals); ++i) out += number.At(number.point + i);
    return out;
}

std::string Plain(double value, Culture culture, bool isFloat) {
    char text[40];
    auto end = isFloat ? std::to_chars(text, text + sizeof text, float(value)).ptr
                       : std::to_chars(text, text + sizeof text, value).ptr;
    std::replace(text, end, '.', culture.decimal);
    return {text, end};
}

struct Placeholder {
    std::string_view pattern;
    Culture culture;

    std::string operator()(int64_t v) const { return pattern.empty() ? std::to_string(v) : Write(v, pattern, culture); }
    std::string operator()(double v) const {
        return pattern.empty() ? Plain(v, culture, false) : Write(v, pattern, culture);
    }
    std::string operator()(float v) const {
        return pattern.empty() ? Plain(v, culture, true) : Write(v, pattern, culture);
    }
    std::string operator()(const std::string& v) const { return v; }
};

}  // namespace

std::string Write(double value, std::string_view pattern, Culture culture) {
    return std::isfinite(value) ? Written(DecimalOf(value, 15), pattern, culture) : Plain(value, culture, false);
}

std::string Write(float value, std::string_view pattern, Culture culture) {
    return std::isfinite(value) ? Written(DecimalOf(value, 7), pattern, culture) : Plain(value, culture, true);
}

std::string Write(int64_t value, std::string_view pattern, Culture culture) {
    return Written(DecimalOf(value), pattern, culture);
}

std::string Fill(std::string_view format, std::initializer_list<TextArg> args, Culture culture) {
    std::string out;
    for (size_t i = 0; i < format.size(); ++i) {
        char c = format[i];
        bool doubled = i + 1 < format.size() && format[i + 1] == c;
        if (c != '{' && c != '}') {
            out += c;
        } else if (doubled) {
            out += c;
            ++i;
        } else {
            size_t close = format.find('}', i);
            unsigned index = 0;
            if (c == '}' || close == std::string_view::npos) throw Failure("a lone brace in a text");
            auto inside = format.substr(i + 1, close - i - 1);
            auto [end, error] = std::from_chars(inside.data(), inside.data() + inside.size(), index);
            auto rest = inside.substr(size_t(end - inside.data()));
            if (error != std::errc() || (!rest.empty() && rest[0] != ':')) throw Failure("a broken placeholder");
            if (index >= args.size()) throw Failure("a placeholder without a value");
            out += std::visit(Placeholder{rest.substr(std::min<size_t>(1, rest.size())), culture},
                              args.begin()[index].value);
            i = close;
        }
    }
    return out;
}

}  // namespace Veltrane::Core::NumberText
