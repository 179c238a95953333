#pragma once

#include <optional>
#include <tuple>

namespace Veltrane::Battle {

// Knows what a display was last made from, so that only what is new is written:
//     if (_healthNews.Is(hero.Hp, hero.MaxHp)) _health->SetText(…);
template <class... T>
class News {
public:
    bool Is(const T&... now) {
        const std::tuple<T...> seen(now...);
        if (_seen == seen) return false;
        _seen = seen;
        return true;
    }

private:
    std::optional<std::tuple<T...>> _seen;
};

}  // namespace Veltrane::Battle
