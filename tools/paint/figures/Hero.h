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
// Things of his own: painted behind the figure, on the body, on the head, in the hand (blade along +x), or in front of it all.
using Wear = std::function<void(Painter&, Spot, const Frame&)>;

struct Outfit {
  std::string name;
  Rgb coat, robe, trim, sash;  // outer layer, inner layer, hems and collar, belt and boots
  Rgb light = hex(0x7fd8ff);   // sword glow and aura
  Rgb gem = hex(0x58d0c0), metal = hex(0xe9bb52);
  Sleeve sleeve = Sleeve::Wide;
  Over over = Over::None;
  Motif motif = Motif::Cloud;
  Aura aura = Aura::None;
  Hairdo hairdo = Hairdo::Knot;
  Crown crown = Crown::Guan;
  Rgb hair = hex(0x2b2740), iris = hex(0x3f78b8);
  float gauze = 0;  // how far one sees through the coat's skirts
  Rgb skin = hex(0xffe2d0);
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
  kSofts
};
using Softs = std::array<Chain, kSofts>;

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
  Xf torso() const { return moved(rig.hip) * turned(rig.spine); }
  Xf head() const;
};

constexpr float kHeadSize = 0.7f;
inline Xf Frame::head() const { return moved(rig.head) * turned(rig.headAngle) * scaled(kHeadSize, kHeadSize); }

std::vector<Frame> animate(const Clip& clip, const Outfit& o, bool female);
void paintFigure(Painter& g, const Outfit& o, bool female, const Frame& f);  // without the last pass of light
void paintHero(Painter& g, const Outfit& o, bool female, const Frame& f);

}  // namespace Veltrane::Figures
