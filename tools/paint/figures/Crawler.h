// Many-legged creatures: spiders, and scorpions with claws and a sting.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

struct CrawlerStyle {
    Rgb shell, belly, glow;
    bool scorpion = false;
    float size = 1;
    Extras wear;  // Body: on the back; Head; Hand: origin at the root of the sting
};
std::unique_ptr<Creature> MakeCrawler(const CrawlerStyle& s);

}  // namespace Veltrane::Figures
