#pragma once

#include <functional>
#include <string>

#include "meta/PetSystem.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Which pet goes along into battle, or helps from afar.
class PetPickPopup : public Popup {
public:
    using Done = std::function<void(const std::string& id)>;  // none: the place was emptied

    // `slot`: -1 goes along; 0 and 1 help.
    PetPickPopup(int slot, Done done) : _slot(slot), _done(std::move(done)) {}

    Vec2 Size() const override { return {980, 1560}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void Card(RectNode* content, const PetDef& def, const PetPtr& pet, Vec2 place, bool here);
    void Pick(const std::string& id);

    int _slot;
    Done _done;
};

}  // namespace Veltrane::UI
