#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/Names.h"

namespace Veltrane::Data {
// Definitions by id, iterated in the order of the data. The definitions themselves stay where they are.
template <class T>
class DefMap {
public:
    class Iterator {
    public:
        explicit Iterator(const T* const* at) : _at(at) {}
        const T& operator*() const { return **_at; }
        const T* operator->() const { return *_at; }
        Iterator& operator++() {
            ++_at;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

    private:
        const T* const* _at;
    };

    // Null when unknown.
    const T* Find(std::string_view id) const {
        auto found = _places.find(id);
        return found == _places.end() ? nullptr : _defs[found->second];
    }
    bool Has(std::string_view id) const { return _places.contains(id); }
    size_t size() const { return _defs.size(); }
    bool empty() const { return _defs.empty(); }
    Iterator begin() const { return Iterator(_defs.data()); }
    Iterator end() const { return Iterator(_defs.data() + _defs.size()); }

    // A later definition with the same id takes the earlier one's place.
    void Put(std::string_view id, const T& def) {
        auto [place, isNew] = _places.try_emplace(id, _defs.size());
        if (isNew)
            _defs.push_back(&def);
        else
            _defs[place->second] = &def;
    }

private:
    std::vector<const T*> _defs;
    std::unordered_map<std::string_view, size_t> _places;  // the ids lie in the definitions
};
}  // namespace Veltrane::Data
