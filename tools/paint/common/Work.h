// One resource that can be painted.
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Output.h"

namespace Veltrane::Paint {

struct Work {
    std::string name;    // "Art/Icons/Items/cur_gold", "Anim/truclang/idle"
    std::string source;  // all that its look depends on: painted again only when this changes
    std::function<void(Output&)> paint;
    std::function<std::string()> listed;  // its picture's line in the index, before it is painted; a clip has none
};
using Works = std::vector<Work>;

// The game places a picture before it is painted, and so must know its size.
inline Work Single(const std::string& name, std::string source, SpriteInfo info, std::function<Size()> size,
                   std::function<Bitmap()> paint) {
    return {name, std::move(source), [=](Output& out) { out.Picture(paint(), info); },
            [=] { return Listed(name, size().w, size().h, info); }};
}

// Answers the state of those of the program's own files that are asked for, as "scenery/Icons.cpp".
using ProgramState = std::function<std::string(const std::function<bool(std::string_view file)>& chosen)>;

}  // namespace Veltrane::Paint
