#include <cstdio>

#include "battle/States.h"

int main() {
    Veltrane::Arena::The();
    std::fputs(Veltrane::StatesOfEveryFight().c_str(), stdout);
}
