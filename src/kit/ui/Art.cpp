#include "ui/Art.h"

#include "engine/io/Resources.h"
#include "engine/render/Pictures.h"
#include "packs/Packs.h"

namespace Veltrane::UI {

static constexpr std::string_view SearchFolders[] = {
    "",          "Characters/",  "Enemies/",    "Bosses/",      "Props/",           "VFX/",        "UI/",
    "Icons/UI/", "Icons/Items/", "Icons/Gear/", "Icons/Perks/", "Icons/Artifacts/", "Icons/Clan/", "Backgrounds/",
    "Dioramas/", "Banners/",     "MiniGames/",  "Pets/"};

Sprite Art::Get(std::string_view name) {
    if (name.empty()) return {};
    if (_epoch != Packs::Epoch()) Forget();
    if (auto known = Cache.find(name); known != Cache.end()) return known->second;
    bool waits = false;
    Sprite sprite;
    if (name.find('/') != std::string_view::npos) {
        sprite = Load("Art/" + std::string(name), waits);
    } else {
        for (std::string_view folder : SearchFolders) {
            sprite = Load("Art/" + std::string(folder) + std::string(name), waits);
            if (sprite) break;
        }
    }
    if (!waits) Cache.emplace(name, sprite);
    return sprite;
}

Sprite Art::Load(const std::string& path, bool& waits) {
    if (Sprite fixed = Packs::Fixed<Sprite>(path)) return fixed;
    if (Packs::FixPending(path, Packs::Kind::Tex)) waits = true;
    if (Sprite builtIn = Pictures::Find(path)) return builtIn;
    return Packs::Load<Sprite>(path);
}

static std::shared_ptr<SoundClip> BuiltInClip(const std::string& path) {
    const Path file = Resources::File(path, Resources::Kind::Sound);
    return file.empty() ? nullptr : SoundClip::Open(file);
}

std::shared_ptr<SoundClip> Art::Clip(std::string_view path) {
    if (auto known = Clips.find(path); known != Clips.end()) return known->second;
    const std::string full = "Audio/" + std::string(path);
    auto clip = Packs::Fixed<std::shared_ptr<SoundClip>>(full);
    const bool waits = !clip && Packs::FixPending(full, Packs::Kind::Audio);
    if (!clip) clip = BuiltInClip(full);
    if (clip && !waits) Clips.emplace(path, clip);
    return clip;
}

void Art::Forget() {
    _epoch = Packs::Epoch();
    std::erase_if(Cache, [](const auto& entry) { return !entry.second; });
}

Sequence Art::Warm(std::vector<std::string> folders) {
    for (const std::string& folder : folders) {
        for (const Sprite& sprite : Pictures::In("Art/" + folder)) {
            const std::string name = folder + '/' + sprite.name;
            if (Packs::IsFixed("Art/" + name, Packs::Kind::Tex)) continue;
            Cache.emplace(name, sprite);
            if (folder == "UIKit") Pictures::Load(sprite);  // every screen is made of these
        }
        co_await NextFrame();
    }
}

}  // namespace Veltrane::UI
