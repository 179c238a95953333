#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/base/Sequence.h"
#include "ui/UIKit.h"
#include "ui/UIScreen.h"

namespace Veltrane::Data {
struct DaoInfoDef;
struct GearSetDef;
struct PerkDef;
struct RegionDef;
struct SkillSetDef;
}  // namespace Veltrane::Data

namespace Veltrane::UI {

// The handbook, to be read only: skill sets, gear sets, the five elements, modes and regions, monsters.
class CodexScreen : public UIScreen {
public:
    bool ShowNav() const override { return false; }
    void Build(RectNode* root) override;
    void OnShow() override { Fill(); }

    static std::string_view ModeIcon(std::string_view id);

private:
    static constexpr float RowW = 1040;
    static constexpr Color EntryInk = Color::Rgb(0xFFD447);

    void Fill();

    // --- What tabs are made of
    struct EntryLook {
        Sprite icon;
        std::string title, body;
        Color color;
        float iconSize = 96;
        Pnl panel = Pnl::Mid;
        std::string_view tint = {};  // in place of the panel
        std::string disc = {};       // a word on a coloured disc, in place of the icon
        Sprite badge = {};           // a small sign on the painting
    };
    void Entry(const EntryLook& look);
    void Portrayed(const EntryLook& look);  // a painting at its left end, as high as the row
    static void EntryText(RectNode* row, const EntryLook& look, float left, float least);
    void Intro(std::string_view text);
    void Gap(float height);
    static void Fit(RectNode* row, Label* text, float width, float extra, float least);

    // --- Skill sets and gear sets: CodexSets.cpp
    void SkillSets();
    Sequence Paths();
    void KiemPhoStrip();
    void SkillSet(const SkillSetDef& set, const DaoInfoDef* dao);
    void SkillSetHead(const SkillSetDef& set, const DaoInfoDef* dao);
    void Perk(const PerkDef& perk);
    static std::string Prefixed(const std::string& prefix, const std::string& name);
    void GearSets();
    void GearSet(const GearSetDef& set);
    void GearBonuses(const GearSetDef& set);

    // --- The five elements, with their wheel: CodexElements.cpp
    static constexpr int WheelSize = 5;
    static constexpr std::array<std::string_view, WheelSize> Wheel{"moc", "hoa", "tho", "kim", "thuy"};

    void Elements();
    void BuildWheel(RectNode* row);
    void WheelNode(RectNode* row, int k);
    static Graphic* Seg(RectNode* row, Vec2 a, Vec2 b, const Color& color, float thickness);
    void Light(int k);

    std::array<Ref<Graphic>, WheelSize> _sinh, _khac;  // what feeds, what beats
    Ref<Label> _say;

    // --- The world: CodexWorld.cpp
    void Modes();
    void Region(const RegionDef& region);
    void Monsters();

    UIKit::TabButtons _tabs;
    Ref<RectNode> _content;
    int _tab = 0;  // kept, so that the handbook opens where it was left
    SequenceHost _filling;
};

}  // namespace Veltrane::UI
