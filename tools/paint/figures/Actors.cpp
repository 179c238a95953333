#include "Actors.h"

#include <stdexcept>

namespace Veltrane::Figures {

namespace {

class Person : public Actor {
 public:
  Person(Outfit o, bool female, float scale) : o(std::move(o)), female(female), scale(scale) {}
  Timing timing(const std::string& pose) const override {
    const Clip& c = clipOf(female, pose);
    return {c.frames, c.seconds, c.loop, c.lead, c.hit, pose.starts_with("at")};
  }
  void play(const std::string& pose, const Shoot& shoot) const override {
    for (const Frame& f : animate(clipOf(female, pose), o, female))
      shoot([&](Painter& g) {
        At sized(g, scaled(scale, scale));
        paintHero(g, o, female, f);
      });
  }
  V2 size(const std::string& pose) const override { return (clipOf(female, pose).seated ? V2{130, 156} : V2{100, 230}) * scale; }

 private:
  Outfit o;
  bool female;
  float scale;
};

struct ActInfo {
  const char* name;
  Act act;
  Timing timing;
};
const ActInfo kActs[] = {{"idle", Act::Idle, {14, 1.4f, true}}, {"walk", Act::Walk, {12, 0.96f, true}}, {"run", Act::Run, {10, 0.6f, true}},
    {"attack", Act::Attack, {12, 0.8f, false, 4, 6, true}}, {"cast", Act::Cast, {12, 1.2f, false, 4, 7}},
    {"stagger", Act::Stagger, {10, 1.0f, false, 3, 6}}, {"death", Act::Death, {12, 1.2f, false}}};
const ActInfo& actOf(const std::string& pose) {
  for (const ActInfo& a : kActs)
    if (a.name == pose) return a;
  throw std::invalid_argument("no such pose: " + pose);
}

class Animal : public Actor {
 public:
  explicit Animal(std::function<std::unique_ptr<Creature>()> make) : make(std::move(make)) {}
  Timing timing(const std::string& pose) const override { return actOf(pose).timing; }
  void play(const std::string& pose, const Shoot& shoot) const override {
    const ActInfo& a = actOf(pose);
    auto c = make();
    int frames = a.timing.frames, steps = std::max(1, (int)std::lround(a.timing.seconds * 120 / frames)), total = steps * frames;
    for (int s = 0; s < 3 * total; s++) c->step(a.timing.loop ? cueAt(a.act, (float)(s % total) / total) : cueAt(Act::Idle, 0));
    for (int s = 0; s < total; s++) {
      float t = (float)s / total;
      c->step(cueAt(a.act, t));
      if (s % steps == 0)
        shoot([&](Painter& g) {
          c->paint(g);
          if (a.act == Act::Death) g.vanish(clamp01((t - 0.45f) / 0.52f), c->soul());
        });
    }
  }
  V2 size(const std::string&) const override {
    auto c = make();
    for (int s = 0; s < 400; s++) c->step(cueAt(Act::Idle, 0));
    return measured([&](Painter& g) { c->paint(g); });
  }

 private:
  std::function<std::unique_ptr<Creature>()> make;
};

}  // namespace

std::unique_ptr<Actor> person(Outfit o, bool female, float size) { return std::make_unique<Person>(std::move(o), female, size); }
std::unique_ptr<Actor> creature(std::function<std::unique_ptr<Creature>()> make) { return std::make_unique<Animal>(std::move(make)); }

}  // namespace Veltrane::Figures
