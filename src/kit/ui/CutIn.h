#pragma once

#include <functional>
#include <string_view>

#include "core/Names.h"
#include "engine/base/Color.h"
#include "engine/canvas/RectNode.h"
#include "engine/render/Sprite.h"

namespace Veltrane::UI {

// Short interruptions over a running battle, which goes on slowly beneath them; taps go through to it.
struct CutIn {
    static bool Busy() { return _shown && !_shown->Destroyed(); }

    // False, and nothing happens, while another is shown. `hold`: seconds between coming and going.
    static bool Show(const Sprite& portrait, std::string_view title, std::string_view sub, const Color& accent,
                     bool fromRight, float hold);
    static bool BossUlt(const Sprite& portrait, std::string_view boss, std::string_view ult, const Color& tint,
                        float hold);
    static void BossIntro(const Sprite& portrait, std::string_view name, std::string_view epithet,
                          std::function<void()> onDone, float hold);

private:
    static inline Ref<RectNode> _shown;
};

}  // namespace Veltrane::UI
