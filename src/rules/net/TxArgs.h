#pragma once

#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "net/MiniJson.h"

namespace Veltrane::Net {

// The named arguments of a command. They come from outside: each reader checks kind and bounds, which include both
// ends, and refuses the command with "bad_args:" and the argument's name.
class TxArgs {
public:
    // Names and values in turn: A("uid", 7, "slot", 2).
    template <class... Pairs>
    static TxArgs A(const Pairs&... pairs) {
        return TxArgs(Paired({JsonValue(pairs)...}));
    }

    TxArgs() = default;
    explicit TxArgs(JsonObject members) : _members(std::move(members)) {}
    explicit TxArgs(std::string_view json);

    std::string Json() const { return MiniJson::Write(_members); }
    bool Has(std::string_view name) const;

    int64_t Long(std::string_view name, int64_t min, int64_t max) const;
    int Int(std::string_view name, int min, int max) const;
    int Int(std::string_view name, int min, int max, int fallback) const;
    float Float(std::string_view name, double min, double max, double fallback) const;
    double Double(std::string_view name, double min, double max, double fallback) const;
    bool Bool(std::string_view name, std::optional<bool> fallback = {}) const;
    std::string Str(std::string_view name, int maxLen) const;
    std::string OptionalStr(std::string_view name, int maxLen) const;  // empty when absent
    // A plain text, or one of several by language code: the given language before English, Vietnamese and any other.
    std::string Text(std::string_view name, std::string_view lang, int maxLen, bool optional = false) const;
    std::vector<std::string> Strs(std::string_view name, int maxCount) const;
    std::vector<int> Ints(std::string_view name, int maxCount, int min, int max) const;  // repeats dropped
    std::vector<int> IntList(std::string_view name, int maxCount, int min, int max) const;
    std::string OneOf(std::string_view name, std::initializer_list<std::string_view> allowed) const;

    [[noreturn]] static void Bad(std::string_view name);

private:
    static JsonObject Paired(const JsonList& pairs);
    const JsonValue& Required(std::string_view name) const;
    const JsonList& List(std::string_view name, int maxCount) const;

    JsonObject _members;
};

}  // namespace Veltrane::Net
