#include "engine/base/JsonReader.h"

namespace Veltrane::Engine {

namespace {

bool Blank(char c) {
    return c == ' ' || c == '\n' || c == '\r' || c == '\t';
}

void AppendUtf8(std::string& out, unsigned code) {
    if (code < 0x80)
        out += char(code);
    else if (code < 0x800)
        (out += char(0xC0 | code >> 6)) += char(0x80 | (code & 63));
    else if (code < 0x10000)
        ((out += char(0xE0 | code >> 12)) += char(0x80 | (code >> 6 & 63))) += char(0x80 | (code & 63));
    else
        (((out += char(0xF0 | code >> 18)) += char(0x80 | (code >> 12 & 63))) += char(0x80 | (code >> 6 & 63))) +=
            char(0x80 | (code & 63));
}

}  // namespace

char JsonReader::Peek() {
    while (_at < _text.size() && Blank(_text[_at])) ++_at;
    return _at < _text.size() ? _text[_at] : 0;
}

bool JsonReader::Take(char expected) {
    if (Peek() != expected) return false;
    ++_at;
    return true;
}

void JsonReader::Expect(char expected) {
    if (!Take(expected)) Fail(std::string(1, expected));
}

bool JsonReader::TakeNull() {
    if (Peek() != 'n') return false;
    if (_text.substr(_at, 4) != "null") Fail("null");
    _at += 4;
    return true;
}

bool JsonReader::Bool() {
    Peek();
    for (bool value : {true, false}) {
        std::string_view word = value ? "true" : "false";
        if (_text.substr(_at, word.size()) != word) continue;
        _at += word.size();
        return value;
    }
    return Number<double>() != 0;
}

std::string JsonReader::Text() {
    Expect('"');
    std::string out;
    while (true) {
        size_t plain = _at;
        while (_at < _text.size() && _text[_at] != '"' && _text[_at] != '\\') ++_at;
        out.append(_text, plain, _at - plain);
        if (_at == _text.size()) Fail("the end of a text");
        if (_text[_at++] == '"') return out;
        Escape(out);
    }
}

void JsonReader::Escape(std::string& out) {
    if (_at == _text.size()) Fail("the end of a text");
    static constexpr std::string_view marks = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
    char mark = _text[_at++];
    if (size_t i = marks.find(mark); i != marks.npos) {
        out += meanings[i];
        return;
    }
    if (mark != 'u') Fail("an escape");
    unsigned code = Hex4();
    if (code >= 0xD800 && code < 0xDC00 && _text.substr(_at, 2) == "\\u") {
        size_t before = _at;
        _at += 2;
        unsigned low = Hex4();
        if (low >= 0xDC00 && low < 0xE000)
            code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
        else
            _at = before;
    }
    AppendUtf8(out, code >= 0xD800 && code < 0xE000 ? 0xFFFD : code);
}

unsigned JsonReader::Hex4() {
    unsigned code = 0;
    const char* first = _text.data() + _at;
    if (_at + 4 > _text.size() || std::from_chars(first, first + 4, code, 16).ptr != first + 4) Fail("four hex digits");
    _at += 4;
    return code;
}

std::string_view JsonReader::NumberToken() {
    bool quoted = Take('"');
    Peek();
    size_t start = _at;
    while (_at < _text.size() && std::string_view("+-.0123456789eE").find(_text[_at]) != std::string_view::npos) ++_at;
    std::string_view token = _text.substr(start, _at - start);
    if (token.empty()) Fail("a number");
    if (quoted) Expect('"');
    return token;
}

std::string_view JsonReader::Value() {
    char next = Peek();
    size_t start = _at;
    if (next == '{')
        Object([this](std::string_view) { Value(); });
    else if (next == '[')
        Array([this] { Value(); });
    else if (next == '"')
        Text();
    else if (next == 't' || next == 'f')
        Bool();
    else if (!TakeNull())
        NumberToken();
    return _text.substr(start, _at - start);
}

void JsonReader::End() {
    if (Peek()) Fail("the end");
}

void JsonReader::Enter() {
    if (++_depth > deepest) Fail("fewer levels");
}

void JsonReader::Fail(std::string_view what) const {
    throw Failure("JSON: expected " + std::string(what) + " at " + std::to_string(_at));
}

}  // namespace Veltrane::Engine
