#pragma once

#include <string>

#include "core/Names.h"
#include "engine/app/App.h"
#include "engine/io/Files.h"

namespace Veltrane::UI {

// The game as it starts, at home, with a player who is far along (everything is open, names and numbers are long) or
// new. Fonts and texts are chosen when a program starts, so there is one in a program: tests start another with
// RunSelf.
class WholeGame {
public:
    WholeGame(const std::string& language, int width, int height, bool grown = true);
    ~WholeGame();

    static void Run(float seconds);
    static void LeaveAll();  // popups, also those that wait for an answer, rites and battles

private:
    struct Begun {
        explicit Begun(const std::string& language);
        ~Begun();
        Path own;
    } _begun;
    Engine::App _app;
};

// This test program again, with other arguments; answers what it prints, and that it failed if it did.
std::string RunSelf(const std::string& arguments);

}  // namespace Veltrane::UI
