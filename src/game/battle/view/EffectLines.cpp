#include <cmath>
#include <unordered_map>
#include <vector>

#include "battle/view/EffectLine.h"
#include "battle/view/FxCurves.h"
#include "ui/ProcSprites.h"
#include "ui/Theme.h"

namespace Veltrane::Battle {
namespace {

using Does = EffectLine::Does;
using Fx = BattleView::Fx;

// --- Words of the notation

constexpr EffectLine Layer(std::string_view art, Vec2 at, float size, float life, int order, float from = 0,
                           float to = 0) {
    return {.name = art, .at = at, .size = size, .life = life, .order = order, .from = from, .to = to};
}
constexpr EffectLine Layer(std::string_view art, float up, float size, float life, int order, float from = 0,
                           float to = 0) {
    return Layer(art, Vec2{0, up}, size, life, order, from, to);
}
constexpr EffectLine Shock(float size, float life) {
    return {.does = Does::Shockwave, .size = size, .life = life};
}
constexpr EffectLine Burst(float up, float size) {
    return {.does = Does::Burst, .at = {0, up}, .size = size};
}
constexpr EffectLine Spark(float up, float size) {
    return {.does = Does::Spark, .at = {0, up}, .size = size};
}
constexpr EffectLine Dust(float size) {
    return {.does = Does::Dust, .size = size};
}
constexpr EffectLine Puff(float up) {
    return {.does = Does::Puff, .at = {0, up}};
}
constexpr EffectLine Bolt() {
    return {.does = Does::Bolt};
}
constexpr EffectLine Shake(float amount, float seconds) {
    return {.does = Does::Shake, .size = amount, .life = seconds};
}
constexpr EffectLine Beat(float timeScale, float seconds) {
    return {.does = Does::Beat, .size = timeScale, .life = seconds};
}
constexpr EffectLine Punch(float factor, float in, float hold, float out, float lean) {
    return {.does = Does::Punch, .size = factor, .life = out, .in = in, .hold = hold, .lean = lean};
}
constexpr EffectLine Sound(std::string_view name, float volume, float pitch = 1) {
    return {.does = Does::Sound, .name = name, .size = volume, .pitch = pitch};
}

// --- Shapes in place of missing art

Sprite SoftGlow() {
    return ProcSprites::Glow(128, 2);
}
Sprite TallGlow() {
    return ProcSprites::Glow(128, 0.8f);
}
Sprite GroundMark() {
    return ProcSprites::Circle(128, {1, 0.9f, 0.5f, 0.15f}, {1, 0.9f, 0.5f, 0.9f}, 8);
}

// --- Motions

void Contract(Fx& f, float k, Vec2) {
    float s = 3.2f - 2 * k;
    f.Scale(s, 0.38f * s);
}

void Flicker(Fx& f, float k, Vec2) {
    f.Sr->color.a = k < 0.16f ? 1 : k < 0.26f ? 0.25f : k < 0.4f ? 1 : 1 - (k - 0.4f) / 0.6f;
}

void Erupt(Fx& f, float k, Vec2 start) {
    float up = k < 0.25f ? Tw::Apply(Ease::OutBack, 4 * k) : 1;
    f.MoveTo(start - Vec2{0, 0.35f * (1 - up)});
    f.Scale(1, std::max(0.05f, up));
    f.Fade(Late(k, 0.6f));
}

void EruptMirrored(Fx& f, float k, Vec2 start) {
    f.Sr->flipped = true;
    Erupt(f, k, start);
}

void Twist(Fx& f, float k, Vec2 start) {
    f.MoveTo(start + Vec2{0.12f * std::sin(18 * k), 0.25f * k});
    float s = 0.7f + 0.4f * Out(k);
    f.Scale(s * (1 + 0.08f * std::sin(30 * k)), s);
    f.Fade(Late(k, 0.7f));
}

void Roll(Fx& f, float k, Vec2) {
    f.Tr().angle = 380 * k;
    BattleView::FadeScale(f, k, 0.6f, 1.2f);
}

void LightPillar(Fx& f, float k, Vec2) {
    f.Scale(1.5f * (1 + k), 9);
    f.Fade(std::sin(Pi * k));
}

// --- The effects

constexpr uint32_t Frost = 0x9FE0FF, Ember = 0xFFB36B, Storm = 0x9CC6FF;

struct Recipe {
    std::string_view effect;
    std::vector<EffectLine> lines;
};

const std::vector<EffectLine> Blade{
    Layer("", 0.05f, 1, 0.36f, 700).Or(GroundMark).Moves(Contract),
    Layer("VFX/vfx_flysword", 6, 4.5f, 0.34f, 1300)
        .Or(ProcSprites::Crescent)
        .Tint(0xFFE9A0)
        .Turned(-90)
        .Climbs(-4.8f, Ease::InQuad),
    Beat(0.45f, 0.35f),
    Burst(0.6f, 3.5f).Tint(Theme::Gold).After(0.34f),
    Shock(5.5f, 0.75f).Tint(Theme::Gold).After(0.34f),
    Puff(0.3f).After(0.34f),
    Shake(0.3f, 0.35f).After(0.34f),
    Sound("sfx_explode", 1).After(0.34f),
};

const std::vector<EffectLine> Ice{
    Layer("VFX/vfx_ice", 0.7f, 1.2f, 0.75f, 1150, 1, 1.3f)
        .Or(ProcSprites::Sparkle)
        .Tint({0.8f, 0.95f, 1, 0.9f})
        .Grows(0.8f),
    Layer("VFX/fx_iceburst", 0.45f, 1.6f, 0.5f, 1145, 0.5f, 1.1f).Grows(0.8f),
    Sound("sfx_ice", 0.35f),
};

constexpr EffectLine Flame = Layer("VFX/vfx_fire", 0.5f, 2.2f, 0.62f, 1150, 0.4f, 1.2f).Or(SoftGlow).Grows(0.7f);

const std::vector<EffectLine> Shield{
    Layer("VFX/vfx_shield", 1.1f, 3, 1.1f, 1150, 0.7f, 1.15f).Or(SoftGlow).Tint({1, 1, 1, 0.8f}),
    Sound("sfx_shield", 0.5f),
};

const std::vector<EffectLine> Wind{
    Layer("VFX/fx_tornado", 1.1f, 2.6f, 0.95f, 1100).Moves(Twist),
    Layer("VFX/vfx_wave", 0.8f, 2.4f, 0.95f, 1100).Or(SoftGlow).Tint(0xCFFFF6).Moves(Roll).IfNo("VFX/fx_tornado"),
};

constexpr EffectLine Rock(float side, float size) {
    return Layer("VFX/fx_earth", {side, 0.55f}, size, 0.55f, 1120)
        .Solid()
        .Grows(0.7f)
        .Moves(side < 0 ? EruptMirrored : Erupt);
}

// The ground breaks open.
std::vector<EffectLine> Earth(const EffectLine& shock, const EffectLine& shake, const EffectLine& sound) {
    return {
        shock.Grows(0.6f), Rock(-1.1f, 1.5f), Rock(0, 2.1f), Rock(1.1f, 1.5f), Dust(1.5f).Grows(0.7f), shake, sound};
}

const Recipe Recipes[]{
    // Strikes
    {"heavyhit",
     {Layer("VFX/hit_crit", 0.9f, 1.9f, 0.4f, 1260, 0.5f, 1.25f).Tint(0xFF8A6A), Shake(0.16f, 0.18f),
      Sound("sfx_hit", 0.6f, 0.75f)}},
    {"dashhit",
     {Layer("VFX/slash_x", 0.9f, 1.6f, 0.4f, 1260, 0.5f, 1.25f).Tint(0xFF6B6B), Shake(0.1f, 0.18f),
      Sound("sfx_hit", 0.6f, 0.75f)}},
    {"armorbreak",
     {Layer("VFX/armor_break", 0.9f, 2, 0.55f, 1250, 0.6f, 1.35f).Solid(), Spark(0.9f, 1.6f), Shake(0.1f, 0.15f),
      Sound("sfx_stun", 0.5f)}},
    {"shieldbreak",
     {Layer("VFX/armor_break", 0.9f, 2, 0.55f, 1250, 0.6f, 1.35f).Solid().Tint(0xF0C27A), Spark(0.9f, 1.6f),
      Shake(0.1f, 0.15f), Sound("sfx_shield_break", 0.85f)}},
    {"giantsword", Blade},
    {"tatsat", Blade},
    {"icesword",
     {Layer("VFX/vfx_ice", 5, 1.4f, 0.26f, 1250).Or(ProcSprites::Crescent).Climbs(-4.4f, Ease::InQuad),
      Layer("VFX/fx_iceburst", 0.6f, 2, 0.45f, 1255, 0.5f, 1.15f).After(0.26f),
      Burst(0.5f, 1.1f).Tint(Frost).IfNo("VFX/fx_iceburst").After(0.26f),
      Shock(1.8f, 0.45f).Tint(0xBFEAFF).After(0.26f), Sound("sfx_ice", 0.4f).After(0.26f)}},

    // Elements
    {"thunder",
     {Layer("VFX/vfx_thunder", 1.9f, 3.8f, 0.46f, 1250).Moves(Flicker),
      Shock(2.4f, 0.5f).Tint(Storm).If("VFX/vfx_thunder"), Bolt().Tint(0xA9CBFF).IfNo("VFX/vfx_thunder"),
      Layer("VFX/fx_thunderhit", 0.8f, 2.2f, 0.4f, 1255, 0.8f, 1.15f),
      Burst(0.4f, 1.3f).Tint(Storm).IfNo("VFX/fx_thunderhit"), Sound("sfx_thunder", 0.45f)}},
    {"ice", Ice},
    {"freeze", Ice},
    {"fire", {Flame, Shake(0.1f, 0.15f), Sound("sfx_explode", 0.5f)}},
    {"breath", {Flame, Shake(0.1f, 0.15f), Sound("sfx_fire", 0.5f)}},
    {"explode",
     {Flame.OfElement(), Layer("VFX/hit_crit", 0.6f, 2.4f, 0.4f, 1160, 0.5f, 1.3f).Grows(0.7f), Dust(1.4f).Grows(0.7f),
      Shock(2.6f, 0.55f).Tint(Ember).OfElement().Grows(0.7f), Shake(0.1f, 0.15f), Sound("sfx_explode", 0.5f)}},
    {"lotus", {Layer("VFX/vfx_lotus", 0.4f, 2.2f, 0.8f, 1050, 0.3f, 1.2f).Or(SoftGlow).Solid().Grows(0.8f)}},

    // Support
    {"heal",
     {Layer("VFX/vfx_heal", 0.8f, 1.8f, 0.95f, 1150, 0.8f, 1.1f).Or(ProcSprites::Sparkle).Climbs(1),
      Sound("sfx_heal", 0.5f)}},
    {"shield", Shield},
    {"invuln", Shield},

    // Earth, steps and wind
    {"quake", Earth(Shock(5, 0.7f).OfEvent(), Shake(0.2f, 0.35f), Sound("sfx_stun", 0.6f))},
    {"slam", Earth(Shock(5, 0.7f).Tint(0xFF8A6B), Shake(0.35f, 0.35f), Sound("sfx_explode", 0.6f))},
    {"ultblast", Earth(Shock(5, 0.7f).OfEvent(), Shake(0.55f, 0.6f), Sound("sfx_ult_blast", 1))},
    {"mdash", {Dust(1.1f), Sound("sfx_dash", 0.4f)}},
    {"dust", {Dust(0.8f)}},
    {"wind", Wind},

    // What goes with an aura
    {"awaken",
     {Beat(0.35f, 0.55f), Layer("", 3, 1, 1.6f, 1060).Or(TallGlow).Tint(Theme::Gold).Moves(LightPillar),
      Sound("sfx_gacha_rare", 0.8f), Punch(0.9f, 0.2f, 0.35f, 0.7f, 0.5f)}},
    {"artifact", {Beat(0.5f, 0.35f)}},
    {"bossdeath", {Shake(0.45f, 0.6f), Sound("sfx_explode", 1, 0.7f), Punch(0.84f, 0.25f, 0.55f, 0.9f, 0.55f)}},
    {"gourd", {Sound("sfx_upgrade", 0.4f, 1.4f)}},
    {"ring", {Sound("sfx_upgrade", 0.4f, 1.4f)}},
    {"seal", {Sound("sfx_upgrade", 0.4f, 1.4f)}},
    {"summon",
     {Layer("VFX/smoke_summon", 0.5f, 2.2f, 0.7f, 1100, 0.5f, 1.3f).Solid(),
      Layer("VFX/rune_circle", 0.03f, 2.4f, 0.8f, 690, 0.8f, 1.15f).If("VFX/smoke_summon"),
      Sound("sfx_summon", 0.4f).If("VFX/smoke_summon"), Sound("sfx_summon", 0.5f).IfNo("VFX/smoke_summon")}},
};

}  // namespace

std::span<const EffectLine> LinesOf(std::string_view effect) {
    static const auto byName = [] {
        std::unordered_map<std::string_view, std::span<const EffectLine>> lines;
        for (const Recipe& recipe : Recipes) lines[recipe.effect] = recipe.lines;
        return lines;
    }();
    auto found = byName.find(effect);
    return found == byName.end() ? std::span<const EffectLine>() : found->second;
}

}  // namespace Veltrane::Battle
