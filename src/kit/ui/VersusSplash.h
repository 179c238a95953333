#pragma once

#include <functional>
#include <string>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "online/PlayerSnapshot.h"
#include "ui/RectOf.h"

namespace Veltrane::UI {

// Two fighters meet before their duel: blue from the left, red from the right, and a crest that slams between them.
class VersusSplash : public Widget {
public:
    struct Fight {
        PlayerPtr me, opp;
        std::string meLuck, oppLuck;  // a line under each plate
        std::string caption, sub;
    };

    // `onDone` is called once, however it ends; at once when it cannot be shown.
    static VersusSplash* Play(const Fight& fight, std::function<void()> onDone, float hold = 1.3f);
    static bool Playing() { return _playing && !_playing->_done; }

    explicit VersusSplash(const Fight& fight, std::function<void()> onDone, float hold);
    void Update(float dt) override;
    void OnDestroy() override;

private:
    struct Side {
        RectNode *half, *figure, *plate;
        Vec2 figureAt, plateAt;
        float from;  // -1 the left, 1 the right
    };

    void Backdrop();
    void Caption(const Fight& fight);
    void Crest();
    RectNode* Half(const char* name, const Color& top, const Color& bottom, bool left);
    RectNode* Fighter(const Sprite& still, Vec2 at, bool mirrored, const Color& aura);
    static RectNode* Plate(RectOf parent, const PlayerPtr& who, const std::string& luck, bool right, Vec2 at);

    void Enter();
    void Hold();
    void Leave(float part);
    void Slam(bool felt);
    void Skip();
    void Finish();

    static inline Ref<VersusSplash> _playing;

    std::function<void()> _onDone;
    float _hold, _t = 0, _exitAt = -1;
    bool _slammed = false, _done = false;
    CanvasGroup *_cg, *_crestCg = nullptr, *_hintCg = nullptr;
    RectNode *_content, *_crest = nullptr;
    Image *_ring = nullptr, *_flash = nullptr;
    Side _sides[2];
};

}  // namespace Veltrane::UI
