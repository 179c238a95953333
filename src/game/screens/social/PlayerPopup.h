#pragma once

#include <string_view>

#include "online/PlayerSnapshot.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI::SocialKit {

// Who somebody is, and what the player can do with them. It shows them as they were when it opened.
class PlayerPopup : public Popup {
public:
    explicit PlayerPopup(PlayerPtr p);

    std::string Title() const override;
    Vec2 Size() const override;
    void Build(RectNode* window) override;

private:
    void Figure(RectNode* showcase);
    void Words(RectNode* showcase);
    std::string State() const;
    void Tier(RectNode* showcase);
    std::string Relation() const;  // between master and disciple; empty when there is none
    void Bond(RectNode* showcase);
    void Records(RectNode* window);
    int ArenaRank() const;  // 0 beyond the board
    static void Stat(RectNode* grid, int col, int row, std::string_view label, std::string_view value,
                     const Color& color);
    void Actions(RectNode* window);
    void GiftButton(RectNode* window);
    void RefreshAdd();
    void RefreshGift();
    void AddFriend();
    void Gift();

    PlayerPtr _p;
    bool _mine, _friend;
    Ref<Button> _add, _gift;
    Ref<Engine::Label> _giftText;
};

}  // namespace Veltrane::UI::SocialKit
