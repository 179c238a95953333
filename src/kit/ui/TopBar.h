#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "engine/base/Signal.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/RectOf.h"

namespace Veltrane::UI {

// The strip above the hub's screens: who the player is, how strong, and what there is to spend. Rewards fly to its
// chips.
class TopBar {
public:
    Ref<RectNode> Root;

    void Build(RectOf parent);
    void Refresh();
    void Tick(float dt);
    RectNode* CurrencyTarget(std::string_view currency) const;  // none while the bar is hidden

    void PowerDelta(int64_t d);  // a gain or loss that floats away
    static void Roll(Label* label, int64_t& shown, int64_t value);
    static std::string EnergyText(int64_t e, int64_t max);

private:
    using Action = std::function<void()>;

    void BuildAvatar();
    void BuildNames();
    void BuildChips();
    Label* Chip(float x, float y, std::string_view cur, Action onPlus);
    Label* SkinChip(const Sprite& art, float x, float y, std::string_view cur, Action onPlus);
    void RefreshPower();
    void RefreshAvatar();

    Ref<Label> _name, _realm, _power, _gold, _gem, _energy, _energyTimer;
    Ref<Image> _avatarRing, _frameImg, _face;
    Ref<RectNode> _avatarBox, _plaque;
    int64_t _goldShown = -1, _gemShown = -1, _powerShown = -1;  // below 0 before the first
    int64_t _powerBefore = -1;                                  // at this frame's start
    int _frameShown = -1, _powerFrame = -1;
    float _t = 0;
    std::vector<Subscription> _events;
};

}  // namespace Veltrane::UI
