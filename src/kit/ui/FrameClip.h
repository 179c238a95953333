#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "engine/render/Sprite.h"

namespace Veltrane::Battle {

struct SimUnit;

// One animation, cut from one sheet: "Anim/" + who + "/" + pose. Who holds a clip shares it with all others.
struct FrameClip {
    static constexpr float Ppu = 100;  // pixels of the sheet for each unit of the world

    std::vector<Sprite> Frames;  // each with its light, if there is one
    float Delay = 0.1f;          // seconds a frame
    bool Loop = false;
    float BodyH = 0.01f, BodyW = 0.01f;  // units
    bool FacesRight = true;
    int Hit = 0;         // the frame that strikes
    bool Swing = false;  // the frames from Lead to Hit are one fast swing
    int Lead = 0;

    float Length() const { return Delay * float(Frames.size()); }

    static std::shared_ptr<FrameClip> Load(std::string_view id, std::string_view state);  // null when there is none
    static int Trim(const std::function<bool(std::string_view id)>& keep);  // answers how many clips were released

    static inline bool Nightmare = false;  // of the battle at hand
    static std::string IdFor(const SimUnit& u);
    static std::string SpriteFor(const SimUnit& u);
    static Sprite Portrait(const SimUnit& boss);  // roaring, from the knees up, if there is one
    static bool IsBloodMoon(const SimUnit& u);

private:
    static std::shared_ptr<FrameClip> Build(const std::string& key);
    static void ForgetMissing();

    static inline std::map<std::string, std::shared_ptr<FrameClip>, std::less<>> Cache;
    static inline int _epoch = 0;
    static inline double _forgotAt = 0;
};

}  // namespace Veltrane::Battle
