#pragma once

#include <functional>
#include <string>

#include "engine/canvas/TextField.h"
#include "net/ServerRecords.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Brings the account here whose code was made on another device.
class TransferEnterPopup : public Popup {
public:
    using Done = std::function<void(const AccountReply&)>;
    // Over the title screen what it asks has to lie above that, too.
    TransferEnterPopup(Done done, bool inGame) : _done(std::move(done)), _inGame(inGame) {}

    Vec2 Size() const override { return {940, 1000}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

    static constexpr int ShortestPass = 6, LongestPass = 32;
    static int Letters(std::string_view text);  // as a reader counts them
    static std::string NetWhy(std::string_view err);
    static TextField* PassField(RectNode* parent, std::string_view placeholder, float y);
    static Label* Message(RectNode* parent, float y);

private:
    void Use(bool replace);
    void Refused(const AccountReply& reply);
    void AskForSeat(const AccountReply& reply);
    static std::string Why(const AccountReply& reply);

    const Done _done;
    const bool _inGame;
    Ref<TextField> _code, _pass;
    Ref<Label> _msg;
    bool _busy = false;
};

}  // namespace Veltrane::UI
