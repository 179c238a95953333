#pragma once

#include <string>
#include <string_view>

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The hero's looks: one for each set of gear, and the plain one.
class OutfitPopup : public Popup {
public:
    Vec2 Size() const override { return {1000, 1580}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void Fill();
    void Card(std::string_view id, const std::string& name, int rarity, bool worn);
    static void State(RectNode* card, std::string_view id, bool unlocked, bool worn);
    void Pin(const std::string& id, std::string_view sound = {});

    Ref<RectNode> _grid;
    Ref<Label> _status;
    Ref<Engine::Button> _follow;
};

}  // namespace Veltrane::UI
