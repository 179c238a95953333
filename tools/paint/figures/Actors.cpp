#include "Actors.h"

#include <stdexcept>

namespace Veltrane::Figures {

namespace {

class Person : public Actor {
public:
    Person(Outfit o, bool female, float scale) : _o(std::move(o)), _female(female), _scale(scale) {}
    Timing TimingOf(const std::string& pose) const override {
        const Clip& c = ClipOf(_female, pose);
        return {c.frames, c.seconds, c.loop, c.lead, c.hit, pose.starts_with("at")};
    }
    void Play(const std::string& pose, const Shoot& shoot) const override {
        for (const Frame& f : Animate(ClipOf(_female, pose), _o, _female))
            shoot([&](Painter& g) {
                At sized(g, Scaled(_scale, _scale));
                PaintHero(g, _o, _female, f);
            });
    }
    V2 Size(const std::string& pose) const override {
        return (ClipOf(_female, pose).seated ? V2{130, 156} : V2{100, 230}) * _scale;
    }

private:
    Outfit _o;
    bool _female;
    float _scale;
};

struct ActInfo {
    const char* name;
    Act act;
    Timing timing;
};
const ActInfo Acts[] = {
    {"idle", Act::Idle, {14, 1.4f, true}},        {"walk", Act::Walk, {12, 0.96f, true}},
    {"run", Act::Run, {10, 0.6f, true}},          {"attack", Act::Attack, {12, 0.8f, false, 4, 6, true}},
    {"cast", Act::Cast, {12, 1.2f, false, 4, 7}}, {"stagger", Act::Stagger, {10, 1.0f, false, 3, 6}},
    {"death", Act::Death, {12, 1.2f, false}}};
const ActInfo& ActOf(const std::string& pose) {
    for (const ActInfo& a : Acts)
        if (a.name == pose) return a;
    throw std::invalid_argument("no such pose: " + pose);
}

class Animal : public Actor {
public:
    explicit Animal(std::function<std::unique_ptr<Creature>()> make) : _make(std::move(make)) {}
    Timing TimingOf(const std::string& pose) const override { return ActOf(pose).timing; }
    void Play(const std::string& pose, const Shoot& shoot) const override {
        const ActInfo& a = ActOf(pose);
        auto c = _make();
        int frames = a.timing.frames, steps = std::max(1, (int)std::lround(a.timing.seconds * 120 / frames)),
            total = steps * frames;
        for (int s = 0; s < 3 * total; s++)
            c->Step(a.timing.loop ? CueAt(a.act, (float)(s % total) / total) : CueAt(Act::Idle, 0));
        for (int s = 0; s < total; s++) {
            float t = (float)s / total;
            c->Step(CueAt(a.act, t));
            if (s % steps == 0)
                shoot([&](Painter& g) {
                    c->Paint(g);
                    if (a.act == Act::Death) g.Vanish(Clamp01((t - 0.45f) / 0.52f), c->Soul());
                });
        }
    }
    V2 Size(const std::string&) const override {
        auto c = _make();
        for (int s = 0; s < 400; s++) c->Step(CueAt(Act::Idle, 0));
        return Measured([&](Painter& g) { c->Paint(g); });
    }

private:
    std::function<std::unique_ptr<Creature>()> _make;
};

}  // namespace

std::unique_ptr<Actor> PersonActor(Outfit o, bool female, float size) {
    return std::make_unique<Person>(std::move(o), female, size);
}
std::unique_ptr<Actor> CreatureActor(std::function<std::unique_ptr<Creature>()> make) {
    return std::make_unique<Animal>(std::move(make));
}

}  // namespace Veltrane::Figures
