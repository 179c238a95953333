#pragma once

#include <functional>
#include <optional>
#include <string>
#include <tuple>

#include "packs/Packs.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Keeps players at the title until all that the game needs is on the device: tells how far it is, and asks what only
// the player can decide.
class PackGate {
public:
    void Build(RectNode* title, UIKit::Bar* bar);
    bool TickGate(bool started);  // whether it still holds; asks nothing before the game has started
    void Say(const std::string& message) { ShowPack(message, {}, {}); }
    void Hide() { _panel->SetActive(false); }

private:
    struct Answer {
        std::string label;  // none: no button
        std::function<void()> tap;
    };

    void Opened(bool started);
    void ShowProgress();
    void NoteState();
    void Ask();
    void ShowPack(const std::string& message, const Answer& a, const Answer& b);

    RectNode* _panel = nullptr;
    Engine::Image* _band = nullptr;
    Label* _message = nullptr;
    Engine::Button *_a = nullptr, *_b = nullptr;
    UIKit::Bar* _bar = nullptr;
    bool _closed = false, _waitWifi = false;
    double _since = 0;
    std::optional<Packs::State> _loggedState;
    std::tuple<int, bool, bool> _asked{-1, false, false};  // state, network and patience that the panel is for
};

}  // namespace Veltrane::UI
