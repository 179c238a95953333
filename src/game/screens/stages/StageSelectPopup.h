#pragma once

#include <string>
#include <vector>

#include "data/WorldDefs.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The stages of a chapter, one below the other.
class StageSelectPopup : public Popup {
public:
    explicit StageSelectPopup(int chapter) : _chapter(chapter) {}

    Vec2 Size() const override { return {1000, 1660}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

    // Who waits there. `prev` is who was shown for the stage before, so that neighbours differ; `kind` becomes 2 for a
    // boss, 1 for an elite enemy and 0 for others.
    static Sprite StageThumb(const StageDef& st, const RegionDef& reg, std::string& prev, int& kind);

private:
    struct Thumb {
        Sprite sprite;
        int kind = 0;
    };

    void TurnTo(int chapter);
    void Fill();
    void BuildRow(RectNode* row, const StageDef& st, const Thumb& thumb);
    void Pick(const StageDef& st);

    int _chapter;
    std::vector<Thumb> _thumbs;  // of the chapter's stages
    Ref<RectNode> _list;
    Ref<Label> _chTitle;
    Ref<ScrollView> _scroll;
};

}  // namespace Veltrane::UI
