#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "battle/BattleSim.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// Explains one sword path, with its state in the run. The battle waits while it is open.
class DaoInfoPopup : public Popup {
public:
    static inline bool IsOpen = false;
    static std::string SeenFlag(std::string_view dao) { return "seen.daoinfo_" + std::string(dao); }

    // dao: "tatsat", "vankiem" or "kiemtran". It can be explained without a battle too.
    DaoInfoPopup(const BattleSim* sim, std::string dao) : _sim(sim), _dao(std::move(dao)) {}

    Vec2 Size() const override { return {960, 1100}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Close() override;

private:
    const BattleSim* _sim;
    std::string _dao;
};

}  // namespace Veltrane::Battle
