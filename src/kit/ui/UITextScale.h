#pragma once

#include <vector>

#include "core/Names.h"
#include "engine/canvas/Label.h"

namespace Veltrane::UI {

// On every text of the kit: follows the player's wish for large letters, and outside Vietnamese, whose words are short,
// lets texts shrink into their boxes.
class UITextScale : public Widget {
public:
    static constexpr float Shrink = 0.62f, Legible = 16;

    UITextScale();
    ~UITextScale() override;

    static float Factor();
    static float Floor(float size);              // how far a text of this size may shrink
    static void Size(Label* label, float size);  // changes the size that the label has without large letters
    static void NoFit(Label* label);             // this text keeps its size in every language
    static void ApplyAll();                      // after the setting changed
    static void Follow();                        // each frame: the player may have changed it, or be another one

    void Apply();
    void Start() override;

private:
    void Adopt();

    static inline std::vector<UITextScale*> Live;
    static inline float Applied = 1;

    Ref<Label> _t;
    float _size = 0, _min = 0, _max = 0;
    bool _auto = false, _noFit = false, _started = false;
    float _wSize = 0, _wMin = 0, _wMax = 0;  // as last written to the label
    bool _wAuto = false;
    float _wFactor = 1;
};

}  // namespace Veltrane::UI
