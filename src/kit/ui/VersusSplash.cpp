#include "ui/VersusSplash.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "audio/AudioManager.h"
#include "core/Fmt.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/Haptics.h"
#include "core/Loc.h"
#include "engine/base/Maths.h"
#include "meta/CultivationSystem.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/SocialKit.h"
#include "ui/UIKit.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

namespace {

constexpr float tilt = -12, InEnd = 0.72f, exitSeconds = 0.34f;
constexpr Color flashColor{1, 0.97f, 0.88f, 1};

float Out(float x) {
    float left = 1 - Clamp01(x);
    return 1 - left * left * left;
}

Image* Simple(RectOf parent, const char* name, const Sprite& sprite, const Color& color) {
    Image* img = UIKit::Image(parent, sprite, color, false, name);
    img->kind = ImageKind::Simple;
    return img;
}

}  // namespace

VersusSplash* VersusSplash::Play(const Fight& fight, std::function<void()> onDone, float hold) {
    if (!G::UI || !G::UI->TopLayer || !fight.me || !fight.opp) {
        if (onDone) onDone();
        return nullptr;
    }
    RectNode* root = UIKit::Stretch(UIKit::New("Versus", G::UI->TopLayer));
    auto* splash = root->Add<VersusSplash>(fight, std::move(onDone), hold);
    _playing = splash;
    if (G::Audio) {
        Front::Sfx("sfx_swipe", 0.9f);
        G::Audio->Duck(-6, hold + InEnd + exitSeconds);
    }
    return splash;
}

VersusSplash::VersusSplash(const Fight& fight, std::function<void()> onDone, float hold)
    : _onDone(std::move(onDone)), _hold(hold) {
    _cg = rect.Add<CanvasGroup>();
    Image* tap = UIKit::Stretch(UIKit::Image(&rect, ProcSprites::White(), {0, 0, 0, 0.002f}, true, "Tap"));
    tap->rect.Add<Button>([this] { Skip(); });
    Backdrop();
    _content = UIKit::Stretch(UIKit::New("Content", &rect));

    Side &left = _sides[0], &right = _sides[1];
    left = {nullptr, nullptr, nullptr, {-230, 250}, {-222, 770}, -1};
    right = {nullptr, nullptr, nullptr, {230, -390}, {222, -860}, 1};
    // The picture is composed for tall screens: on shorter ones all moves towards the middle.
    float tight = std::max(0.f, (2340 - rect.Height()) / 2);
    for (Side& side : _sides) {
        side.plateAt.y += side.from * tight;
        side.figureAt.y += side.from * tight / 2;
    }
    left.half = Half("Blue", {0.14f, 0.34f, 0.82f, 0.55f}, {0.04f, 0.1f, 0.36f, 0.74f}, true);
    right.half = Half("Red", {0.62f, 0.08f, 0.12f, 0.55f}, {0.3f, 0.02f, 0.06f, 0.76f}, false);
    Image* glow = UIKit::Image(_content, ProcSprites::Glow(64, 1.5f), {1, 0.8f, 0.42f, 0.5f}, false, "SeamGlow");
    UIKit::At(glow, 0.5f, 0.5f, 0, 0, 170, 3400)->rect.angle = tilt;
    Image* seam = UIKit::Image(_content, ProcSprites::White(), {1, 0.94f, 0.74f, 1}, false, "Seam");
    UIKit::At(seam, 0.5f, 0.5f, 0, 0, 8, 3400)->rect.angle = tilt;
    Caption(fight);
    left.figure = Fighter(SocialKit::Figure(fight.me), left.figureAt, false, {0.45f, 0.7f, 1, 0.55f});
    right.figure = Fighter(SocialKit::Figure(fight.opp), right.figureAt, true, {1, 0.42f, 0.36f, 0.55f});
    left.plate = Plate(_content, fight.me, fight.meLuck, false, left.plateAt);
    right.plate = Plate(_content, fight.opp, fight.oppLuck, true, right.plateAt);
    Crest();
    Update(0);
}

void VersusSplash::Backdrop() {
    constexpr float height = 2460;
    Sprite art = Art::Get("Backgrounds/bg_arena_vs");
    float width = art ? std::max(art.size.x * height / art.size.y, 1120.f) : 1200;
    Image* bg = Simple(&rect, "Bg", art ? art : ProcSprites::White(), art ? Color() : Theme::Hex("#141833"));
    UIKit::At(bg, 0.5f, 0.5f, 0, 0, std::max(width, rect.Width()), height)->aspect = Aspect::Cover;
}

// Its inner edge lies on the middle, about which it is turned.
RectNode* VersusSplash::Half(const char* name, const Color& top, const Color& bottom, bool left) {
    Image* half = Simple(_content, name, ProcSprites::Gradient(top, bottom), {});
    const float width = std::max(1600.f, 0.65f * rect.Width());
    UIKit::At(half, 0.5f, 0.5f, 0, 0, width, 3400, left ? 1.f : 0.f, 0.5f)->rect.angle = tilt;
    return &half->rect;
}

void VersusSplash::Caption(const Fight& fight) {
    float height = fight.sub.empty() ? 124 : 184;
    auto top = [](auto* item, float y, float w, float h) { return UIKit::Pin(item, 0.5f, 1, 0, y, w, h); };
    top(Simple(_content, "CaptionBand", ProcSprites::BandH(0.16f), {0.03f, 0.03f, 0.08f, 0.84f}), -100, 1300, height);
    for (float y : {-100.f, -100 - height + 3})
        top(Simple(_content, "CaptionRule", ProcSprites::BandH(0.3f), {1, 0.84f, 0.42f, 0.85f}), y, 1000, 3);
    Label* caption = UIKit::Text(_content, fight.caption, 66, Theme::Gold, {}, Tx::Title, "Caption");
    UIKit::OneLine(top(caption, -120, 1000, 92), 40)->gradient = Theme::GoldGradient;
    if (fight.sub.empty()) return;
    UIKit::OneLine(top(UIKit::Text(_content, fight.sub, 32, {}, {}, Tx::Outline, "Sub"), -214, 1000, 48), 24);
}

RectNode* VersusSplash::Fighter(const Sprite& still, Vec2 at, bool mirrored, const Color& aura) {
    RectNode* group = UIKit::At(UIKit::New("Fighter", _content), 0.5f, 0.5f, at.x, at.y, 600, 700);
    UIKit::At(UIKit::Image(group, ProcSprites::Glow(128, 1.3f), aura, false, "Aura"), 0.5f, 0.5f, 0, 20, 700, 860);
    Image* figure = UIKit::Stretch(UIKit::OptionalArt(group, still, "Figure"));
    figure->aspect = Aspect::Kept;
    if (mirrored) figure->rect.scale = {-1, 1};
    return group;
}

static void PowerChip(RectOf plate, int64_t power, float side, float x, float y, float widest) {
    Image* pill = UIKit::Pill(plate, Btn::Gold, 200, 42, "Power");
    std::string text = Loc::F("<size=80%>Lực chiến</size>  <b>{0}</b>", Fmt::Num(double(power)));
    Label* label = UIKit::OneLine(UIKit::Text(pill, text, 27, Theme::Ink, {}, Tx::Plain, "T"), 18);
    float width = std::min(widest, std::ceil(label->Preferred().x + 40));
    UIKit::Pin(pill, side, 1, x, y, width, 42);
    UIKit::Stretch(label, 14, 2, 14, 5);
}

RectNode* VersusSplash::Plate(RectOf parent, const PlayerPtr& who, const std::string& luck, bool right, Vec2 at) {
    const float side = right ? 1.f : 0.f, inwards = right ? -1.f : 1.f, x = 194 * inwards, widest = 378;
    const Align align = right ? Along::Right : Along::Left;
    RectNode* plate = UIKit::At(UIKit::New(right ? "PlateR" : "PlateL", parent), 0.5f, 0.5f, at.x, at.y, 600, 228);
    UIKit::Stretch(UIKit::TintPanel(plate, right ? "red" : "blue", "Bg"));
    UIKit::Pin(SocialKit::Avatar(plate, who, 150), side, 0.5f, 26 * inwards, 0, 150, 150);

    auto line = [&](std::string_view text, float size, const Color& color, Tx style, float y, float h) {
        return SocialKit::Label(plate, text, size, color, align, style, side, 1, x, y, widest, h, side, 1);
    };
    line(SocialKit::Safe(who->Name), 42, {}, Tx::Title, -16, 56)->least = 26;
    line(G::Cult->FullName(who->RealmStep), 28, SocialKit::RealmColor(who->RealmStep), Tx::Outline, -72, 38);
    PowerChip(plate, who->Power, side, x, -113, widest);
    if (!luck.empty()) line(luck, 26, {}, Tx::Outline, -162, 40);
    return plate;
}

void VersusSplash::Crest() {
    _ring = UIKit::Image(_content, ProcSprites::Glow(128, 1.2f), {1, 0.85f, 0.5f, 0}, false, "Ring");
    UIKit::At(_ring, 0.5f, 0.5f, 0, -70, 420, 420);
    _crest = UIKit::At(UIKit::New("Crest", _content), 0.5f, 0.5f, 0, -70, 440, 386);
    _crestCg = _crest->Add<CanvasGroup>();
    _crestCg->alpha = 0;
    if (Sprite emblem = Art::UIIcon("vs_emblem"))
        UIKit::Stretch(UIKit::Image(_crest, emblem, {}, false, "Emblem"))->aspect = Aspect::Kept;
    else
        UIKit::Stretch(UIKit::Text(_crest, "VS", 210, Theme::Gold, {}, Tx::Title, "VS"))->gradient =
            Theme::GoldGradient;
    _flash = UIKit::Stretch(UIKit::Image(&rect, ProcSprites::White(), flashColor.Faded(0), false, "Flash"));
    Label* hint = UIKit::Text(&rect, Loc::T("Chạm để bỏ qua"), 28, {1, 1, 1, 0.8f}, {}, Tx::Outline, "Hint");
    UIKit::Pin(hint, 0.5f, 0, 0, 80, 600, 44)->style = Theme::MatHint();
    _hintCg = hint->rect.Add<CanvasGroup>();
    _hintCg->alpha = 0;
}

void VersusSplash::Update(float dt) {
    if (_done) return;
    _t += std::min(dt, 0.05f);
    float exit = _exitAt >= 0 ? _exitAt : _hold + InEnd;
    if (_t >= exit) return Leave(Clamp01((_t - exit) / exitSeconds));
    Enter();
    if (_slammed) Hold();
    _hintCg->alpha = 0.85f * Clamp01((_t - 0.9f) / 0.3f);
}

void VersusSplash::Enter() {
    _cg->alpha = Clamp01(_t / 0.16f);
    float halves = 1 - Out(_t / 0.3f), figures = 1 - Out((_t - 0.08f) / 0.38f), plates = 1 - Out((_t - 0.26f) / 0.3f);
    for (const Side& side : _sides) {
        side.half->SetPosition({side.from * 1800 * halves, 0});
        side.figure->SetPosition(side.figureAt + Vec2{900, -60} * (side.from * figures));
        side.plate->SetPosition(side.plateAt + Vec2{side.from * 1100 * plates, 0});
    }
    if (_slammed) return;
    float come = Clamp01((_t - 0.5f) / 0.22f);
    _crestCg->alpha = come;
    _crest->SetScale(2.8f - 1.8f * come * come);
    if (come == 1) Slam(true);
}

void VersusSplash::Hold() {
    float u = _t - InEnd, shake = std::max(0.f, 1 - u / 0.3f), ring = Clamp01(u / 0.45f);
    _content->SetPosition({16 * std::sin(90 * u) * shake, 12 * std::cos(77 * u) * shake});
    _flash->color.a = 0.32f * std::max(0.f, 1 - u / 0.14f);
    _ring->rect.SetScale(0.6f + 2.6f * ring);
    _ring->color.a = 0.85f * (1 - ring);
    _crest->SetScale(1 + 0.035f * std::sin(5 * u));
    for (const Side& side : _sides) side.figure->SetPosition(side.figureAt - Vec2{side.from * 14 * u, 0});
}

void VersusSplash::Leave(float part) {
    if (!_slammed) Slam(false);
    float gone = part * part;
    _content->SetPosition({0, 0});
    for (const Side& side : _sides) {
        side.half->SetPosition({side.from * 1800 * gone, 0});
        side.figure->SetPosition(side.figureAt + Vec2{side.from * 700 * gone, 0});
        side.plate->SetPosition(side.plateAt + Vec2{side.from * 900 * gone, 0});
    }
    _crest->SetScale(1 + 0.5f * gone);
    _flash->color.a = 0;
    _cg->alpha = 1 - part;
    if (part == 1) Finish();
}

void VersusSplash::Slam(bool felt) {
    _slammed = true;
    _crestCg->alpha = 1;
    if (!felt) return;
    Front::Sfx("sfx_vs_slam");
    Haptics::Play(Haptics::Kind::Heavy);
}

void VersusSplash::Skip() {
    if (_exitAt < 0 && _t >= 0.3f) _exitAt = _t;
}

void VersusSplash::Finish() {
    if (std::exchange(_done, true)) return;
    auto done = std::exchange(_onDone, nullptr);
    rect.Destroy();
    if (done) done();
}

// However it ends, whoever waits must hear of it.
void VersusSplash::OnDestroy() {
    if (std::exchange(_done, true)) return;
    if (auto done = std::exchange(_onDone, nullptr)) done();
}

}  // namespace Veltrane::UI
