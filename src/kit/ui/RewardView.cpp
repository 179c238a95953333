#include "ui/RewardView.h"

#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/Tw.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

static void AddCurrency(RectNode* cell, const std::string& id, int64_t amount, float size) {
    const int tier = RewardView::Tier(id);
    const std::string name = id == "tuvi" ? Loc::T("Tu vi") : G::Data->CurrencyName(id);
    Sprite icon = Art::Currency(id);
    if (!icon && id == "tuvi") icon = Art::Currency("pill");
    RewardView::Tile(cell, UIKit::ItemCell(cell, icon, tier, size, Fmt::Num(double(amount)), false, 0, name), size,
                     name, tier);
}

// A save may hold gear that newer game data no longer knows: it shows as what it is called in the save.
static void AddGear(RectNode* cell, const GearItem& item, float size) {
    const GearItemDef* def = G::Data->GearItems.Find(item.itemId);
    const GearSetDef* set = def ? G::Data->GearSets.Find(def->setId) : nullptr;
    const std::string name = def ? std::string(def->name) : item.itemId;
    RectNode* tile =
        UIKit::ItemCell(cell, def ? Art::Gear(def->icon) : Sprite(), item.rarity, size,
                        std::string(G::Data->Rarity(item.rarity).short_), set && set->IsS(), item.stars, name);
    RewardView::Tile(cell, tile, size, name, item.rarity);
}

void RewardView::Fill(RectOf grid, const Reward& r, float size, bool animate) {
    int i = 0;
    auto add = [&](const char* name) {
        RectNode* cell = UIKit::New(name, grid);
        if (animate) Tw::Scale(cell, 0, 1, 0.3f, Ease::OutBack, 0.05f * float(i++));
        return cell;
    };
    for (const auto& [id, amount] : r.Currencies) AddCurrency(add("R"), id, amount, size);
    for (const auto& item : r.Gear) AddGear(add("G"), *item, size);
}

int RewardView::Tier(std::string_view id) {
    for (std::string_view best : {"gem", "egg", "shardS", "herbRare", "breakPill", "dan_kimdan", "dan_hoanhon"})
        if (id == best) return 4;
    for (std::string_view good : {"pill", "spin", "tuvi", "duyen", "pearl", "scroll", "petSoul", "veinStone"})
        if (id == good) return 3;
    return id.starts_with("dan_") ? 3 : 2;
}

void RewardView::Tile(RectNode* cell, RectOf tile, float size, std::string_view name, int tier) {
    UIKit::Pin(tile.node, 0.5f, 1, 0, 0, size, size);
    const float a = std::clamp(0.16f * size, 18.f, 24.f);
    auto* label = UIKit::Text(cell, name, a, Theme::Rarity(tier).Toward({}, 0.62f), {}, Tx::Outline, "Name");
    UIKit::Pin(label, 0.5f, 1, 0, -(size + 3), size + 16, RoundEven(1.45f * a));
    label->wrap = false;
    label->letterSpacing = -5;  // long names stay legible
    label->ellipsis = label->autoSize = true;
    label->least = 14;
    label->most = a;
}

void RewardView::Fit(RectOf grid, GridLayout* gl, const Reward& r, float areaW, float areaH, int maxCols) {
    if (!grid.node || !gl) return;
    const int n = int(r.Currencies.size() + r.Gear.size());
    const int cols = std::clamp(n, 1, maxCols), rows = std::max(1, (n + cols - 1) / cols);
    gl->columns = cols;
    auto length = [](float cell, float gap, int count) { return cell * float(count) + gap * float(count - 1); };
    grid->SetScale(std::min(
        {1.f, areaW / length(gl->cell.x, gl->spacing.x, cols), areaH / length(gl->cell.y, gl->spacing.y, rows)}));
}

}  // namespace Veltrane::UI
