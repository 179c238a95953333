#pragma once

#include <functional>
#include <string>

#include "core/Names.h"
#include "engine/canvas/Label.h"
#include "ui/RealmFilm.h"

namespace Veltrane::UI {

// The show after a breakthrough: light gathers and bursts, and the new realm's name is written over its film.
class RealmCinematic : public Widget {
public:
    // `onDone` is called once, when it has faded away; at once when it cannot be shown.
    static void Play(int realmIndex, const std::string& realmName, std::function<void()> onDone = nullptr);
    static bool Playing() { return _playing && !_playing->rect.Destroyed(); }

    RealmCinematic(int realmIndex, const std::string& realmName, std::function<void()> onDone);
    void Update(float dt) override;

private:
    Image* Solid(RectNode* parent, const char* name, const Color& color);
    void BuildBars();
    void BuildName(const std::string& realmName);
    void BuildPortrait(int realmIndex, const std::string& realmName);
    void Begin();
    void GatherLight();
    void Mote(float seconds, float delay);
    void Burst();
    void Ember();
    void WriteName();
    void ShowPortrait();
    void Shake(float amplitude, float seconds);
    void End();

    static inline Ref<RealmCinematic> _playing;

    std::function<void()> _onDone;
    Color _color;
    bool _grand, _ended = false;
    float _burstAt, _nameAt;  // seconds
    CanvasGroup *_group, *_frameGlow = nullptr, *_plate = nullptr;
    RectNode *_shake, *_fx, *_portrait = nullptr;
    RealmFilm* _film;
    Image *_core, *_flash, *_barTop, *_barBottom, *_brush = nullptr, *_band = nullptr;
    Label *_title, *_sub, *_caption = nullptr;
};

}  // namespace Veltrane::UI
