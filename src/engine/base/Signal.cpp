#include "engine/base/Signal.h"

namespace Veltrane::Engine {

Subscription Listeners::Add(std::shared_ptr<void> listener) {
    if (!_list) _list = std::make_shared<std::shared_ptr<const List>>(std::make_shared<List>());
    List list = **_list;
    list.push_back(listener);
    *_list = std::make_shared<List>(std::move(list));
    return Subscription([home = std::weak_ptr(_list), listener] {
        const auto here = home.lock();
        if (!here) return;
        List rest = **here;
        std::erase(rest, listener);
        *here = std::make_shared<List>(std::move(rest));
    });
}

void Listeners::Clear() {
    if (_list) *_list = std::make_shared<List>();
}

}  // namespace Veltrane::Engine
