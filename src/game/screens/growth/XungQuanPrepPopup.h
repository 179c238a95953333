#pragma once

#include <functional>
#include <string>

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Before the trial at the gate of a layer, or before its repetition for a better foundation: what is at stake, and
// pills to take along.
class XungQuanPrepPopup : public Popup {
public:
    using Action = std::function<void()>;

    // `step` is the layer behind the gate; `changed` hears that the hero's layers may be others now.
    XungQuanPrepPopup(int step, bool retrain, Action changed)
        : _step(step), _retrain(retrain), _changed(std::move(changed)) {}

    Vec2 Size() const override { return {960, 1260}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void BuildHeader(RectNode* window);
    std::string LayerLine() const;
    std::string TrialLine() const;
    void BuildGrades(RectNode* window);
    static void Toggle(RectNode* window, const std::string& pill, const std::string& name, const std::string& what,
                       float y, std::function<void(bool)> set);
    void BuildRetrain(RectNode* window);
    void BuildTrial(RectNode* window);
    void AskToPass();
    static void Launch(bool widen, bool heart, const Action& changed);

    int _step;
    bool _retrain;
    Action _changed;
    bool _widen = false, _heart = false;  // the pills chosen
};

}  // namespace Veltrane::UI
