#pragma once

#include <string>

#include "meta/InventorySystem.h"
#include "net/TxArgs.h"
#include "net/TxReply.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// One piece of gear beside what is worn in its place, and all that can be done with it.
class ItemDetailPopup : public Popup {
public:
    explicit ItemDetailPopup(GearPtr item) : _it(std::move(item)) {}

    Vec2 Size() const override { return {1000, 1510}; }
    double Pause() const override { return 0.5; }  // "Phân Giải", which asks nothing, lies over the bag
    void Build(RectNode* window) override;
    void Tick(float dt) override;

private:
    using Deed = void (ItemDetailPopup::*)();
    using Succeeded = std::function<void(ItemDetailPopup& popup, const TxReply& reply)>;

    void Fill();
    void FillHead();
    void FillItem();
    void FillStats();
    void FillAffixes(RectNode* box, float& y);
    void FillSet(RectNode* box, float& y);
    void FillComparison();
    void FillCost();
    void FillActions();
    Button* Action(std::string_view label, Btn style, Deed deed, float x, float y, bool enabled);
    static void Line(RectNode* box, float& y, std::string_view text, const Color& color, float size);
    static std::string CostText(int64_t need, int64_t have);

    void DoEquip();
    void TakeOff();
    void Upgrade();
    void UpgradeMany();
    void Merge();
    void StarUp();
    void SwitchLock();
    void AskDismantle();
    void Dismantle();
    void Send(std::string_view command, const TxArgs& args, Succeeded done);  // `done` only while it is open

    void Gain(int levels);
    void Burst(const Color& color, std::string_view text);
    void StarBurst(int index);
    void Rise(std::string_view text, const Color& color, float size);

    GearPtr _it;
    bool _tierUp = false;  // the next level is a breakthrough, as last drawn
    Ref<RectNode> _body, _icon, _lvBar;
};

}  // namespace Veltrane::UI
