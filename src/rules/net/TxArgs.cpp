#include "net/TxArgs.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "net/TxFail.h"

namespace Veltrane::Net {

namespace {

std::optional<int64_t> Whole(const JsonValue& value) {
    if (auto whole = value.As<int64_t>()) return *whole;
    auto real = value.As<double>();
    if (!real || *real != std::trunc(*real) || std::abs(*real) > 0x1p63) return {};
    return ToLong(*real);
}

std::optional<int> WholeWithin(const JsonValue& value, int min, int max) {
    auto whole = Whole(value);
    if (!whole || *whole < min || *whole > max) return {};
    return int(*whole);
}

std::optional<std::string> Short(const JsonValue& value, int maxLen) {
    auto text = value.As<std::string>();
    if (!text || Utf::Length(*text) > maxLen) return {};
    return *text;
}

}  // namespace

TxArgs::TxArgs(std::string_view json) {
    if (json.find_first_not_of(" \t\r\n") == json.npos) return;
    try {
        JsonValue parsed = MiniJson::Parse(json);
        if (auto members = parsed.As<JsonObject>()) {
            _members = *members;
            return;
        }
    } catch (const JsonFailure&) {
    }
    throw TxFail("bad_args");
}

JsonObject TxArgs::Paired(const JsonList& pairs) {
    JsonObject members;
    for (size_t i = 0; i + 1 < pairs.size(); i += 2) members[*pairs[i].As<std::string>()] = pairs[i + 1];
    return members;
}

void TxArgs::Bad(std::string_view name) {
    throw TxFail("bad_args:" + std::string(name));
}

bool TxArgs::Has(std::string_view name) const {
    auto value = _members.Find(name);
    return value && !value->IsNull();
}

const JsonValue& TxArgs::Required(std::string_view name) const {
    if (!Has(name)) Bad(name);
    return *_members.Find(name);
}

int64_t TxArgs::Long(std::string_view name, int64_t min, int64_t max) const {
    auto whole = Whole(Required(name));
    if (!whole || *whole < min || *whole > max) Bad(name);
    return *whole;
}

int TxArgs::Int(std::string_view name, int min, int max) const {
    return int(Long(name, min, max));
}

int TxArgs::Int(std::string_view name, int min, int max, int fallback) const {
    return Has(name) ? Int(name, min, max) : fallback;
}

double TxArgs::Double(std::string_view name, double min, double max, double fallback) const {
    if (!Has(name)) return fallback;
    const JsonValue& value = Required(name);
    double real = NAN;
    if (auto number = value.As<double>())
        real = *number;
    else if (auto whole = value.As<int64_t>())
        real = double(*whole);
    if (!(real >= min && real <= max)) Bad(name);
    return real;
}

float TxArgs::Float(std::string_view name, double min, double max, double fallback) const {
    return float(Double(name, min, max, fallback));
}

bool TxArgs::Bool(std::string_view name, std::optional<bool> fallback) const {
    auto value = _members.Find(name);
    if (!value && fallback) return *fallback;
    auto flag = value ? value->As<bool>() : nullptr;
    if (!flag) Bad(name);
    return *flag;
}

std::string TxArgs::Str(std::string_view name, int maxLen) const {
    auto text = Short(Required(name), maxLen);
    if (!text) Bad(name);
    return *text;
}

std::string TxArgs::OptionalStr(std::string_view name, int maxLen) const {
    return Has(name) ? Str(name, maxLen) : std::string();
}

static std::string Translation(const JsonObject& texts, std::string_view lang) {
    std::string plain(lang);
    std::erase(plain, '-');
    auto text = [](const JsonValue* value) {
        auto found = value ? value->As<std::string>() : nullptr;
        return found ? *found : std::string();
    };
    for (std::string_view code : {lang, std::string_view(plain), std::string_view("en"), std::string_view("vi")})
        if (std::string found = text(texts.Find(code)); !found.empty()) return found;
    for (const auto& [code, value] : texts)
        if (std::string found = text(&value); !found.empty()) return found;
    return {};
}

std::string TxArgs::Text(std::string_view name, std::string_view lang, int maxLen, bool optional) const {
    if (optional && !Has(name)) return {};
    auto texts = Required(name).As<JsonObject>();
    if (!texts) return Str(name, maxLen);
    std::string text = Translation(*texts, lang);
    if (text.empty() || Utf::Length(text) > maxLen) Bad(name);
    return text;
}

const JsonList& TxArgs::List(std::string_view name, int maxCount) const {
    auto list = Required(name).As<JsonList>();
    if (!list || int(list->size()) > maxCount) Bad(name);
    return *list;
}

std::vector<std::string> TxArgs::Strs(std::string_view name, int maxCount) const {
    constexpr int longest = 48;
    std::vector<std::string> texts;
    for (const JsonValue& element : List(name, maxCount)) {
        auto text = Short(element, longest);
        if (!text) Bad(name);
        texts.push_back(std::move(*text));
    }
    return texts;
}

std::vector<int> TxArgs::Ints(std::string_view name, int maxCount, int min, int max) const {
    std::vector<int> numbers;
    for (const JsonValue& element : List(name, maxCount)) {
        auto number = WholeWithin(element, min, max);
        if (!number) Bad(name);
        if (std::find(numbers.begin(), numbers.end(), *number) == numbers.end()) numbers.push_back(*number);
    }
    return numbers;
}

std::vector<int> TxArgs::IntList(std::string_view name, int maxCount, int min, int max) const {
    std::vector<int> numbers;
    for (const JsonValue& element : List(name, maxCount)) {
        auto number = element.As<int64_t>() ? WholeWithin(element, min, max) : std::nullopt;
        if (!number) Bad(name);
        numbers.push_back(*number);
    }
    return numbers;
}

std::string TxArgs::OneOf(std::string_view name, std::initializer_list<std::string_view> allowed) const {
    std::string text = Str(name, 64);
    if (std::find(allowed.begin(), allowed.end(), text) == allowed.end()) Bad(name);
    return text;
}

}  // namespace Veltrane::Net
