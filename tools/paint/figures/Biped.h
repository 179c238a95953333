// Two-legged skeleton: a pose of plain numbers, solved into joints.
// Figure units: the ground is y = 0, up is negative, the figure faces right (+x).
#pragma once
#include "Geom.h"

namespace Veltrane::Figures {

struct Pose {
    float hipX = 0, hipY = 0;              // pelvis, from its rest place
    float lean = 0, nod = 0;               // spine and head angle, forward is positive
    float nearHandX = -2, nearHandY = 44;  // hands, from their shoulders
    float farHandX = 12, farHandY = 38;
    float nearFootX = -13, nearFootY = 0, nearToe = 0;  // feet, from the pivot on the ground; toe up is negative
    float farFootX = 13, farFootY = 0, farToe = 0;
    float blade = 0.55f;  // direction of the weapon; 0 is forward, positive is down
    float trail = 0;      // strength of the light the weapon leaves in the air
    float spark = 0;      // strength of the light at the far hand
    float turn = 0;       // turns about the upright axis
};
constexpr int PoseFields = sizeof(Pose) / sizeof(float);

struct Build {
    float hip = 96, torso = 56, neck = 29;  // heights of pelvis, neck root above it, head centre above that
    float upperArm = 25, foreArm = 24, thigh = 46, shin = 46;
    float shoulder = 13.5f, stance = 1;  // stance narrows the feet
};

struct Limb {
    V2 root, bend, end;
};

struct Rig {
    V2 hip, neck, head;
    float spine, headAngle, blade, spark, turn;
    Limb nearArm, farArm, nearLeg, farLeg;
    float nearToe, farToe;
};

// Two bones from `root` towards `target`; `side` picks where the joint bends to.
inline Limb Reach(V2 root, V2 target, float a, float b, float side) {
    V2 d = target - root;
    float len = std::clamp(Length(d), std::fabs(a - b) + 0.5f, a + b - 0.2f);
    V2 dir = Unit(d);
    float along = (a * a - b * b + len * len) / (2 * len);
    float off = std::sqrt(std::max(0.f, a * a - along * along));
    return {root, root + dir * along + Perp(dir) * (off * side), root + dir * len};
}

inline Rig Solve(const Pose& p, const Build& b) {
    Rig r;
    r.hip = {p.hipX, -b.hip + p.hipY};
    r.spine = p.lean;
    Xf torso = Moved(r.hip) * Turned(p.lean);
    r.neck = torso({1, -b.torso});
    r.headAngle = p.lean * 0.4f + p.nod;
    r.head = r.neck + Turned(r.headAngle).Dir({2, -b.neck});
    V2 sn = torso({-b.shoulder, -b.torso + 13.5f}), sf = torso({b.shoulder - 1, -b.torso + 13});
    r.nearArm = Reach(sn, sn + V2{p.nearHandX, p.nearHandY}, b.upperArm, b.foreArm, 1);
    r.farArm = Reach(sf, sf + V2{p.farHandX, p.farHandY}, b.upperArm, b.foreArm, 1);
    float ankle = 8;
    r.nearLeg = Reach(r.hip + V2{-5, 2}, {p.nearFootX * b.stance, -ankle + p.nearFootY}, b.thigh, b.shin, -1);
    r.farLeg = Reach(r.hip + V2{6, 2}, {p.farFootX * b.stance, -ankle + p.farFootY}, b.thigh, b.shin, -1);
    r.nearToe = p.nearToe;
    r.farToe = p.farToe;
    r.blade = p.blade;
    r.spark = p.spark;
    r.turn = p.turn;
    return r;
}

}  // namespace Veltrane::Figures
