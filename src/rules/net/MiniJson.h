#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "core/Names.h"
#include "engine/base/Failure.h"

namespace Veltrane::Net {

struct JsonValue;
using JsonList = std::vector<JsonValue>;

// Members by name, in the order in which they came. A name that comes again takes the place of the first.
template <class T>
class JsonMembers {
public:
    const T* Find(std::string_view name) const {
        for (const auto& [key, value] : _members)
            if (key == name) return &value;
        return nullptr;
    }
    T& operator[](std::string_view name) {
        if (auto found = Find(name)) return const_cast<T&>(*found);
        return _members.emplace_back(std::string(name), T()).second;
    }
    auto begin() const { return _members.begin(); }
    auto end() const { return _members.end(); }
    size_t size() const { return _members.size(); }
    bool empty() const { return _members.empty(); }

private:
    std::vector<std::pair<std::string, T>> _members;
};
using JsonObject = JsonMembers<JsonValue>;

struct JsonValue {
    std::variant<std::nullptr_t, bool, int64_t, double, float, std::string, JsonList, JsonObject> value;

    JsonValue() = default;
    JsonValue(std::nullptr_t) {}
    JsonValue(std::same_as<bool> auto v) : value(v) {}
    template <class T>
    requires(std::integral<T> && !std::same_as<T, bool>) JsonValue(T v) : value(int64_t(v)) {}
    JsonValue(double v) : value(v) {}
    JsonValue(float v) : value(v) {}
    template <std::convertible_to<std::string_view> T>
    JsonValue(const T& v) : value(std::string(std::string_view(v))) {}
    JsonValue(JsonList v) : value(std::move(v)) {}
    JsonValue(JsonObject v) : value(std::move(v)) {}
    template <class T>
    JsonValue(const std::vector<T>& v) : value(JsonList(v.begin(), v.end())) {}

    template <class T>
    const T* As() const {
        return std::get_if<T>(&value);
    }
    bool IsNull() const { return As<std::nullptr_t>() != nullptr; }
};

// What stands in a JSON text is wrong. The message says what and where.
struct JsonFailure : Failure {
    using Failure::Failure;
};

// The JSON that commands and replies are taken apart with. Records have a reader and writer of their own.
struct MiniJson {
    static constexpr int MaxDepth = 32;

    static JsonValue Parse(std::string_view text);
    // The source texts of an object's members; nothing behind the object is looked at.
    static JsonMembers<std::string> Fields(std::string_view text);
    static std::string Write(const JsonValue& value);
};

}  // namespace Veltrane::Net
