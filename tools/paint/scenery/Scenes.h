// Places beside the battlefields, described step by step in data/scenes/*.txt. GUIDE.md explains the language.
#pragma once
#include "Icons.h"

namespace Veltrane::Scenery {

struct Scene {
    std::string name;  // as the game asks for it
    int w, h;
    std::vector<std::string> steps;
    int users = 0;                                  // scenes that continue it or lay it over theirs
    bool Helper() const { return name[0] == '_'; }  // only there for them
};

// All that a scene is made of: its steps, those of scenes that it continues, and the shapes and icons in it.
std::string Recipe(const std::vector<Scene>& all, const Scene& scene, const IconBook& icons);
// Those that need the same part stand apart, so that nobody waits for its painter.
std::vector<Scene> ReadScenes(const std::string& folder);
Image PaintScene(const std::vector<Scene>& all, const Scene& scene, const IconBook& icons);

}  // namespace Veltrane::Scenery
