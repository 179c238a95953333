#include "net/LocalServer.h"

#include "core/G.h"
#include "net/TxCommands.h"

namespace Veltrane::Net {

TxReply LocalServer::Run(std::string_view cmd, const TxArgs& args) {
    const Command* command = TxCommands::Find(cmd);
    if (!command) return {.Err = "unknown_cmd", .Local = true};
    TxCommands::AdsOnDevice = TxCommands::TrustPhone = true;
    try {
        TxArgs asServersReadThem(args.Json());
        if (command->guard) command->guard();
        std::string result = command->run(asServersReadThem);
        G::Save();
        return {.Ok = true, .ResultJson = std::move(result), .Local = true};
    } catch (const TxFail& refusal) {
        return {.Err = refusal.Code, .Local = true};
    }
}

}  // namespace Veltrane::Net
