#include "battle/view/CameraFit.h"

#include <algorithm>

#include "engine/app/App.h"
#include "engine/scene/Node.h"

namespace Veltrane::Battle {

void CameraFit::Apply() {
    _width = App::Get().screen.Width();
    _height = App::Get().screen.Height();
    float halfHeight = WorldWidth * float(std::max(1, _height)) / float(std::max(1, _width)) / 2;
    node.Get<Camera>()->halfHeight = std::max(LeastHalfHeight, halfHeight);
}

void CameraFit::Update(float) {
    if (_width != App::Get().screen.Width() || _height != App::Get().screen.Height()) Apply();
}

}  // namespace Veltrane::Battle
