#pragma once

#include <vector>

#include "core/Names.h"
#include "data/MetaDefs.h"
#include "engine/canvas/Image.h"

namespace Veltrane::MiniGames {

// The orb that runs clockwise around the ring, what waits there for it, and what a tap is worth. Angles are in degrees,
// counter-clockwise from the right; windows are in seconds of the orb's way, so that they are as hard at every speed.
class XungQuanRules {
public:
    struct Seal {
        float Ang = 0;
        bool Demon = false;
        // Its look, which the game gives it once it is placed.
        Ref<RectNode> Rt;
        Ref<Image> Art, Glow;
        Ref<Ring> Arc, Hot;
    };
    enum class Tap { Perfect, Good, Demon, Nothing };

    static constexpr float InputLag = 0.03f;  // what the eye and the finger take

    XungQuanRules(const XungQuanDef& q, int realm, bool widen);

    static float Norm(float ang);                     // into 0..360
    static float Diff(float from, float to);          // into -180..180
    float TimeTo(float ang, const Seal& seal) const;  // of the orb, either way

    void Run(float seconds);  // the orb
    void Fill();
    Tap Judge();
    void Clear();

    float Deg(float seconds) const { return Speed * seconds; }
    float Ratio() const;
    bool Won() const { return Broken >= Total; }

    int Total, DemonCount;
    float PerfectT, GoodT;
    float Ang = 90, Speed;
    int Broken = 0, Perfects = 0, Goods = 0, Slips = 0;
    std::vector<Seal> Seals;
    std::vector<Seal> Gone;  // taken off the ring since the game last looked

private:
    float FreeAngle(float minAhead, float maxAhead) const;
    int Count(bool demons) const;
    void Place(bool demon, float minAhead, float maxAhead);
    void Remove(size_t seal);
    void MoveDemons();

    float _speedGate;
    int _spawned = 0;
};

}  // namespace Veltrane::MiniGames
