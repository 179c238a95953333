#pragma once

#include <array>
#include <functional>
#include <string>

#include "data/MetaDefs.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The foundation of the hero: a ring of eight trigrams for each realm, one a layer, in the colour of its grade.
class CanCoPopup : public Popup {
public:
    explicit CanCoPopup(std::function<void()> changed) : _changed(std::move(changed)) {}

    Vec2 Size() const override { return CanvasSize(); }  // the whole canvas
    void Build(RectNode* window) override;
    void Tick(float dt) override;

private:
    using Lines = std::array<bool, 3>;  // from top to bottom; a solid one is true
    static constexpr Color NoteInk = Color::Rgb(0xC9D0EC);

    // --- Around the ring: CanCoPopup.cpp
    void Fill();
    void BuildTotals();
    void BuildDetail(float top);
    void TellRing(RectNode* panel);
    void TellLayer(RectNode* panel);
    void Legend(float top);
    void BuildRealms();
    void BuildRealm(RectNode* cell, int realm);
    static int BuildDots(RectNode* cell, int realm);
    void OpenGate(int step, bool retrain);

    // --- The ring: CanCoRing.cpp
    void BuildRing(float middle, float o);
    void BuildGua(RectNode* ring, int i, float o);
    void BuildLabel(RectNode* ring, int i, int grade, float o);
    void BuildCore(RectNode* ring, float o);
    void Select(int i);
    static RectNode* GuaTile(RectOf parent, int grade, const Lines& lines, float size, std::string name);

    static void Tap(RectNode* rect, std::function<void()> onTap);
    static Vec2 WayTo(int i);  // from the middle to the trigram of gate i
    static Sprite CoreSprite();

    static const Lines& LinesOf(int gua);
    static std::string Gua(int gua);
    static Color GradeTint(int grade);
    static Sprite TileFrame(int grade);
    static int GradeOf(int step);  // below 0: not reached yet
    static bool Perfect(int realm);

    std::function<void()> _changed;
    int _focus = -1, _sel = -1;  // the realm on the ring, and the trigram chosen there
    Ref<RectNode> _body, _core;
    float _t = 0, _filledH = 0;
};

}  // namespace Veltrane::UI
