#pragma once

#include <optional>
#include <string>

#include "net/ReplyRecords.h"

namespace Veltrane::Net {

// What every sender of a command is told, wherever the command ran.
struct TxReply {
    bool Ok = false;
    std::string Err;         // why it was refused
    std::string ResultJson;  // "null" when the command has nothing to tell
    bool Local = false;      // it ran on this device

    template <class T>
    std::optional<T> Result() const {
        if (ResultJson.empty() || ResultJson == "null") return {};
        return ReplyForm<T>::Read(ResultJson);
    }
};

}  // namespace Veltrane::Net
