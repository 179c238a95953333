#pragma once

#include "core/Loc.h"
#include "online/OnlineRecords.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Those who might become the player's master.
class MasterPickPopup : public Popup {
public:
    Vec2 Size() const override { return {1000, 1680}; }
    std::string Title() const override { return Loc::T("Tìm Sư Tôn"); }
    void Build(RectNode* window) override;

private:
    void Fill();
    void Refresh();
    void Card(const MentorCard& card, int index);
    static void Words(RectNode* plate, const MentorCard& card);
    void TeaButton(RectNode* plate, const MentorCard& card);

    Ref<RectNode> _content;
    Ref<Button> _refresh;
};

}  // namespace Veltrane::UI
