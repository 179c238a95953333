#pragma once

#include <functional>
#include <string>

#include "data/MetaDefs.h"
#include "online/PlayerSnapshot.h"
#include "save/WorldRecords.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// One vein of the map: what it yields, who holds it, and what the player can do about it.
class VeinNodePopup : public Popup {
public:
    using Action = std::function<void()>;
    VeinNodePopup(const VeinNodeDef& node, Action changed) : _n(node), _changed(std::move(changed)) {}
    Vec2 Size() const override { return {960, 1180}; }
    std::string Title() const override { return _n.name; }
    void Build(RectNode* window) override;
    void Tick(float dt) override;

private:
    void BuildGrade();
    void BuildYields();
    void BuildOwn(RectNode* box);
    void BuildOwnButtons();
    void BuildOwner(RectNode* box, const PlayerPtr& owner);
    void BuildFree(RectNode* box);
    void BuildCapture(std::string_view label);
    void RefreshStore(bool force);
    void Capture();
    void Collect();
    void Abandon();

    const VeinNodeDef& _n;
    const Action _changed;
    std::string _ownerId;             // whom the player sees; empty when the vein is free
    std::shared_ptr<VeinHold> _hold;  // when it is the player's
    Ref<UIKit::Bar> _fill;
    Ref<RectNode> _grid;
    Ref<Label> _wait;
    std::string _sig;  // of the reward that the grid shows
    float _t = 0;
};

}  // namespace Veltrane::UI
