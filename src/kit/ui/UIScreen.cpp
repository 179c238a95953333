#include "ui/UIScreen.h"

#include "engine/base/Guarded.h"
#include "ui/ClassName.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

void UIScreen::EnsureBuilt(RectNode* parent) {
    if (Built) return;
    Built = true;
    Root = UIKit::Stretch(UIKit::New(ClassName(typeid(*this)), parent));
    Guarded("[UI]", [this] { Build(Root.Get()); });
}

}  // namespace Veltrane::UI
