#pragma once

#include <array>
#include <set>
#include <string>
#include <vector>

#include "engine/canvas/TextField.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// How the player likes the game: stars, quick answers and a free line. It stays in the event log on the device.
class FeedbackPopup : public Popup {
public:
    Vec2 Size() const override { return {960, 1160}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

    void SetRating(int v);
    void ToggleTag(int i);

private:
    struct Chip {
        Image *ground, *rim, *check;
        Label* text;
    };

    static const std::vector<std::string>& TagNames();
    void BuildStars(RectNode* window);
    float BuildTags(RectNode* window);  // answers where they end
    float BuildTag(RectNode* window, int i);
    void BuildComment(RectNode* window, float top);
    void Dress(int i);
    void Send();
    void Knock();

    int _rating = 0, _knocks = 0;
    std::array<Image*, 5> _stars{};
    std::set<int> _tags;
    std::vector<Chip> _chips;
    TextField* _input = nullptr;
};

}  // namespace Veltrane::UI
