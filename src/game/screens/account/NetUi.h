#pragma once

#include <string>

#include "core/Names.h"
#include "engine/base/Sequence.h"
#include "engine/canvas/Label.h"
#include "net/ServerRecords.h"
#include "ui/Popup.h"

namespace Veltrane::UI {

// What the player sees of the game server while playing: a veil while a command takes long, a notice when nobody may
// play, a dialog when the session has gone to another device. And the wish to start again when the rules have changed.
struct NetUi {
    static void Listen();
    static std::string UpdateText();
    static std::string MaintenanceText(const ServerBlock& block);

    static void OnWaiting(bool on);
    static void OnLost(const std::string& why);
    static void OnBlocked(const ServerBlock& block);
    static void OnBlockLifted();
    static void OnData();  // a set with other rules lies ready for the next start

private:
    static std::string VeilText();
    static void BuildVeil();
    static Sequence AskRestart();

    static inline Ref<RectNode> _veil;
    static inline Ref<Label> _veilText;
    static inline Ref<Popup> _block;
    static inline bool _dataAsked = false;
    static inline SequenceHost _host;
};

}  // namespace Veltrane::UI
