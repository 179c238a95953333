#pragma once

#include <functional>

#include "ui/UIKit.h"

// What players set things with.
namespace Veltrane::UI::UIKit {

// From 0 to 1, as a bar with a knob. `onChange` hears every step of the finger.
Engine::Slider* ValueBar(RectOf parent, float width, float value, std::function<void(float)> onChange);

// On or off. `onFlip` hears what it is now.
Engine::Button* OnOff(RectOf parent, bool on, std::function<void(bool)> onFlip);

}  // namespace Veltrane::UI::UIKit
