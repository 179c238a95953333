#pragma once

#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// Three chests that open with the lotus flowers won in a chapter.
class StarChestPopup : public Popup {
public:
    explicit StarChestPopup(int chapter) : _chapter(chapter) {}

    Vec2 Size() const override { return {1000, 1000}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void BuildBar(RectNode* window, int stars);
    void BuildChest(RectNode* window, int tier);
    void Claim(int tier);

    int _chapter;
};

}  // namespace Veltrane::UI
