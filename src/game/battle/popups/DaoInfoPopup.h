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
    DaoInfoPopup(const BattleSim* sim, std::string_view dao);

    Vec2 Size() const override { return {960, 1100}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Close() override;

private:
    enum class Path { TatSat, VanKiem, KiemTran };

    void BuildGauge(RectNode* window) const;
    std::string Count() const;
    void Picture(RectNode* holder) const;
    static void Swords(RectNode* holder, int n, int lit, bool up);
    std::vector<std::string> Sources() const;
    static void Chips(RectNode* row, const std::vector<std::string>& texts);
    std::string Does() const;
    std::string Grows() const;
    float KhiEvery() const;
    float St(Stat s) const { return _sim ? _sim->St(s) : 0; }
    std::string Pick(std::string_view tatSat, std::string_view vanKiem, std::string_view kiemTran) const;

    const BattleSim* _sim;
    std::string _dao;
    Path _path;
    int _tier;  // how many arts of the path the run has, 1 at least
};

}  // namespace Veltrane::Battle
