#pragma once

#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// What moves on the title's painting, drawn as it plays: mist that crosses the lake, and light on its water.
class TitleLoop : public Widget {
public:
    TitleLoop();
    void Update(float dt) override;

private:
    std::vector<Image*> _mists, _glints;
    float _t = 0;
};

}  // namespace Veltrane::UI
