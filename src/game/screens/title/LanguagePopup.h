#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "ui/Popup.h"

namespace Veltrane::UI {

// The language of the game's texts, or that of the device. It counts from the next start on.
class LanguagePopup : public Popup {
public:
    bool OverTitle = false;  // then its question, too, belongs above the title
    std::function<void()> Chosen;

    static std::string NameOf(std::string_view code);  // in its own language

    Vec2 Size() const override { return {900, 1480}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void Row(RectNode* window, std::string_view label, std::string_view code, float& y);
    void Pick(std::string_view code);
};

}  // namespace Veltrane::UI
