#pragma once

#include <string>

#include "engine/base/Signal.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The season pass: activity points become levels, and each level has a reward on two tracks.
class PassPopup : public Popup {
public:
    Vec2 Size() const override;
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float) override;
    void OnClosed() override { _changes.End(); }

private:
    static constexpr float RowH = 150;

    void Fill();

    void Header();
    void Banner();
    void Badge();
    void Season();
    void Points();
    void BuyLevel();
    void Buy();

    void Row(RectNode* row, int level);
    void Cell(RectNode* row, int level, bool premium);
    static void ClaimCell(int level, bool premium);
    static void ClaimAll();

    Ref<RectNode> _head, _content;
    Ref<ScrollView> _scroll;
    Ref<Button> _all, _buy;
    Ref<Label> _ends;
    bool _scrolled = false;  // to the current level, once
    bool _stale = false;
    Subscription _changes;
};

}  // namespace Veltrane::UI
