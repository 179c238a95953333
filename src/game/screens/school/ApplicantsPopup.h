#pragma once

#include "core/Loc.h"
#include "meta/SuDo.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Those who ask the player to be their master.
class ApplicantsPopup : public Popup {
public:
    Vec2 Size() const override { return {1000, 1500}; }
    std::string Title() const override { return Loc::T("Thu Đồ"); }
    void Build(RectNode* window) override;

private:
    void Fill();
    void Row(const DisciplePtr& applicant, int index);
    void TakeIn(const std::string& id);
    void Decline(const DisciplePtr& applicant);

    Ref<RectNode> _content;
    Ref<Label> _slots;
};

}  // namespace Veltrane::UI
