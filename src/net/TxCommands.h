#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "net/ReplyRecords.h"
#include "net/TxArgs.h"
#include "net/TxFail.h"

namespace Veltrane::Net {

// Wraps a function of the form `Record Do(const TxArgs&)` (or void, or an optional record) so that it answers in JSON.
class CommandHandler {
public:
    template <class Out>
    CommandHandler(Out (*run)(const TxArgs&)) : _run([run](const TxArgs& args) { return Json(run, args); }) {}

    std::string operator()(const TxArgs& args) const { return _run(args); }

private:
    template <class Out>
    static std::string Json(Out (*run)(const TxArgs&), const TxArgs& args) {
        if constexpr (std::is_void_v<Out>)
            run(args);
        else if constexpr (requires(Out out) { out.has_value(); }) {
            if (Out out = run(args)) return ReplyForm<typename Out::value_type>::Write(*out);
        } else
            return ReplyForm<Out>::Write(run(args));
        return "null";
    }

    std::function<std::string(const TxArgs&)> _run;
};

// A new command is one row and one function, in the file of its family (Commands….cpp).
struct Command {
    std::string_view name;
    std::string_view args;  // the names of all that its function reads
    void (*guard)();        // runs first: refuses, or brings the simulated world up to date; null for none
    CommandHandler run;
};
using CommandTable = std::vector<Command>;

// Every change of the player's state. On this device the commands change the save in place; a refusal leaves what the
// guard has caught up.
struct TxCommands {
    static inline bool AdsOnDevice = false;  // a watched advert needs no confirmation
    static inline bool TrustPhone = false;   // a battle's outcome is taken as claimed
    static inline bool HostChecked = false;

    static constexpr std::string_view ImportedFlag = "net.import";
    static constexpr int MiniFloorSeconds = 3;     // shorter rounds score nothing
    static constexpr int TribulationSeconds = 30;  // shorter tribulations are not survived

    static const CommandTable& All();
    static const Command* Find(std::string_view name);

    [[noreturn]] static void Refuse() { throw TxFail("refused"); }
    static void Allow(bool allowed) {
        if (!allowed) Refuse();
    }
    // The result of a rule that declines with nothing.
    template <class T>
    static T Granted(std::optional<T> result) {
        if (!result) Refuse();
        return std::move(*result);
    }

    static std::string Who(const TxArgs& args) { return args.Str("id", 48); }
    static std::shared_ptr<GearItem> Item(const TxArgs& args);
};

}  // namespace Veltrane::Net
