/*
 * Films a pose at a height whose sheets fit, packs the frames and writes pictures with a JSON
 * description. FilmFitting shrinks the height until Fits finds both the body and the light sheet
 * within 2048 on each side. SaveSheets then finds the boxes and packs them in the same way before
 * laying out the images. Index i means the same frame in boxes, positions, rects and offsets, so
 * no step may drop or reorder one.
 */
#include "Sheet.h"

#include <cstdio>
#include <numeric>

#include "Palette.h"

namespace Veltrane::Figures {

namespace {

constexpr int FrameGap = 4, Widest = 2048;

struct Packed {
    int w = 0, h = 0;
    std::vector<V2> at;
    long Area() const { return (long)w * h; }
};

// Rows of frames, the tallest first.
Packed InRows(const std::vector<Box>& b, const std::vector<int>& order, int width) {
    Packed p{width, 0, std::vector<V2>(b.size())};
    int x = FrameGap, y = FrameGap, row = 0, right = 0;
    for (int i : order) {
        if (x + b[i].W() + FrameGap > width) {
            x = FrameGap;
            y += row + FrameGap;
            row = 0;
        }
        // Stored under the frame's own index, whatever the order of placing.
        p.at[i] = {(float)x, (float)y};
        x += b[i].W() + FrameGap;
        row = std::max(row, b[i].H());
        right = std::max(right, x);
    }
    // Rounded up to a multiple of four, 101 to 104, which also lets the light sheet be halved
    // evenly.
    p.w = (right + 3) / 4 * 4;
    p.h = (y + row + FrameGap + 3) / 4 * 4;
    return p;
}

Packed PackedFor(const std::vector<Box>& b) {
    std::vector<int> order(b.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](int i, int j) { return b[i].H() > b[j].H(); });
    int widest = 0;
    for (const Box& x : b) widest = std::max(widest, x.W() + 2 * FrameGap);
    Packed best;
    // Starts at the widest frame with its gaps, so that each frame fits in a row at every width
    // tried.
    for (int w = widest; w <= std::max(widest, Widest); w += 16) {
        Packed p = InRows(b, order, w);
        // Longest side times area favours small sheets that are near to square. The 1.0 moves the
        // product to double before it can overflow.
        if (!best.w || std::max(p.w, p.h) * 1.0 * p.Area() < std::max(best.w, best.h) * 1.0 * best.Area()) best = p;
    }
    return best;
}

std::string List(const std::vector<int>& v) {
    std::string s = "[";
    for (size_t i = 0; i < v.size(); i++) s += (i ? "," : "") + std::to_string(v[i]);
    return s + "]";
}

std::string Described(const Reel& r, const Packed& p, const std::vector<Box>& boxes) {
    std::vector<int> rects, offs;
    for (size_t i = 0; i < boxes.size(); i++) {
        rects.insert(rects.end(), {(int)p.at[i].x, (int)p.at[i].y, boxes[i].W(), boxes[i].H()});
        offs.insert(offs.end(), {boxes[i].x0, boxes[i].y0});
    }
    const Timing& t = r.timing;
    char head[512];
    std::snprintf(head, sizeof head,
                  "{\"frames\":%zu,\"w\":%d,\"h\":%d,\"sheetW\":%d,\"sheetH\":%d,\"delayMs\":%.2f,\"loop\":%s,\"lead\":"
                  "%d,\"hit\":%d,"
                  "\"swing\":%d,\"pivotX\":%.5f,\"pivotY\":%.5f,\"bodyW\":%.1f,\"bodyH\":%.1f,\"facing\":\"right\",",
                  boxes.size(), r.w, r.h, p.w, p.h, 1000 * t.seconds / t.frames, t.loop ? "true" : "false", t.lead,
                  t.hit, t.swing ? 1 : 0, r.foot.x / r.w, 1 - r.foot.y / r.h, r.body.x, r.body.y);
    return head + ("\"rects\":" + List(rects)) + ",\"offs\":" + List(offs) + "}\n";
}

// Where the frames have something; empty if none has.
std::vector<Box> BoxesOf(const std::vector<Cutting>& frames) {
    std::vector<Box> boxes;
    bool any = false;
    for (const Cutting& f : frames) {
        any |= f.box.W() > 0;
        // An empty frame gets a small box instead of being skipped, which keeps the indices in
        // step.
        boxes.push_back(f.box.W() ? f.box : Box{0, 0, 2, 2});
    }
    return any ? boxes : std::vector<Box>{};
}

Image LaidOut(const std::vector<Cutting>& frames, const Packed& p) {
    Image sheet(p.w, p.h);
    for (size_t i = 0; i < frames.size(); i++) Place(sheet, frames[i].image, (int)p.at[i].x, (int)p.at[i].y);
    return sheet;
}

// Whether no sheet is larger than every phone can load; when enlarged, whether that is possible.
bool Fits(const Reel& r, float enlarged = 1) {
    for (const auto* frames : {&r.bodies, &r.lights}) {
        std::vector<Box> boxes = BoxesOf(*frames);
        // Takes 3 off each side before scaling, so that a fixed margin isn't enlarged: 103 at 4
        // times gives 400.
        if (enlarged > 1)
            for (Box& b : boxes) b = {0, 0, int((b.W() - 3) * enlarged), int((b.H() - 3) * enlarged)};
        if (Packed p = PackedFor(boxes); std::max(p.w, p.h) > Widest) return false;
    }
    return true;
}

}  // namespace

Reel FilmFitting(const Actor& a, const std::string& pose, float tall) {
    constexpr float Smaller = 0.88f, Sketch = 0.25f;
    const float wanted = tall;
    // The sketch is filmed once at a quarter of the height and only its boxes are scaled, by 4 at
    // first and 3.52 after one step down. It is an estimate, so the real film is checked again
    // below.
    if (a.TimingOf(pose).frames * tall > 5000) {  // seldom fits at once, which a sketch tells at little cost
        Reel sketch = Film(a, pose, tall * Sketch);
        while (!Fits(sketch, tall / wanted / Sketch)) tall *= Smaller;
    }
    Reel r = Film(a, pose, tall);
    while (!Fits(r)) r = Film(a, pose, tall *= Smaller);
    return r;
}

void SaveSheets(const Reel& r, Paint::Output& out) {
    // A layer with nothing in any frame writes neither picture nor text.
    if (std::vector<Box> boxes = BoxesOf(r.bodies); !boxes.empty()) {
        Packed p = PackedFor(boxes);
        out.Picture(Paletted(LaidOut(r.bodies, p)));
        out.Text(Described(r, p, boxes));
    }
    if (std::vector<Box> boxes = BoxesOf(r.lights); !boxes.empty()) {
        Packed p =
            PackedFor(boxes);  // light is soft: its texture has half the size, the description keeps the full one
        out.Picture(Halved(LaidOut(r.lights, p)), {.detail = 0.5f}, "_light");
        out.Text(Described(r, p, boxes), "_light");
    }
}

}  // namespace Veltrane::Figures
