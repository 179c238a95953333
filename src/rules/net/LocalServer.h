#pragma once

#include <string_view>

#include "net/TxArgs.h"
#include "net/TxReply.h"

namespace Veltrane::Net {

// Runs commands on this device, when the build names no game server, and answers as a server would.
struct LocalServer {
    static TxReply Run(std::string_view cmd, const TxArgs& args);
};

}  // namespace Veltrane::Net
