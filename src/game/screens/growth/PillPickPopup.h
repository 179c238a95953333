#pragma once

#include <functional>
#include <string>

#include "data/MetaDefs.h"
#include "ui/Popup.h"

namespace Veltrane::UI {

// Which pill goes into a slot for battles.
class PillPickPopup : public Popup {
public:
    // `done` is called once the slot has changed.
    PillPickPopup(int slot, std::function<void()> done) : _slot(slot), _done(std::move(done)) {}

    Vec2 Size() const override { return {900, 1000}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void AddRow(RectNode* list, const DanPillDef& pill);
    void Put(const std::string& pill);

    int _slot;
    std::function<void()> _done;
};

}  // namespace Veltrane::UI
