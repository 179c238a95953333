#include "Studio.h"

namespace Veltrane::Figures {

namespace {

constexpr int kSharp = 2;                                          // painted larger by this factor, then reduced
constexpr float kLeft = 250, kRight = 280, kUp = 360, kDown = 40;  // room around the feet, in units

// Kept per thread: fresh memory costs more than the painting.
Canvas& paper(int w, int h) {
  static thread_local Canvas c(0, 0);
  c.clear();
  if (c.px.size() < (size_t)w * h) c = Canvas(w, h);
  c.w = w;
  c.h = h;
  return c;
}

Shot shot(int w, int h, float scale, V2 foot, const Scene& scene) {
  Canvas& c = paper(w * kSharp, h * kSharp);
  Painter g(c, scale * kSharp, foot * (float)kSharp);
  scene(g);
  return reduced(c, kSharp);
}

void momentOf(const Actor& a, const std::string& pose, float at, const std::function<void(const Scene&)>& use) {
  int n = 0, wanted = (int)(at * a.timing(pose).frames);
  a.play(pose, [&](const Scene& s) {
    if (n++ == wanted) use(s);
  });
}

// A halo that is larger than the picture must not end in a straight line.
void fadeEdges(Image& i, float margin) {
  for (int y = 0; y < i.h; y++)
    for (int x = 0; x < i.w; x++) {
      float rim = (float)std::min({x, i.w - 1 - x, y, i.h - 1 - y});
      if (rim < margin) i.at(x, y)[3] = (uint8_t)(i.at(x, y)[3] * smoothstep(0, margin, rim));
    }
}

}  // namespace

Reel film(const Actor& a, const std::string& pose, float tall) {
  V2 size = a.size(pose);
  float scale = tall / std::max(size.y, size.x / 1.6f);
  Reel r{a.timing(pose), (int)std::ceil((kLeft + kRight) * scale), (int)std::ceil((kUp + kDown) * scale), V2{kLeft, kUp} * scale,
      size * scale, {}};
  a.play(pose, [&](const Scene& s) { r.shots.push_back(shot(r.w, r.h, scale, r.foot, s)); });
  return r;
}

Shot momentShot(const Actor& a, const std::string& pose, float at, int w, int h, View v) {
  Shot out;
  momentOf(a, pose, at, [&](const Scene& s) { out = shot(w, h, w / v.width, {v.foot.x * w, v.foot.y * h}, s); });
  return out;
}

Image still(const Actor& a, const std::string& pose, float at, int w, int h, View v) { return merged(momentShot(a, pose, at, w, h, v)); }

Image standing(const Actor& a, const std::string& pose, float at, int tall, int wide) {
  Image out;
  momentOf(a, pose, at, [&](const Scene& s) {
    Shot small = shot(kLeft + kRight, kUp + kDown, 1, {kLeft, kUp}, s);  // to see how much room it takes
    Box b = boundsOf(small.body, 20).with(boundsOf(small.light, 90));
    float half = std::max(kLeft - b.x0, b.x1 - kLeft) + 4, up = kUp - b.y0 + 4, down = std::max(3.f, b.y1 - kUp + 2);
    float scale = std::min(tall / (up + down), wide / (2 * half));
    int w = (int)std::ceil(2 * half * scale), h = (int)std::ceil((up + down) * scale);
    Shot big = shot(w, h, scale, {w * 0.5f, up * scale}, s);
    fadeEdges(big.light, 0.07f * std::min(w, h));
    out = merged(big);
  });
  return out;
}

V2 measured(const Scene& s) {
  Box b = boundsOf(shot(kLeft + kRight, kUp + kDown, 1, {kLeft, kUp}, s).body, 128);
  return {(float)b.w(), kUp - b.y0};
}

}  // namespace Veltrane::Figures
