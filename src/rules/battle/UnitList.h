#pragma once

#include <utility>
#include <vector>

#include "battle/SimUnit.h"

namespace Veltrane::Battle {

// A list of units for one use. Damage, deaths and effects call one another, each with a list of its own, so the memory
// goes back to the battle's spare lists instead of being allocated every time.
class UnitList {
public:
    using Spares = std::vector<std::vector<SimUnit*>>;

    explicit UnitList(Spares& spares) : _spares(spares) {
        if (spares.empty()) {
            _units.reserve(96);
            return;
        }
        _units = std::move(spares.back());
        spares.pop_back();
        _units.clear();
    }
    UnitList(UnitList&& other) = default;
    ~UnitList() {
        if (_units.capacity() > 0) _spares.push_back(std::move(_units));
    }

    void Add(SimUnit* unit) { _units.push_back(unit); }
    void Cut(int most) {
        if (Count() > most) _units.resize(size_t(most));
    }
    int Count() const { return int(_units.size()); }
    SimUnit* operator[](int i) const { return _units[size_t(i)]; }
    bool Has(const SimUnit* unit) const {
        for (SimUnit* one : _units) {
            if (one == unit) return true;
        }
        return false;
    }
    auto begin() { return _units.begin(); }
    auto end() { return _units.end(); }

private:
    Spares& _spares;
    std::vector<SimUnit*> _units;
};

}  // namespace Veltrane::Battle
