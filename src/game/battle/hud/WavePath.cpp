#include "battle/hud/WavePath.h"

#include <cmath>

#include "core/G.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UISkin.h"

namespace Veltrane::Battle {

WavePath::WavePath(RectOf parent) : Root(UIKit::New("Waves", parent)) {
    Root->SetSize({W, H});
    BuildTrack();
    BuildBoss();
    BuildPill();
}

static Sprite SkinOr(std::string_view id, const Sprite& drawn) {
    const Sprite skin = UISkin::Get(id);
    return skin ? skin : drawn;
}

void WavePath::BuildTrack() {
    static constexpr float width = XB - X0, density = 10 / 3.f;
    RectNode* track = UIKit::Pin(UIKit::New("Track", Root), 0, 0.5f, X0, 0, width, TrackH);
    UIKit::Stretch(UIKit::Image(track, ProcSprites::Rounded(9, Color::Rgb(0x2E2846), Ink, 3), {}, false, "Rim"), -3, -3,
                   -3, -3);
    auto* fill = UIKit::Image(track, SkinOr("bar_fill", ProcSprites::White()), GoldRim, false, "Fill");
    fill->aspect = Aspect::Free;
    fill->density = density;
    fill->rect.Place({{0, 0}, {0.001f, 1}, {0, 0.5f}, {}, {}});
    _fill = &fill->rect;
    if (const Sprite shine = UISkin::Get("bar_gloss")) {
        auto* gloss = UIKit::Stretch(UIKit::Image(fill, shine, {}, false, "Gloss"));
        gloss->aspect = Aspect::Free;
        gloss->density = density;
    }
    _nodes = UIKit::Pin(UIKit::New("Nodes", Root), 0, 0.5f, X0, 0, width, H);
    const Sprite glow = SkinOr("wave_glow", ProcSprites::Glow(64, 1.6f));
    _ring = UIKit::At(UIKit::Image(_nodes, glow, {1, 1, 1, 0}, false, "Ring"), 0.5f, 0.5f, 0, 0, 64, 64);
}

void WavePath::BuildBoss() {
    const Sprite face = SkinOr("wave_boss", ProcSprites::Circle(64, Color::Rgb(0xD62C34), Ink, 4));
    _boss = UIKit::At(UIKit::Image(Root, face, {}, false, "Boss"), 0, 0.5f, XB, 0, BossS, BossS);
    if (const Sprite head = UISkin::Get("wave_boss_head"))
        UIKit::Stretch(UIKit::Image(_boss, head, {}, false, "Head"), 12, 14, 12, 10)->aspect = Aspect::Kept;
}

void WavePath::BuildPill() {
    const Sprite face = SkinOr("wave_pill", ProcSprites::Rounded(20, Color::Rgb(0x342C54), Ink, 3));
    auto* pill = UIKit::Pin(UIKit::Image(Root, face, {}, false, "Pill"), 0, 0.5f, 0, 0, PillW, PillH);
    pill->aspect = Aspect::Free;
    _label = UIKit::Stretch(UIKit::OneLine(UIKit::Text(pill, "", 26, {}, {}, Tx::Outline, "Label"), 18), 13, 7, 13, 11);
}

void WavePath::Set(std::string_view label, float progress, int waves, int current, bool bossOut) {
    _label->SetText(label);
    progress = std::clamp(progress, 0.f, 1.f);
    if (std::abs(progress - _frac) > 0.0008f) {
        _frac = progress;
        _fill->SetAnchors({0, 0}, {std::max(0.001f, progress), 1});
        _fill->SetActive(progress > 0.004f);
    }
    if (waves != _count) BuildNodes(waves);
    if (current != _next) Light(current);
    _boss->rect.SetActive(waves > 0 || bossOut);
    if (bossOut == _bossOut) return;
    _bossOut = bossOut;
    if (bossOut) {
        Tw::Pop(&_boss->rect, 1.35f, 0.4f);
        _popT = 0.45f;
    } else {
        _boss->rect.SetScale(1);
    }
}

// --- Nodes. The last wave ends at the boss, so it has none of its own.

void WavePath::BuildNodes(int waves) {
    ClearRoad();
    Renew();
    _count = waves;
    for (const Ref<Image>& dot : _dots) dot->rect.Destroy();
    _dots.clear();
    const Sprite off = SkinOr("wave_node_off", ProcSprites::Circle(32, Color::Rgb(0x3A3456), Ink, 3));
    for (int i = 1; i < waves; i++) {
        auto* node = UIKit::Image(_nodes, off, {}, false, "Node");
        _dots.push_back(UIKit::At(node, float(i) / float(waves), 0.5f, 0, 0, NodeS, NodeS));
    }
    _next = -1;
}

void WavePath::Light(int current) {
    const int previous = std::exchange(_next, current);
    const Sprite on = UISkin::Get("wave_node_on"), off = UISkin::Get("wave_node_off");
    for (int j = 0; j < int(_dots.size()); j++) {
        Image& dot = *_dots[size_t(j)];
        const bool lit = j < current;
        if (on && off)
            dot.sprite = lit ? on : off;
        else
            dot.color = lit ? GoldRim : Color();
        const float size = j == current - 1 ? NodeS * 1.28f : NodeS;
        dot.rect.SetSize({size, size});
        if (j == current - 2 && previous > 0 && previous < current) Tw::Pop(&dot.rect, 1.45f, 0.3f);
    }
    const bool ahead = current > 0 && current < _count;
    _ring->rect.SetActive(ahead);
    if (!ahead) return;
    const Vec2 place{float(current) / float(_count), 0.5f};
    _ring->rect.SetAnchors(place, place);
    _ring->rect.MoveFirst();
}

void WavePath::Tick(float dt) {
    _t += dt;
    const float wave = std::sin(4.2f * _t);
    if (_ring->rect.Active()) _ring->color.a = 0.55f + 0.35f * wave;
    if (_popT > 0)
        _popT -= dt;
    else if (_bossOut)
        _boss->rect.SetScale(1 + 0.06f * std::sin(5 * _t));
    for (const Door& door : _doors) {
        if (door.Next) door.Rt->SetScale(1.12f + 0.05f * wave);
    }
}

// --- The road: what waits between the waves

static Sprite Medallion(const Color& rim) {
    return ProcSprites::Circle(96, Color::Rgb(0x1F2A3D), rim, 7);
}

void WavePath::Road(const BattleSim& sim, int current) {
    if (!_roadBuilt) BuildRoad(sim);
    for (Door& door : _doors) {
        const int kind = size_t(door.Slot) < sim.EventPlan.size() ? sim.EventPlan[size_t(door.Slot)] : door.Kind;
        if (kind == door.Kind) continue;
        const bool changed = std::exchange(door.Kind, kind) >= 0;
        Paint(door);
        if (changed) Tw::Pop(door.Rt.Get(), 1.3f, 0.3f);
    }
    if (current == _roadNext) return;
    _roadNext = current;
    for (Door& door : _doors) {
        door.Next = door.Boundary == current;
        door.Cg->alpha = door.Boundary < current ? 0.5f : 1;
        door.Frame->sprite = Medallion(door.Next ? GoldRim : Jade);
        if (!door.Next) door.Rt->SetScale(1);
    }
}

void WavePath::BuildRoad(const BattleSim& sim) {
    ClearRoad();
    _roadBuilt = true;
    _roadNext = -1;
    if (_count <= 0) return;
    BuildDoors(sim);
    MarkElites(sim);
    const Sprite crown = Art::UIIcon("ic_crown");
    if (sim.Cfg.BossId.empty() || !crown) return;
    Mark(UIKit::At(UIKit::Image(_boss, crown, {}, false, "Crown"), 0.5f, 0.5f, 30, 14, 40, 31))->rect.angle = -20;
}

void WavePath::ClearRoad() {
    for (const Ref<RectNode>& mark : _marks) {
        if (mark) mark->Destroy();
    }
    _marks.clear();
    _doors.clear();
    for (const Ref<Image>& dot : _dots) dot->rect.SetActive(true);
}

const WavePath::Door* WavePath::DoorAt(int boundary) const {
    const auto door = std::ranges::find(_doors, boundary, &Door::Boundary);
    return door == _doors.end() ? nullptr : &*door;
}

void WavePath::BuildDoors(const BattleSim& sim) {
    const std::vector<int>& waves = sim.Cfg.EventsAfterWaves;
    for (int slot = 0; slot < int(waves.size()); slot++) {
        const int wave = waves[size_t(slot)], boundary = wave + 1;
        if (wave < 0 || boundary >= _count || DoorAt(boundary)) continue;
        _dots[size_t(wave)]->rect.SetActive(false);
        _doors.push_back(MakeDoor(slot, boundary));
    }
}

WavePath::Door WavePath::MakeDoor(int slot, int boundary) {
    Door door{.Slot = slot, .Boundary = boundary};
    door.Rt = UIKit::At(UIKit::New("Door" + std::to_string(slot), _nodes), float(boundary) / float(_count), 0.5f, 0, 0,
                        DoorS, DoorS);
    door.Cg = door.Rt->Add<CanvasGroup>();
    door.Cg->takesTaps = false;
    _marks.push_back(door.Rt);
    door.Frame = UIKit::Stretch(UIKit::Image(door.Rt, Medallion(Jade), {}, false, "Medallion"));
    const float in = DoorS * 0.07f;
    door.Pic = UIKit::Stretch(UIKit::OptionalArt(door.Rt, {}, "Figure"), in, in, in, in);
    door.Pic->aspect = Aspect::Kept;
    return door;
}

void WavePath::Paint(Door& door) {
    const auto& events = G::Data->World.runEvents;
    const auto event = std::ranges::find(events, door.Kind, &RunEventDef::kind);
    door.Pic->sprite = event == events.end() ? Sprite() : Art::Get(event->npc);
}

void WavePath::MarkElites(const BattleSim& sim) {
    const std::vector<WaveDef>& waves = sim.Cfg.Waves;
    for (int boundary = 1; boundary <= std::min(int(waves.size()), _count); boundary++) {
        if (!std::ranges::any_of(waves[size_t(boundary) - 1].spawns, &SpawnDef::elite)) continue;
        if (const Door* door = DoorAt(boundary)) {
            UIKit::Pin(Skull(door->Rt, 24), 1, 0, 4, -2, 24, 24);
        } else if (boundary < _count) {
            _dots[size_t(boundary) - 1]->rect.SetActive(false);
            UIKit::At(Skull(_nodes, SkullS), float(boundary) / float(_count), 0.5f, 0, 0, SkullS, SkullS);
        } else if (sim.Cfg.BossId.empty()) {
            UIKit::At(Skull(_boss, 38), 0.5f, 0.5f, 0, 0, 38, 38);
        }
    }
}

Image* WavePath::Skull(RectOf parent, float size) {
    auto* plate = UIKit::Image(parent, ProcSprites::Circle(64, Color::Rgb(0x7A1420), Ink, 4), {}, false, "Elite");
    const Sprite art = Art::Get("Emoji/e_skull");
    const float in = size * 0.16f;
    UIKit::Stretch(UIKit::Image(plate, art ? art : ProcSprites::Circle(32, {}, Ink, 2), {}, false, "Skull"), in, in, in,
                   in);
    return Mark(plate);
}

Image* WavePath::Mark(Image* mark) {
    _marks.push_back(&mark->rect);
    return mark;
}

}  // namespace Veltrane::Battle
