// Painted objects: flat shapes given a height, a material, light from the upper left and ink lines.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

enum class Finish { Metal, Stone, Gem, Silk, Cloth, Wood, Paper, Glow, Plain };

struct Material {
    const char* name;
    Finish finish;
    Ramp ramp;
};
const Material& MaterialNamed(const std::string& name);

// How a shape rises: a rounded rim with a flat top, a full round body, a ridge, a hollow with a rim,
// not at all (written on the part below), a wash that blooms in the middle, or light without a body.
enum class Form { Rim, Round, Ridge, Sunk, Flat, Wash, Light };
Form FormNamed(const std::string& name);

// Distance in pixels to the nearest pixel outside (inside = true) or inside the mask. Beyond the reach it is not exact.
constexpr float Everywhere = 1e6f;
Field DistanceTo(const Field& mask, bool inside, float reach = Everywhere);

// Lays a shape on a picture with its soft shadow and ink line. Rim is in units: the width of the rim, or the
// reach of a light. Unit is one hundredth of an icon, in pixels.
void LayPart(Image& canvas, const Field& mask, Form form, const Material& m, float rim, uint32_t seed, float unit);

// Puts an ink outline around everything that is painted.
Image Inked(Image picture, float width, Rgba ink);

}  // namespace Veltrane::Scenery
