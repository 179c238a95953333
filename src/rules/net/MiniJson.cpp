#include "net/MiniJson.h"

#include <charconv>
#include <cmath>
#include <cstdlib>

#include "engine/base/Text.h"

namespace Veltrane::Net {

namespace {

constexpr int deepestSkipped = 256;
constexpr std::string_view spaces = " \t\n\r";

bool Digit(char c) {
    return c >= '0' && c <= '9';
}

class Reader {
public:
    explicit Reader(std::string_view text) : _text(text) {}

    void Skip() { _at = std::min(_text.find_first_not_of(spaces, _at), _text.size()); }
    bool AtEnd() const { return _at >= _text.size(); }
    char Next() const { return AtEnd() ? '\0' : _text[_at]; }
    size_t Place() const { return _at; }
    std::string_view From(size_t start) const { return _text.substr(start, _at - start); }

    JsonValue Value(int depth) {
        Enter(depth, MiniJson::MaxDepth);
        switch (Next()) {
            case '"':
                return String();
            case '[': {
                JsonList list;
                Container(']', [&] { list.push_back(Value(depth + 1)); });
                return list;
            }
            case '{': {
                JsonObject object;
                Object([&](const std::string& name) { object[name] = Value(depth + 1); });
                return object;
            }
            case 't':
                return Word("true"), true;
            case 'f':
                return Word("false"), false;
            case 'n':
                return Word("null"), nullptr;
            default:
                return Number();
        }
    }

    // Checks a value without building it.
    void Pass(int depth) {
        Enter(depth, deepestSkipped);
        switch (Next()) {
            case '"':
                return void(String());
            case '[':
                return Container(']', [&] { Pass(depth + 1); });
            case '{':
                return Object([&](const std::string&) { Pass(depth + 1); });
            case 't':
                return Word("true");
            case 'f':
                return Word("false");
            case 'n':
                return Word("null");
            default:
                return void(Number());
        }
    }

    template <class Member>
    void Object(const Member& member) {
        Container('}', [&] {
            Skip();
            if (AtEnd() || Next() != '"') Fail("expected a name at ", _at);
            std::string name = String();
            Skip();
            if (AtEnd() || Next() != ':') Fail("expected ':' at ", _at);
            ++_at;
            Skip();
            member(name);
        });
    }

    [[noreturn]] void Fail(const std::string& what, size_t place) const {
        throw JsonFailure(what + std::to_string(Utf::Length(_text.substr(0, place))));
    }

private:
    void Enter(int depth, int most) {
        if (depth > most) throw JsonFailure("JSON nested too deep");
        Skip();
        if (AtEnd()) throw JsonFailure("JSON ends early");
    }

    template <class Element>
    void Container(char closer, const Element& element) {
        ++_at;
        Skip();
        if (Next() == closer) return void(++_at);
        for (;;) {
            element();
            Skip();
            if (AtEnd()) throw JsonFailure("JSON ends early");
            if (Next() != closer && Next() != ',') Fail(std::string("expected ',' or '") + closer + "' at ", _at);
            if (_text[_at++] == closer) return;
        }
    }

    void Word(std::string_view word) {
        if (_text.substr(_at, word.size()) != word) Fail("expected " + std::string(word) + " at ", _at);
        _at += word.size();
    }

    std::string String() {
        std::string out;
        for (++_at; !AtEnd(); ++_at) {
            char c = _text[_at];
            if (c == '"') return ++_at, out;
            if (c != '\\')
                out += c;
            else if (++_at < _text.size())
                Escape(out);
        }
        throw JsonFailure("a string without its end");
    }

    // Stands on the letter behind the backslash, and ends on the last character of the escape.
    void Escape(std::string& out) {
        static constexpr std::string_view letters = "\"\\/bfnrt", meant = "\"\\/\b\f\n\r\t";
        char c = _text[_at];
        if (c == 'u') return Unit(out);
        size_t which = letters.find(c);
        if (which == std::string_view::npos) Fail("a bad escape at ", _at + 1);
        out += meant[which];
    }

    // Characters beyond the first 65,536 come as two units.
    void Unit(std::string& out) {
        std::u16string units(1, Hex4());
        if (units[0] >= 0xD800 && units[0] < 0xDC00 && _text.substr(_at + 1, 2) == "\\u") {
            size_t before = _at;
            _at += 2;
            units += Hex4();
            if (units[1] < 0xDC00 || units[1] > 0xDFFF) {
                units.pop_back();
                _at = before;
            }
        }
        out += Utf::ToUtf8(units);
    }

    char16_t Hex4() {
        auto digits = _text.substr(_at + 1, 4);
        uint16_t unit = 0;
        auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), unit, 16);
        if (digits.size() < 4 || error != std::errc() || end != digits.data() + 4)
            Fail("a bad \\u escape at ", _at + 1);
        _at += 4;
        return char16_t(unit);
    }

    JsonValue Number() {
        size_t start = _at;
        if (Next() != '-' && !Digit(Next())) {
            std::string character = Utf::Cut(_text.substr(_at, 4), 1);
            Fail("unexpected '" + character + "' at ", _at);
        }
        ++_at;
        while (!AtEnd() && (Digit(Next()) || std::string_view("+-.eE").find(Next()) != std::string_view::npos)) ++_at;
        std::string token(From(start));
        const char *first = token.data(), *last = first + token.size();
        int64_t whole = 0;
        if (auto [end, error] = std::from_chars(first, last, whole); error == std::errc() && end == last) return whole;
        double real = 0;
        auto [end, error] = std::from_chars(first, last, real);
        if (error == std::errc::result_out_of_range) real = std::strtod(first, nullptr);
        if (error == std::errc::invalid_argument || end != last || std::isinf(real)) Fail("a bad number at ", start);
        return real;
    }

    std::string_view _text;
    size_t _at = 0;
};

void Real(std::string& out, auto value) {
    char digits[40];
    char* end = std::to_chars(digits, digits + sizeof digits, std::isfinite(value) ? value : 0).ptr;
    for (char* c = digits; c != end; ++c) out += *c == 'e' ? 'E' : *c;
}

void Quoted(std::string& out, std::string_view text) {
    static constexpr std::string_view plain = "\t\n\r", letters = "tnr";
    out += '"';
    for (char c : text) {
        size_t which = plain.find(c);
        if (which != std::string_view::npos)
            (out += '\\') += letters[which];
        else if (c == '"' || c == '\\')
            (out += '\\') += c;
        else if (uint8_t(c) < 0x20)
            ((out += "\\u00") += "0123456789abcdef"[c >> 4]) += "0123456789abcdef"[c & 15];
        else
            out += c;
    }
    out += '"';
}

void Append(std::string& out, const JsonValue& json, int depth);

struct Writer {
    std::string& out;
    int depth;

    void operator()(std::nullptr_t) const { out += "null"; }
    void operator()(bool v) const { out += v ? "true" : "false"; }
    void operator()(int64_t v) const { out += std::to_string(v); }
    void operator()(double v) const { Real(out, v); }
    void operator()(float v) const { Real(out, v); }
    void operator()(const std::string& v) const { Quoted(out, v); }
    void operator()(const JsonList& list) const {
        char before = '[';
        for (const JsonValue& element : list) {
            out += std::exchange(before, ',');
            Append(out, element, depth + 1);
        }
        out += list.empty() ? "[]" : "]";
    }
    void operator()(const JsonObject& object) const {
        char before = '{';
        for (const auto& [name, member] : object) {
            out += std::exchange(before, ',');
            Quoted(out, name);
            out += ':';
            Append(out, member, depth + 1);
        }
        out += object.empty() ? "{}" : "}";
    }
};

void Append(std::string& out, const JsonValue& json, int depth) {
    if (depth > MiniJson::MaxDepth) throw JsonFailure("JSON nested too deep");
    std::visit(Writer{out, depth}, json.value);
}

}  // namespace

JsonValue MiniJson::Parse(std::string_view text) {
    Reader reader(text);
    JsonValue value = reader.Value(0);
    reader.Skip();
    if (!reader.AtEnd()) reader.Fail("text after the JSON value at ", reader.Place());
    return value;
}

JsonMembers<std::string> MiniJson::Fields(std::string_view text) {
    JsonMembers<std::string> fields;
    Reader reader(text);
    reader.Skip();
    if (reader.AtEnd()) return fields;
    if (reader.Next() != '{') throw JsonFailure("not a JSON object");
    reader.Object([&](const std::string& name) {
        size_t start = reader.Place();
        reader.Pass(0);
        fields[name] = reader.From(start);
    });
    return fields;
}

std::string MiniJson::Write(const JsonValue& value) {
    std::string out;
    Append(out, value, 0);
    return out;
}

}  // namespace Veltrane::Net
