#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Slot.h"
#include "meta/ProgressSystem.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// What goes on in the world: cards, two to a page, that turn by themselves. Only tall screens have room for them.
class HomeEvents {
public:
    void Build(RectNode* root);
    void Refresh();  // what the cards say, their dots and the pages
    void Tick(float dt);
    bool Shown() const { return _events->Active(); }

    static int EvPages();
    void EvGo(int page);
    static void FitSub(Label& line, float w);

private:
    static constexpr float EvPage = 992;

    struct CardDef {
        std::string_view Key, Art;
        Vec2 ArtOffset, ArtSize;
        std::string_view Icon, Title;
        std::optional<Feature> Lock;
        const Slot<void()>& Go;
        std::function<std::string()> Sub;
        std::function<bool()> Dot = [] { return false; };
    };
    struct Card {
        Ref<Label> Title, Sub;
        Ref<RectNode> Dot;
    };

    static const std::vector<CardDef>& Cards();
    Card EventButton(const CardDef& def, float x) const;
    void RefreshPet();

    Ref<RectNode> _events, _evRow, _evDotsRoot;
    std::vector<Card> _cards;
    std::array<Ref<Image>, 4> _evDots;
    Ref<Image> _petFig;
    int _evPage = 0;
    float _evAuto = 0;
};

}  // namespace Veltrane::UI
