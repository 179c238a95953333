#pragma once

#include <functional>
#include <string>
#include <vector>

#include "meta/InventorySystem.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Puts one piece of gear up for auction, at one of three starting prices.
class ConsignPopup : public Popup {
public:
    ConsignPopup(GearPtr it, std::function<void()> done) : _it(std::move(it)), _done(std::move(done)) {}

    Vec2 Size() const override { return {980, 1240}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void Item(RectNode* window);
    void Option(RectNode* window, int tier);
    void Dress();
    void Send();

    GearPtr _it;
    std::function<void()> _done;
    int _tier = 1;
    std::vector<Ref<Image>> _opts;
};

}  // namespace Veltrane::UI
