#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "online/PlayerSnapshot.h"

namespace Veltrane::Online {

// Friends who help in a battle: each once a day, three a day in all.
struct FriendAssist {
    static constexpr int PerDay = 3;

    static int Left();
    static bool Helped(std::string_view playerId);
    static PlayerPtr Pick();
    static void Use(const std::string& playerId);
    static float Mult(int64_t friendPower, int64_t myPower);
};

}  // namespace Veltrane::Online
