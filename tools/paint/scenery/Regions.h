// The ten regions as data: palettes, shapes, what grows and stands there; and their two cursed forms.
#pragma once
#include "Buildings.h"
#include "Clouds.h"
#include "Ground.h"
#include "Rocks.h"
#include "Sculptures.h"

namespace Veltrane::Scenery {

enum class Grove { Pine, Blossom, Leafy, Maple, Bare, Palm, Bamboo };
enum class Landmark { Pagoda, Pavilion, Gate, Sword, Ruins, IceSword, Forge };  // the forge lies under a volcano
enum class Air { Clear, Petals, Snow, Embers, Fireflies, Leaves };

// What has befallen a region in the second half of the game.
enum class Omen { None, BloodMoon, Embers };

// The way along which a battle is fought, what lines it, and what it crosses.
enum class Paving { Flags, Tiles, Planks };
enum class Rail { None, Fence, Balustrade, Chains };
enum class Flood { None, Water, Lava, Clouds };
struct Way {
    Paving paving;
    Ramp stone;
    Rail rail = Rail::None;
    Flood flood = Flood::None;
};

struct Region {
    const char* name;
    Sky sky;
    Ramp cloud, stone, plants;  // plants = moss, bushes or snow on the rocks
    uint32_t mist;
    struct {
        float width, steep, grain, cover;  // half width, 0.3 pillar .. 1 cone, size of planes, plants on them
    } peaks;
    Grove grove;
    Plant tree;
    Landmark landmark;
    House house;
    Ground ground;
    Air air;
    uint32_t glow;  // colour of drifting lights
    uint32_t seed;
    Sculpture props[2] = {};  // stand beside the fighting ground
    Way way = {};
    Omen omen = Omen::None;
};

// The ten regions as players know them, by day.
const std::vector<Region>& Regions();
const Region& RegionNamed(const std::string& name);

// The same place gone wrong: under a blood moon, or burnt to ash and embers.
Region Cursed(const Region& day, Omen omen);

}  // namespace Veltrane::Scenery
