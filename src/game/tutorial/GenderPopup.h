#pragma once

#include <array>
#include <functional>
#include <string>

#include "engine/canvas/TextField.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"
#include "ui/UIPillarFx.h"

namespace Veltrane::UI {

// Who the hero is: his look or hers, and at the very first time a name. It can be changed later from the profile.
class GenderPopup : public Popup {
public:
    GenderPopup(bool must, bool fresh);

    std::function<void()> Chosen;  // once the choice is stored, before the popup leaves

    bool CloseOnDim() const override { return false; }
    bool Dismissable() const override { return !_must; }
    Vec2 Size() const override { return CanvasSize(); }
    bool Instant() const override { return _fresh; }
    void Build(RectNode* window) override;
    void Tick(float dt) override;

    static void LoadArt();  // ahead of the popup
    static Sprite HeroArt(int i);
    void Select(int i);

private:
    bool Naming() const { return _fresh; }
    float Lift() const { return Naming() ? 120 : 0; }  // room for the name
    float HeroH() const;
    Color TintA(float alpha) const;

    // --- What is there (GenderPopupBuild.cpp)
    void Ground(RectNode* window);
    void Stage();
    void Hero();
    void Heading(RectNode* window);
    void Words(RectNode* window);
    void Medal(RectNode* window, int i);
    void NameRow(RectNode* window);
    void Buttons(RectNode* window);

    void Dress(bool animate);
    void Entrance();
    void Flare(float delay);
    void SwitchFigure(float side);
    void SwitchColors(int before);
    void SweepBrush(float delay, float seconds);
    void SpawnMote();
    void SetName(const std::string& text);
    void DrawName();

    void Confirm();
    void Leave();
    static void Chose(int sel, bool first, bool changed);

    const bool _must, _fresh;
    int _sel;             // 0: he, 1: she
    bool _busy = false;   // one leaves, the other comes
    bool _asked = false;  // the answer is on its way
    float _t = 0, _mote = 0;

    TextField* _nameIn = nullptr;
    bool _nameTyped = false, _settingName = false;

    Ref<RectNode> _stage, _heroSlot, _motes;
    CanvasGroup* _heroGroup = nullptr;
    Image *_hero = nullptr, *_rune = nullptr, *_tint = nullptr, *_halo = nullptr, *_brush = nullptr;
    Ref<UIPillarFx> _pillar;
    Label *_name = nullptr, *_line = nullptr, *_lore = nullptr;
    std::array<RectNode*, 2> _medal{};
    std::array<Image*, 2> _medalGlow{};
    std::array<CanvasGroup*, 2> _medalGroup{};
};

}  // namespace Veltrane::UI
