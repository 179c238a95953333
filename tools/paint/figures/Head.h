// The hero's head in three-quarter view, facing right. 100 units from chin to crown, origin between the ears.
#pragma once
#include "Mood.h"
#include "Painter.h"

namespace Veltrane::Figures {

enum class Hairdo { Knot, Tail, Loops };  // half-up with a topknot; high ponytail; two loops
enum class Crown { Guan, Pin, Band, Flowers, Phoenix, Lotus };

enum class Beard { None, Chin, Long };

enum class Guise {
    Human,
    Demon,
    Puppet,
    Own
};  // demon: hood and horned mask; puppet: wooden face under a helmet; own: see `wear`

struct HeadStyle {
    bool female = false;
    Rgb skin = Hex(0xffe2d0), hair = Hex(0x2b2740), iris = Hex(0x3f78b8);
    Hairdo hairdo = Hairdo::Knot;
    Crown crown = Crown::Guan;
    Rgb metal = Hex(0xe9bb52), gem = Hex(0x58d0c0);
    Guise guise = Guise::Human;
    Rgb cloth = Hex(0x3a3050);  // hood
    Beard beard = Beard::None;  // a long beard comes with the brows and lines of age
    bool fringe = true;         // hair throws its shadow on the brow
};

Look HairLook(Rgb base, float form);  // black hair takes a blue light, not a cream one
void PaintHead(Painter& g, const HeadStyle& s, Mood mood);
void PaintFace(Painter& g, const HeadStyle& s, Mood mood);  // without hair
void PaintHeadFromBehind(Painter& g, const HeadStyle& s);
void PaintDemon(Painter& g, const HeadStyle& s, Mood mood);
void PaintPuppet(Painter& g, const HeadStyle& s, Mood mood);

}  // namespace Veltrane::Figures
