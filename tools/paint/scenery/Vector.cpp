#include "Vector.h"

#include <librsvg/rsvg.h>

#include <memory>
#include <stdexcept>

namespace Veltrane::Scenery {

namespace {

using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;
using Context = std::unique_ptr<cairo_t, decltype(&cairo_destroy)>;

Surface NewSurface(int w, int h) {
    return {cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h), cairo_surface_destroy};
}

const uint32_t* RowOf(const Surface& s, int y) {
    return reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(s.get()) +
                                             size_t(y) * cairo_image_surface_get_stride(s.get()));
}

}  // namespace

Image DrawVector(int w, int h, const std::function<void(Pen*)>& draw) {
    Surface surface = NewSurface(w, h);
    Context pen{cairo_create(surface.get()), cairo_destroy};
    draw(pen.get());
    cairo_surface_flush(surface.get());
    Image out(w, h);
    for (int y = 0; y < h; y++) {
        const uint32_t* row = RowOf(surface, y);
        for (int x = 0; x < w; x++) out.At(x, y) = Rgb(row[x]) * Rgba{1, 1, 1, (row[x] >> 24) / 255.0f};
    }
    return out;
}

Field SvgMask(const std::string& fragment, int w, int h, float span, float x, float y) {
    std::string view =
        std::to_string(x) + " " + std::to_string(y) + " " + std::to_string(span) + " " + std::to_string(span * h / w);
    std::string svg =
        "<svg xmlns=\"http://www.w3.org/2000/svg\" color=\"#000\" viewBox=\"" + view + "\">" + fragment + "</svg>";
    std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle{
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr), g_object_unref};
    if (!handle) throw std::runtime_error("bad SVG: " + fragment.substr(0, 80));
    Surface surface = NewSurface(w, h);
    Context pen{cairo_create(surface.get()), cairo_destroy};
    RsvgRectangle area{0, 0, double(w), double(h)};
    rsvg_handle_render_document(handle.get(), pen.get(), &area, nullptr);
    cairo_surface_flush(surface.get());
    Field mask(w, h);
    for (int py = 0; py < h; py++) {
        const uint32_t* row = RowOf(surface, py);
        for (int px = 0; px < w; px++) mask.At(px, py) = int(row[px] >> 24) / 255.0f;
    }
    return mask;
}

void SetColour(Pen* pen, Rgba c) {
    float a = std::max(c[3], 0.0001f);
    cairo_set_source_rgba(pen, c[0] / a, c[1] / a, c[2] / a, c[3]);
}

void FillAndInk(Pen* pen, Rgba ink, double width) {
    cairo_fill_preserve(pen);
    SetColour(pen, ink);
    cairo_set_line_width(pen, width);
    cairo_stroke(pen);
}

void SetGradient(Pen* pen, float x0, float y0, float x1, float y1, const std::vector<Rgba>& stops) {
    cairo_pattern_t* p = cairo_pattern_create_linear(x0, y0, x1, y1);
    for (size_t i = 0; i < stops.size(); i++) {
        Rgba c = stops[i];
        float a = std::max(c[3], 0.0001f);
        cairo_pattern_add_color_stop_rgba(p, double(i) / std::max<size_t>(1, stops.size() - 1), c[0] / a, c[1] / a,
                                          c[2] / a, c[3]);
    }
    cairo_set_source(pen, p);
    cairo_pattern_destroy(p);
}

}  // namespace Veltrane::Scenery
