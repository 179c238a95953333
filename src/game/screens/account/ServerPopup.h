#pragma once

#include <functional>
#include <string>

#include "net/ServerRecords.h"
#include "ui/Popup.h"

namespace Veltrane::UI {

// The game servers, each with a character of its own. It changes nothing: who opens it hears the pick.
class ServerPopup : public Popup {
public:
    // `current` is the server shown as chosen, 0 for none. When forced it stays until one is picked.
    ServerPopup(const ServerList& list, std::function<void(int id)> picked, int current, bool forced);

    bool CloseOnDim() const override { return !_forced; }
    Vec2 Size() const override;
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    std::string Hint() const;
    void Row(RectNode* content, const ServerInfo& server);
    static std::string Sub(const ServerInfo& server, bool played, bool now, bool best);
    void Pick(const ServerInfo& server);

    const ServerList _list;
    const std::function<void(int id)> _picked;
    const int _current;
    const bool _forced;
    bool _done = false;
};

}  // namespace Veltrane::UI
