#pragma once

#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// A message with one button. Texts come translated.
class InfoPopup : public Popup {
public:
    InfoPopup(std::string title, std::string msg, std::string ok = "");

    Vec2 Size() const override { return {900, 760}; }
    std::string Title() const override { return _title; }
    void Build(RectNode* window) override;

private:
    std::string _title, _msg, _ok;
};

}  // namespace Veltrane::UI
