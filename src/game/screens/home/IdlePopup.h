#pragma once

#include <string>

#include "net/TxReply.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// What has gathered while the hero was in seclusion, and two hours more of it at once.
class IdlePopup : public Popup {
public:
    Vec2 Size() const override { return {1000, 1420}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float dt) override;

private:
    static std::string RatesLine();
    void BuildQuick(RectNode* window);
    void Refresh();
    void RefreshTags();
    void RefreshQuick();
    void Claim();
    void QuickPaid();
    void QuickAd();
    std::function<void(const TxReply&)> QuickDone();

    Ref<Label> _time, _quickSub, _tideHint;
    Ref<UIKit::Bar> _bar;
    Ref<RectNode> _grid, _tags;
    Ref<GridLayout> _gl;
    Ref<Engine::Button> _quick;
    bool _quickIsAd = false;
    bool _shown = false;  // the rewards have come in once
    float _t = 0;
    std::string _tagKey;  // what the tags were made from
};

}  // namespace Veltrane::UI
