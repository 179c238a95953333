#pragma once

#include <string>

#include "data/GearDefs.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// A set of top-grade gear, before any of it is won: its pieces and what wearing them does.
class SetPreviewPopup : public Popup {
public:
    explicit SetPreviewPopup(const GearSetDef& set) : _set(set) {}

    Vec2 Size() const override { return {960, 1150}; }
    std::string Title() const override { return _set.name; }
    void Build(RectNode* window) override;

private:
    void Piece(RectNode* area, int i);

    const GearSetDef& _set;
};

}  // namespace Veltrane::UI
