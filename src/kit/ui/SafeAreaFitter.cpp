#include "ui/SafeAreaFitter.h"

#include "engine/app/App.h"

namespace Veltrane::UI {

void SafeAreaFitter::Update(float) {
    if (!App::Exists()) return;
    const Rect area = App::Get().SafeArea();
    const float width = float(App::Get().screen.Width()), height = float(App::Get().screen.Height());
    if (area == _last || width <= 0) return;
    _last = area;
    rect.SetAnchors({area.x / width, area.y / height}, {area.Right() / width, area.Top() / height});
    rect.SetInsets({});
}

}  // namespace Veltrane::UI
