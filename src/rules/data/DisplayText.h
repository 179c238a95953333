#pragma once
#include <string>
#include <string_view>

#include "core/Names.h"

namespace Veltrane::Engine {
class JsonReader;
}

namespace Veltrane::Data {
// A text of the game data that a player reads. Only these are translated when the data is loaded.
struct DisplayText {
    std::string text;

    operator const std::string&() const { return text; }
    operator std::string_view() const { return text; }
    const std::string& str() const { return text; }
    bool empty() const { return text.empty(); }

    friend bool operator==(const DisplayText& a, std::string_view b) { return a.text == b; }
    friend std::string operator+(const DisplayText& a, std::string_view b) { return a.text + std::string(b); }
    friend std::string operator+(std::string_view a, const DisplayText& b) { return std::string(a) + b.text; }
};

void WriteJson(std::string& out, const DisplayText& value);
void ReadJson(Engine::JsonReader& json, DisplayText& value);
}  // namespace Veltrane::Data
