/*
 * Supplies the clan screen's shared pieces: card and band backgrounds, currency and funds chips,
 * rank art and names, role colors and the level-up celebration. Chips are measured by their text
 * before they are sized, so that rows can set them side by side. Where art may be lacking, a
 * fallback is used. CelebrateLevel compares an earlier level with the clan's current one and plays
 * the celebration on a rise.
 */
#include <algorithm>

#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "online/ClanRules.h"
#include "online/LocalOnlineService.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"
#include "ui/Celebration.h"
#include "ui/Pin.h"
#include "ui/SocialKit.h"
#include "ui/screens/sect/ClanScreen.h"

namespace Veltrane::UI {

Engine::Image* ClanScreen::Card(RectNode* row, bool hi) {
    return UIKit::Stretch(SocialKit::Card(row, hi));
}

// Returns the x where a following item may start, gap included; an empty reward returns x
// unchanged. With h 50 and text 40 wide, a chip is 51 + 40 + 6 = 97 wide and the next starts 115
// further on. A chip without a label counts as 60 of text.
float ClanScreen::Chips(RectNode* row, const Reward& r, float x, float y, float h, float ay) {
    for (const auto& [currency, amount] : r.Currencies) {
        RectNode* chip = UIKit::CurrencyChip(row, currency, Fmt::Num(amount), h);
        const Label* text = UIKit::ChipAmt(chip);
        const float w = 1.02f * h + (text ? text->Preferred().x : 60) + 6;
        UIKit::At(chip, 0, ay, x, y, w, h, 0, 0.5f);
        x += w + 18;
    }
    return x;
}

Engine::Image* ClanScreen::FloorPlaque(RectNode* row, std::string_view tint) {
    if (!tint.empty()) return UIKit::Stretch(UIKit::TintPanel(row, tint, "Band"), 0, 6, 0, 6);
    auto* plaque = UIKit::Stretch(UIKit::Panel(row, Pnl::Dark, "Band"), 0, 6, 0, 6);
    plaque->color = {0.72f, 0.74f, 0.8f, 0.92f};
    return plaque;
}

RectNode* ClanScreen::FundsChip(RectNode* parent, const std::string& amount, float h, int64_t cost) {
    const ClanState* clan = G::S().clan.get();
    // Without a clan nothing counts as lacking, so the amount keeps its usual color.
    const bool lacks = clan && clan->funds < cost;
    RectNode* chip = UIKit::CurrencyChip(parent, "gold", amount, h, lacks ? Color::Rgb(0xFF8A8A) : Color());
    // The chip is made as a gold one; its icon is swapped just when the cauldron art exists.
    if (const Sprite cauldron = Art::Get("UI/cauldron")) chip->GetBelow<Engine::Image>(false)->sprite = cauldron;
    const float width = UIKit::ChipAmt(chip)->Preferred().x;
    UIKit::FitChipAmt(UIKit::ChipAmt(chip), width, h);
    chip->SetWidth(1.02f * h + width + 2);
    return chip;
}

Sprite ClanScreen::TokenArt(int rank) {
    // Ranks outside 0 to 4 take the nearest token: -1 gives tok_1 and 7 gives tok_5.
    const int n = std::clamp(rank, 0, 4) + 1;
    const Sprite token = Art::Get("Icons/Clan/tok_" + std::to_string(n));
    return token ? token : Art::UIIcon("ic_clan");
}

std::string ClanScreen::ShortRank(const ClanRankDef& rank) {
    // The word is translated with its leading space, so cutting it leaves no gap at the end. A
    // name without it stays whole.
    const std::string disciple = Loc::T(" Đệ Tử");
    std::string name = rank.name;
    if (const size_t at = name.find(disciple); at != std::string::npos) name.erase(at, disciple.size());
    return name;
}

Color ClanScreen::RoleColor(int role) {
    switch (role) {
        case 1:
            return Color::Rgb(0x8255F2);
        case 2:
            return Color::Rgb(0xE7B53A);
        case 3:
            return Color::Rgb(0xE08A3C);
        case 4:
            return Color::Rgb(0x2F8FA8);
        default:
            return Color::Rgb(0x4A5068);
    }
}

void ClanScreen::CelebrateLevel(int before) {
    const auto clan = G::Online->MyClan();
    // Plays on a real rise only: 3 against a current 4 celebrates, while 4 against 4, or a before
    // of 0, does nothing.
    if (before <= 0 || !clan || before >= clan->Level) return;
    CelebrationSpec spec;
    spec.Headline = Loc::T("TÔNG MÔN THĂNG CẤP!");
    spec.Hero = Art::Get("Icons/Clan/clan_emblem_" + std::to_string(clan->Emblem));
    spec.HeroSize = 380;
    spec.Title = Loc::F("{0} · {1} Tông Môn", SocialKit::Safe(clan->Name), ClanRules::GradeName(clan->Level));
    spec.Line = Loc::F("Chính Điện cấp {0}  ·  thu nhận tối đa {1} đệ tử", clan->Level,
                       Fmt::Full(ClanRules::MaxMembers(clan->Level)));
    spec.Note = Loc::F("Các công trình được nâng tới cấp {0} bằng Tông Khố.", clan->Level);
    spec.Glow = {0.55f, 1, 0.8f, 0.75f};
    spec.Sfx = "sfx_rank_up";
    Celebration::Play(spec);
}

}  // namespace Veltrane::UI
