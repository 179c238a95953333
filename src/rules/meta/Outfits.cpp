#include "meta/Outfits.h"

#include <algorithm>

#include "core/Events.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/Telemetry.h"
#include "data/GameData.h"
#include "meta/HeroStats.h"
#include "meta/Lists.h"

namespace Veltrane::Meta {

static bool IsPlain(std::string_view id) {
    return id.empty() || id == Outfits::Base;
}

// The first of the names that a picture exists for.
static std::string FirstPicture(std::initializer_list<std::string> names) {
    for (const std::string& name : names)
        if (!name.empty() && Front::PictureExists(name)) return name;
    return {};
}

static std::string AsFemale(std::string name) {
    if (size_t at = name.find("hero_"); at != std::string::npos) name.replace(at, 5, "hero_f_");
    return name;
}

std::string Outfits::Current() {
    const std::string& pin = G::S().outfit;
    if (pin == Base) return {};
    return !pin.empty() && Unlocked(pin) ? pin : Auto();
}

bool Outfits::Unlocked(std::string_view setId) {
    return setId == Base || (G::HasSave() && Contains(G::S().outfitsUnlocked, setId));
}

std::string Outfits::Auto() {
    if (!G::HasSave() || !G::Inv) return {};
    const SetCount* best = nullptr;
    std::vector<SetCount> counts = HeroStats::CountSets(G::Inv->Find(G::S().equipped));
    for (const SetCount& count : counts) {
        if (count.Pieces < PiecesForLook) continue;
        bool better = !best || count.Pieces > best->Pieces ||
                      (count.Pieces == best->Pieces && count.Set->IsS() && !best->Set->IsS());
        if (better) best = &count;
    }
    return best ? best->Set->id : std::string();
}

std::string Outfits::Track() {
    std::string id = Auto();
    if (id.empty() || Unlocked(id)) return {};
    G::S().outfitsUnlocked.push_back(id);
    G::Save();
    Telemetry::Log("outfit_unlock", {{"set", id}});
    return id;
}

void Outfits::Pin(std::string_view setId) {
    if (!setId.empty() && !Unlocked(setId)) return;
    G::S().outfit = std::string(setId);
    G::Save();
    Events::RaiseInventory();
}

bool Outfits::Female() {
    return G::HasSave() && G::S().gender == 1;
}

bool Outfits::FemaleArt() {
    return Front::ClipExists("hero_f", "idle");
}

std::string Outfits::Prefix(bool female) {
    return female && FemaleArt() ? "hero_f" : "hero";
}

std::string Outfits::AnimId(std::string_view setId) {
    return AnimIdFor(Female(), setId.empty() ? Current() : std::string(setId));
}

std::string Outfits::AnimIdFor(bool female, std::string_view id) {
    std::string prefix = Prefix(female), own = prefix + "_" + std::string(id);
    if (IsPlain(id)) return prefix;
    if (Front::ClipExists(own, "idle")) return own;
    if (prefix != "hero") return prefix;
    return Front::PictureExists("Characters/" + own) ? std::string() : prefix;
}

// "hero_cultivate" in the outfit that is worn; empty in the plain one.
static std::string AsWorn(std::string_view name) {
    const std::string look = Outfits::Current();
    return look.empty() ? look
                        : Outfits::Prefix(Outfits::Female()) + "_" + look + std::string(name.substr(name.rfind('_')));
}

std::string Outfits::HeroStill(std::string_view plain) {
    if (const std::string worn = FirstPicture({"Characters/" + AsWorn(plain)}); !worn.empty()) return worn;
    std::string name(plain), female = Female() && FemaleArt() ? AsFemale(name) : std::string();
    if (!female.empty())
        if (std::string found = FirstPicture({"Characters/" + female, female}); !found.empty()) return found;
    return FirstPicture({"Characters/" + name, name});
}

std::string Outfits::Seated() {
    const std::string seated = HeroStill("hero_cultivate");
    return seated.empty() ? HeroStill("hero_idle") : seated;
}

std::string Outfits::HeroClip(std::string_view id) {
    if (std::string worn = AsWorn(id); !worn.empty() && Front::ClipExists(worn, "idle")) return worn;
    if (!Female() || !FemaleArt()) return std::string(id);
    std::string female = AsFemale(std::string(id));
    return Front::ClipExists(female, "idle") ? female : std::string();
}

static std::string FemalePainting(const std::string& path) {
    size_t file = path.rfind('/') + 1, mark = path.rfind('_');
    bool numbered = mark != std::string::npos && mark > file && mark + 1 < path.size() &&
                    std::all_of(path.begin() + long(mark) + 1, path.end(), [](char c) { return c >= '0' && c <= '9'; });
    return numbered ? path.substr(0, mark) + "_f" + path.substr(mark) : path + "_f";
}

std::string Outfits::Painting(std::string_view path) {
    std::string plain(path);
    return FirstPicture({Female() && FemaleArt() ? FemalePainting(plain) : std::string(), plain});
}

std::string Outfits::RealmClip(int realm) {
    return (Female() && FemaleArt() ? "Video/realm_f_" : "Video/realm_") + std::to_string(realm);
}

std::string Outfits::Avatar(std::string_view setId) {
    return AvatarFor(Female(), setId.empty() ? Current() : std::string(setId));
}

std::string Outfits::AvatarFor(bool female, std::string_view id) {
    std::string plain = "UI/avatar_" + Prefix(female);
    return FirstPicture({IsPlain(id) ? std::string() : plain + "_" + std::string(id), plain, "UI/avatar_hero"});
}

std::string Outfits::Still(std::string_view setId) {
    return StillFor(Female(), setId.empty() ? Current() : std::string(setId));
}

std::string Outfits::StillFor(bool female, std::string_view id) {
    std::string plain = "Characters/" + Prefix(female);
    return FirstPicture({IsPlain(id) ? std::string() : plain + "_" + std::string(id), plain + "_idle", "hero_idle"});
}

GearPtr Outfits::Weapon() {
    return G::HasSave() && G::Inv ? G::Inv->Find(G::S().equipped[0]) : nullptr;
}

int Outfits::WeaponRarity() {
    GearPtr weapon = Weapon();
    return weapon ? weapon->rarity : -1;
}

Color Outfits::SlashTint() {
    GearPtr weapon = Weapon();
    const GearSetDef* set = weapon ? G::Inv->SetOf(weapon) : nullptr;
    if (!set) return {};
    if (set->elem == "all") return Color::Rgb(0xF4C95D);
    if (set->elem.empty() || set->elem == "none") return Color::Rgb(0xBFFFE6);
    return G::Data->ElemColor(set->elem).Toward({}, 0.35f);
}

std::string Outfits::Flourish(std::string_view setId) {
    static constexpr std::pair<std::string_view, const char*> FlourishArt[]{
        {"s_phong", "fx_tornado"},     {"s_lien", "vfx_lotus"},       {"s_bang", "fx_iceburst"},
        {"s_phaquan", "fx_goldburst"}, {"s_batdong", "fx_earth"},     {"s_huyet", "vfx_blood"},
        {"s_tuyetanh", "vfx_shadow"},  {"s_nguhanh", "rune_circle"},  {"s_loi", "fx_thunderhit"},
        {"s_viem", "vfx_phoenix"},     {"s_tinhha", "vfx_flysword"},  {"n_thiethuyet", "slash_x"},
        {"n_huyenquy", "vfx_wave"},    {"n_truyphong", "fx_tornado"}, {"n_amda", "vfx_shadow"},
        {"n_sonlam", "slash_heavy"}};
    for (auto [set, effect] : FlourishArt)
        if (set == setId) return effect;
    return {};
}

bool Outfits::FlourishOpaque(std::string_view vfxId) {
    return vfxId == "vfx_blood" || vfxId == "vfx_shadow" || vfxId == "fx_earth";
}

}  // namespace Veltrane::Meta
