/*
 * Declares the profile popup, which keeps the tab it was constructed with, Me by default, beside
 * its tab buttons and body. The private methods are grouped by tab, and the static members can be
 * used without an instance.
 */
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/canvas/TextField.h"
#include "save/PlayerSave.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The player's own card: who they are, what their hero can do, and how the game behaves (ProfileSettings.cpp).
class ProfilePopup : public Popup {
public:
    // Forward declarations: a file that creates one of these needs its full definition as well. As
    // nested classes they may reach ProfilePopup's private members.
    class FramePopup;
    class RenamePopup;
    class GiftCodePopup;
    class PrivacyPopup;

    enum Tab { Me, Numbers, Wishes };
    explicit ProfilePopup(Tab tab = Me) : _tab(tab) {}

    static TextField* MakeInput(RectOf parent, std::string_view text, std::string_view placeholder);
    // Being static, it can be handed over directly as a button action, as AccountPopup does.
    static void AskDeleteAccount();

    Vec2 Size() const override { return {1000, 1790}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void Fill();
    std::function<void()> Refill();  // for whoever changes what is shown here

    void Profile();
    void Portrait(RectNode* card);
    void Names(RectNode* card);
    void Rank(RectNode* card);
    RectNode* Worn(float y, std::string_view what, std::string_view name, const Color& color);
    void Deeds();
    void Tile(int i, const Sprite& icon, std::string_view value, std::string_view label);

    void Stats();
    static void Row(RectOf content, std::string_view key, std::string_view value);

    void Settings();
    void SettingSlider(std::string_view label, float value, std::function<void(float)> setter, float y);
    // wish points to a bool member of SettingsState, so one method can serve different flags.
    void Toggle(std::string_view label, bool SettingsState::*wish, float y);
    void Doors();
    static std::string ServerName();
    void ServerRow(float y);
    static void ChangeServer();

    int _tab;
    UIKit::TabButtons _tabs;
    Ref<RectNode> _body;
};

}  // namespace Veltrane::UI
