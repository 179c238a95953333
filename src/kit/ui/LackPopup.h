#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "ui/Popup.h"

namespace Veltrane::UI {

// The player cannot pay: how much is missing, and where more can be earned.
class LackPopup : public Popup {
public:
    struct Source {
        std::string Icon, Name, Hint;
        int OpenAt = 0;  // cleared stages
        std::function<void()> Go;
    };

    static void Listen();  // once, at start
    static std::vector<Source> Sources(std::string_view id);

    LackPopup(std::string id, int64_t need) : _id(std::move(id)), _need(need) {}

    Vec2 Size() const override;
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void BuildNeed(RectNode* window);
    static void BuildRow(RectNode* window, const Source& source, int i);

    std::string _id;
    int64_t _need;
};

}  // namespace Veltrane::UI
