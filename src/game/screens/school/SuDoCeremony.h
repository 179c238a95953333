#pragma once

#include <functional>
#include <string>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "online/PlayerSnapshot.h"
#include "ui/RectOf.h"

namespace Veltrane::UI {

// A rite between master and disciple: tea is offered, a scroll is sealed, and whoever bows out takes the gift along.
class SuDoCeremony : public Widget {
public:
    static bool TryShowPending();  // the one that the save remembers, unless something else holds the screen
    static SuDoCeremony* Play(const std::string& kind, std::function<void()> done = nullptr);
    static bool Playing() { return _playing && !_playing->_ended; }
    static bool Claiming() { return _claiming; }  // it is over, and the gift on its way
    static PlayerPtr Snap(const std::string& id);

    SuDoCeremony(const std::string& kind, std::function<void()> done);
    void Update(float dt) override { _t += dt; }
    void Finish();

private:
    struct Words {
        std::string title, speech, heading, names, gift;
    };

    Words Texts() const;
    std::string Picture() const;
    void Hall();
    void Title(const std::string& title);
    void Painting();
    void Portrait(const PlayerPtr& p, float x, float delay);
    void Plate(const std::string& role, const std::string& name, float x);
    void Tea();
    void Bubble(const std::string& text, float x, float delay);
    void Scroll(const Words& words);
    void Write(RectOf scroll, const Words& words);
    void Seal(RectOf scroll);
    void Stamp();
    void Gift(const std::string& caption);
    void BowButton();
    static void Claim(const std::string& kind);

    static inline Ref<SuDoCeremony> _playing;
    static inline bool _claiming = false;
    static inline std::string _refused;  // what the server did not want is not shown over and over

    std::string _kind, _other;  // who else takes part
    bool _teaches, _parts;      // the player is the master; they part as equals
    PlayerPtr _master, _disciple;
    std::string _masterName, _discipleName;
    std::function<void()> _done;
    float _t = 0;
    bool _closing = false, _sealed = false, _ended = false;
    Ref<RectNode> _center;
};

}  // namespace Veltrane::UI
