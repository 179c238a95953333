// Icons, faces and interface pieces: parts with materials, described in data/icons/*.txt. GUIDE.md explains the
// language.
#pragma once
#include <map>

#include "Relief.h"

namespace Veltrane::Scenery {

// The materials that a shape leaves open, so that one drawing serves many items.
struct Look {
    std::string metal = "steel", cloth = "redsilk", trim = "gold", gem = "ruby", glow = "spirit", motif = "knot";
};

struct IconPart {
    std::string material;
    Form form = Form::Round;
    float rim = 0;
    std::string svg;  // in a box of 100
};

// A line that lays a part, or puts another shape in place.
struct IconStep {
    IconPart part;
    std::string shape;  // put instead of the part, if named; "motif" = the look's own
    std::string look;   // for that shape; empty = the look in use
    float x = 50, y = 50, size = 100, turn = 0;
};

struct IconDesign {
    std::string family;        // the file that describes it
    std::string folder, name;  // where the game looks for it
    int w = 256, h = 256;      // pixels of the finished picture
    bool free = false;         // drawn in pixels instead of in a box of 100
    int slice = 0;             // margin on every side that is never stretched
    std::string look;
    std::string aura;  // material of a light around the finished icon, or empty
    std::vector<IconStep> steps;
};

struct IconBook {
    std::map<std::string, Look> looks;
    std::map<std::string, std::vector<IconStep>> shapes;
    std::vector<IconDesign> icons;
};

// All words and numbers that an icon is made of, also those of the shapes and looks in it.
std::string Recipe(const IconBook& book, const IconDesign& design);
std::string Recipe(const IconBook& book, const std::string& shape);

IconBook ReadIcons(const std::string& folder);
Image PaintIcon(const IconBook& book, const IconDesign& design);

}  // namespace Veltrane::Scenery
