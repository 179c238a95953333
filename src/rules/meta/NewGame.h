#pragma once

#include "core/Names.h"

namespace Veltrane::Meta {

struct NewGame {
    static void Setup();  // gives a fresh save what a new player starts with
};

}  // namespace Veltrane::Meta
