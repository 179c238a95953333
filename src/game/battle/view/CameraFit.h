#pragma once

#include "core/Names.h"
#include "engine/scene/Camera.h"

namespace Veltrane::Battle {

// Keeps the world's framing right for the screen's shape: its whole width on tall screens, its height on wide ones.
class CameraFit : public Component {
public:
    static constexpr float WorldWidth = 10.8f, LeastHalfHeight = 8.2f;

    CameraFit() { Apply(); }
    void Apply();
    void Update(float) override;

private:
    int _width = 0, _height = 0;
};

}  // namespace Veltrane::Battle
