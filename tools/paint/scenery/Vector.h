// Vector drawing with Cairo and SVG, handed over as pictures and masks.
#pragma once
#include <cairo.h>

#include <functional>

#include "Canvas.h"

namespace Veltrane::Scenery {

using Pen = cairo_t;

Image DrawVector(int w, int h, const std::function<void(Pen*)>& draw);

// Cover (0..1) of an SVG fragment such as <path d="..."/>; the view starts at (x, y) and is span wide.
Field SvgMask(const std::string& fragment, int w, int h, float span, float x = 0, float y = 0);

void SetColour(Pen* pen, Rgba colour);
void FillAndInk(Pen* pen, Rgba ink, double width);  // fills with the current source, then outlines

// A gradient along a line; stops are spread evenly.
void SetGradient(Pen* pen, float x0, float y0, float x1, float y1, const std::vector<Rgba>& stops);

}  // namespace Veltrane::Scenery
