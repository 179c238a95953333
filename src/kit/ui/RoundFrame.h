#pragma once

#include "ui/ProcSprites.h"
#include "ui/UISkin.h"

namespace Veltrane::UI {

// The ring around signs, medals and chests.
inline Image* RoundFrame(RectOf parent, std::string name, const Color& tint = {}) {
    const Sprite skin = UISkin::SideFrame();
    return UIKit::Image(parent, skin ? skin : ProcSprites::Circle(128, Theme::PanelDark, Theme::Gold, 6), tint, false,
                        std::move(name));
}

}  // namespace Veltrane::UI
