#pragma once

#include <string_view>
#include <vector>

#include "battle/BattleSim.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// The road of a battle: a track that fills, a node at the end of each wave, the boss at its end. Doors stand where an
// encounter waits, skulls where strong monsters do.
class WavePath {
public:
    explicit WavePath(RectOf parent);

    const Ref<RectNode> Root;

    void Renew() { _roadBuilt = false; }  // for another battle

    // Each frame: waves are counted from 1; without any only the track shows, and a boss that is out.
    void Set(std::string_view label, float progress, int waves, int current, bool bossOut);
    void Road(const BattleSim& sim, int current);
    void Tick(float dt);

    static constexpr float W = 640, H = 64;

private:
    static constexpr float PillW = 158, PillH = 52, TrackH = 12, NodeS = 32, BossS = 76, X0 = 170, XB = 602, DoorS = 58,
                           SkullS = 30;
    static constexpr Color Jade = Color::Rgb(0x5FD3B5), GoldRim = Color::Rgb(0xFFC23D), Ink = Color::Rgb(0x150F25);

    struct Door {
        int Slot;           // in the plan of the run's events
        int Boundary;       // it comes after this wave, from 1
        int Kind = -1;      // of the event painted on it
        bool Next = false;  // at the end of the wave at hand
        Ref<RectNode> Rt;
        Ref<Image> Frame, Pic;
        Ref<CanvasGroup> Cg;
    };

    void BuildTrack();
    void BuildBoss();
    void BuildPill();
    void BuildNodes(int waves);
    void Light(int current);
    void BuildRoad(const BattleSim& sim);
    void BuildDoors(const BattleSim& sim);
    void MarkElites(const BattleSim& sim);
    void ClearRoad();
    Door MakeDoor(int slot, int boundary);
    const Door* DoorAt(int boundary) const;
    void Paint(Door& door);
    Image* Skull(RectOf parent, float size);
    Image* Mark(Image* mark);  // leaves with the road

    Ref<RectNode> _fill, _nodes;
    Ref<Image> _ring, _boss;
    Ref<Label> _label;
    std::vector<Ref<Image>> _dots;  // the first marks the end of wave 1
    int _count = -1, _next = -1;
    float _frac = -1, _t = 0;
    float _popT = 0;  // seconds until the boss's idle pulse
    bool _bossOut = false;
    std::vector<Door> _doors;
    std::vector<Ref<RectNode>> _marks;
    bool _roadBuilt = false;
    int _roadNext = -1;
};

}  // namespace Veltrane::Battle
