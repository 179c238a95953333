#pragma once

#include <functional>
#include <string>

#include "meta/ArtifactSystem.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Data {
struct ArtifactDef;
}
namespace Veltrane::Net {
class TxArgs;
}

namespace Veltrane::UI {

// One artifact, whether the player has it or not: what it does, what its next level brings, and where it is carried.
class ArtifactDetailPopup : public Popup {
public:
    explicit ArtifactDetailPopup(std::string id, std::function<void()> changed = nullptr)
        : _id(std::move(id)), _changed(std::move(changed)) {}

    // What owning it adds to the hero.
    static float CollectAtk(const ArtifactDef& def, int level);
    static float CollectHp(const ArtifactDef& def, int level);
    static int PullsToBest();  // until one of the highest rarity is certain
    static Image* Lock(RectOf parent, float size);

    Vec2 Size() const override { return {960, 1500}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    const ArtifactDef& Def() const;
    void Fill();
    RectNode* ShowIcon(const ArtifactPtr& owned, const Color& color);
    void Tags(const Color& color);
    void Growth(const ArtifactPtr& owned);
    float Texts(const ArtifactPtr& owned, float y);
    void HowToGet();
    void Wear();

    void Pill(float x, float w, std::string_view text, const Color& color);
    float Card(float y, std::string_view title, std::string_view text, Pnl style);
    void LevelBurst(RectNode* cell, const Color& color);
    void LevelUp();
    void Ask(std::string_view command, const TxArgs& args, UIKit::Action granted = nullptr);

    std::string _id;
    std::function<void()> _changed;
    Ref<RectNode> _body;
    bool _justLeveled = false;
};

}  // namespace Veltrane::UI
