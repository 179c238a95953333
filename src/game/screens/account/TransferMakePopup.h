#pragma once

#include <functional>
#include <string>

#include "engine/canvas/TextField.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Makes the code with which another device takes this account over, and shows it once.
class TransferMakePopup : public Popup {
public:
    explicit TransferMakePopup(std::function<void()> done) : _done(std::move(done)) {}

    Vec2 Size() const override { return {940, 1080}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void OnClosed() override { _closed = true; }

private:
    void Make();
    void ShowCode(const std::string& code);
    static std::string Why(std::string_view err);

    const std::function<void()> _done;
    Ref<RectNode> _body;
    Ref<TextField> _pass, _again;
    Ref<Label> _msg;
    bool _busy = false, _closed = false;
};

}  // namespace Veltrane::UI
