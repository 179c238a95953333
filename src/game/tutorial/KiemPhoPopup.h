#pragma once

#include <string>

#include "engine/base/Color.h"
#include "ui/Popup.h"

namespace Veltrane::Data {
struct DaoInfoDef;
struct SkillSetDef;
}  // namespace Veltrane::Data

namespace Veltrane::UI {

// A skill set that has just opened: from the next battle on, its perks may be offered.
class KiemPhoPopup : public Popup {
public:
    explicit KiemPhoPopup(const SkillSetDef& s) : _s(s) {}

    Vec2 Size() const override { return {960, 1240}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void BuildHead(RectNode* window, const DaoInfoDef* dao);
    void BuildPerks(RectNode* window, const Color& color);
    std::string Story(const DaoInfoDef* dao) const;
    void BuildFoot(RectNode* window);

    const SkillSetDef& _s;
};

}  // namespace Veltrane::UI
