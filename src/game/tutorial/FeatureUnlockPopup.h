#pragma once

#include <string>

#include "meta/ProgressSystem.h"
#include "ui/Popup.h"

namespace Veltrane::UI {

// Announces a part of the game that has just opened, and leads there.
class FeatureUnlockPopup : public Popup {
public:
    explicit FeatureUnlockPopup(Feature f) : _f(f) {}

    Vec2 Size() const override { return {860, 900}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

    static std::string Name(Feature f);  // as the event log has it
    static std::string IconOf(Feature f);
    static std::string Describe(Feature f);
    static void Open(Feature f);

private:
    Feature _f;
};

}  // namespace Veltrane::UI
