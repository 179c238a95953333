#include "battle/popups/PerkWhen.h"

#include <algorithm>
#include <cmath>

#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Veltrane::Battle::PerkWhen {

const EffectDef* Main(const PerkDef* perk) {
    if (!perk) return nullptr;
    for (const EffectDef& effect : perk->effects) {
        if (!effect.hidden && effect.trig != "passive") return &effect;
    }
    return nullptr;
}

static constexpr std::pair<std::string_view, std::string_view> Moments[] = {
    {"onHit", "Khi đánh trúng"},  {"onCrit", "Khi chí mạng"},      {"onKill", "Khi hạ địch"},
    {"onBlade", "Mỗi nhát chém"}, {"onDodge", "Khi né"},           {"onParry", "Khi bị chém"},
    {"onDamaged", "Khi bị đánh"}, {"onTatSat", "Sau mỗi Tất Sát"}, {"onTranOpen", "Khi Kiếm Trận mở"},
    {"lowHp", "Khi máu thấp"},    {"crowd", "Khi bị vây"},         {"instant", "Ngay khi chọn"},
    {"waveStart", "Đầu mỗi đợt"}};

std::string Label(const PerkDef* perk, int level) {
    const EffectDef* effect = Main(perk);
    const std::string_view trig = effect ? std::string_view(effect->trig) : "";
    for (const auto& [word, text] : Moments) {
        if (word == trig) return Loc::T(text);
    }
    if (trig == "everyN") return Loc::F("Mỗi {0} đòn", std::max(effect->N(level), 1));
    if (trig == "everyBlade") return Loc::F("Mỗi {0} nhát chém", std::max(effect->N(level), 1));
    if (trig == "periodic") return Loc::F("Mỗi {0} giây", Num(effect->Interval(level)));
    return Loc::T("Luôn có");
}

std::string Tag(const PerkDef* perk, int level) {
    return Utf::Upper(Label(perk, level), Loc::Lang().c_str());
}

std::string Num(float v) {
    const float whole = RoundEven(v);
    if (std::abs(v - whole) < 0.01f) return std::to_string(int(whole));
    return NumberText::Write(v, "0.#", Loc::NumberCulture());
}

std::string Power(const PerkDef* perk, int level) {
    static constexpr std::string_view blows[] = {"dash",  "rain",   "wave",   "sword",  "lunge",   "whirl",  "chain",
                                                 "stomp", "cleave", "strike", "sunder", "explode", "tornado"};
    const EffectDef* effect = Main(perk);
    if (!effect || std::ranges::find(blows, effect->act) == std::end(blows)) return "";
    const float v = effect->V(level);
    return v > 0 ? Loc::F("{0}% Công", int(RoundEven(100 * v))) : "";
}

std::string Line(const PerkDef* perk, int level) {
    const std::string power = Power(perk, level);
    return Label(perk, level) + (power.empty() ? "" : " · " + power);
}

std::string Body(const PerkDef* perk, std::string_view desc) {
    constexpr int longestHead = 48;
    const std::string whole(desc);
    if (!Main(perk)) return whole;
    const std::string_view colon = ": ", wide = "：";
    const size_t narrowAt = desc.find(colon), wideAt = desc.find(wide), cut = std::min(narrowAt, wideAt);
    if (cut == desc.npos) return whole;

    const std::string_view head = desc.substr(0, cut);
    std::string_view rest = desc.substr(cut + (narrowAt < wideAt ? colon : wide).size());
    if (head.empty() || Utf::Length(head) > longestHead || Utf::Length(rest) < 2) return whole;
    if (head.find_first_of("%\n") != head.npos) return whole;
    rest.remove_prefix(std::min(rest.find_first_not_of(" \t\n"), rest.size()));
    if (rest.empty()) return whole;
    const std::string first = Utf::Cut(rest, 1);
    return Utf::Upper(first, Loc::Lang().c_str()) + std::string(rest.substr(first.size()));
}

}  // namespace Veltrane::Battle::PerkWhen
