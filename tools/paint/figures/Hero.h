// People: outfits, the soft parts that trail behind the body, and the painting of one frame.
#pragma once
#include <array>
#include "Creature.h"
#include "Head.h"
#include "Motion.h"
#include "Ornament.h"

namespace Veltrane::Figures {

enum class Sleeve { Wide, Bound };
enum class Over { None, Cape, Pauldron, Scarf };
enum class Aura { None, Glow, Swords, Petals, Flames };

struct Frame;
// Things of his own: painted behind the figure, on the body, on the head, in the hand (blade along +x), or in front of
// it all.
using Wear = std::function<void(Painter&, Spot, const Frame&)>;

struct Outfit {
    std::string name;
    Rgb coat, robe, trim, sash;  // outer layer, inner layer, hems and collar, belt and boots
    Rgb light = Hex(0x7fd8ff);   // sword glow and aura
    Rgb gem = Hex(0x58d0c0), metal = Hex(0xe9bb52);
    Sleeve sleeve = Sleeve::Wide;
    Over over = Over::None;
    Motif motif = Motif::Cloud;
    Aura aura = Aura::None;
    Hairdo hairdo = Hairdo::Knot;
    Crown crown = Crown::Guan;
    Rgb hair = Hex(0x2b2740), iris = Hex(0x3f78b8);
    float gauze = 0;  // how far one sees through the coat's skirts
    Rgb skin = Hex(0xffe2d0);
    Guise guise = Guise::Human;  // foes in human shape wear a mask
    bool sealed = false;         // carries the wrapped sword across the back
    bool sword = true;           // holds the hero's sword; otherwise `wear` paints what is in the hand
    bool sweep = true;           // the weapon leaves light in the air
    Beard beard = Beard::None;
    Wear wear;
    std::function<void(Pose&)> bend;  // changes every pose: a raised arm, a bent back
};

enum Soft {
    HairA,
    HairB,
    HairC,
    HairD,
    Side,
    RibbonA,
    RibbonB,
    SashA,
    SashB,
    SleeveN,
    SleeveF,
    SkirtF,
    SkirtB,
    CoatF,
    CoatN,
    CoatB,
    CapeF,
    CapeN,
    ScarfN,
    ScarfF,
    Tassel,
    SoftCount
};
using Softs = std::array<Chain, SoftCount>;

struct Frame {
    Rig rig;
    Softs soft;
    Mood mood = Mood::Calm;
    float time = 0;      // 0 to 1 over the clip
    Path hands, blades;  // recent places of the hand and of the blade's tip
    float trail = 0;     // strength of the sweep between them
    bool seated = false, armed = true;
    float vanish = 0;  // how far the body has turned into light
    Holds holds = Holds::Nothing;
    Xf Torso() const { return Moved(rig.hip) * Turned(rig.spine); }
    Xf Head() const;
};

constexpr float HeadSize = 0.7f;
inline Xf Frame::Head() const {
    return Moved(rig.head) * Turned(rig.headAngle) * Scaled(HeadSize, HeadSize);
}

std::vector<Frame> Animate(const Clip& clip, const Outfit& o, bool female);
void PaintFigure(Painter& g, const Outfit& o, bool female, const Frame& f);  // without the last pass of light
void PaintHero(Painter& g, const Outfit& o, bool female, const Frame& f);

}  // namespace Veltrane::Figures
