#include <random>

#include "Sights.h"
#include "WholeGame.h"
#include "core/G.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/canvas/Button.h"
#include "net/Backend.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

namespace {

class Wanderer {
public:
    explicit Wanderer(unsigned seed) : _dice(seed) {}

    std::string Step() {
        const unsigned whim = Below(100);
        if (whim < 75) return TapSomething();
        if (whim < 85) return Drag();
        if (whim < 95) return Back();
        WholeGame::Run(float(Below(20)));
        return "waits";
    }

private:
    unsigned Below(size_t end) { return std::uniform_int_distribution<unsigned>(0, unsigned(end) - 1)(_dice); }
    Vec2 Anywhere() { return {float(Below(1080)), float(Below(unsigned(G::UI->Canvas->rect.Height())))}; }

    std::string TapSomething() {
        const std::vector<Button*> buttons = G::UI->Canvas->rect.GetAllBelow<Button>();
        Vec2 at = Anywhere();
        std::string told = "taps anywhere";
        for (int tries = 0; tries < 20 && !buttons.empty(); tries++) {
            const Button& button = *buttons[Below(buttons.size())];
            const Vec2 centre = button.rect.ToWorld() * button.rect.Box().Centre();
            const Graphic* hit = button.Usable() ? G::UI->Canvas->Hit(centre) : nullptr;
            if (!hit || Taps::Receiver(&hit->node) != &button.node) continue;
            at = centre;
            told = "taps " + button.rect.ParentRect()->name + '/' + button.node.name;
            break;
        }
        G::UI->Canvas->taps.Down(0, at);
        if (Below(4) == 0) WholeGame::Run(0.1f);
        G::UI->Canvas->taps.Up(0, at);
        return told;
    }

    std::string Drag() {
        G::UI->Canvas->taps.Down(0, Anywhere());
        for (int i = 0; i < 3; i++) {
            G::UI->Canvas->taps.Move(0, Anywhere());
            WholeGame::Run(0.03f);
        }
        G::UI->Canvas->taps.Up(0, Anywhere());
        return "drags";
    }

    std::string Back() {
        G::UI->Back();
        return "goes back";
    }

    std::mt19937 _dice;
};

}  // namespace

std::string Roam(unsigned seed, double minutes) {
    std::string found, last;
    WholeGame game("vi", 90, 160, seed % 2 == 1);
    Backend::LateFrames = seed % 3 == 0 ? 5 : 0;
    const Subscription log = Log::Written.Listen([&](LogLevel level, std::string_view line) {
        if (level >= LogLevel::Error) found += "after it " + last + ": " + std::string(line) + '\n';
    });
    Wanderer wanderer(seed);
    int lost = 0;
    const double end = Clock::unscaledTime + minutes * 60;
    while (Clock::unscaledTime < end) {
        last = wanderer.Step();
        WholeGame::Run(0.4f);
        lost = last == "taps anywhere" ? lost + 1 : last.starts_with("taps") ? 0 : lost;
        if (lost == 60) found += "nothing can be tapped\n";
    }
    return found;
}

}  // namespace Veltrane::UI
