#pragma once

#include <functional>
#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// A question with two answers. Texts come translated.
class ConfirmPopup : public Popup {
public:
    ConfirmPopup(std::string title, std::string msg, std::string ok, std::function<void()> onOk = nullptr,
                 std::string cancel = "");

    Vec2 Size() const override { return {860, 640}; }
    std::string Title() const override { return _title; }
    void Build(RectNode* window) override;

private:
    std::string _title, _msg, _ok, _cancel;
    std::function<void()> _onOk;
};

}  // namespace Veltrane::UI
