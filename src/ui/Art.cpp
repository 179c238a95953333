#include "ui/Art.h"

#include "engine/io/Resources.h"
#include "engine/render/Pictures.h"

namespace Veltrane::UI {

static constexpr std::string_view SearchFolders[] = {
    "",          "Characters/",  "Enemies/",    "Bosses/",      "Props/",           "VFX/",        "UI/",
    "Icons/UI/", "Icons/Items/", "Icons/Gear/", "Icons/Perks/", "Icons/Artifacts/", "Icons/Clan/", "Backgrounds/",
    "Dioramas/", "Banners/",     "MiniGames/",  "Pets/"};

Sprite Art::Get(std::string_view name) {
    if (name.empty()) return {};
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

Sprite Art::Load(const std::string& path, bool&) {
    return Pictures::Find(path);
}

std::shared_ptr<SoundClip> Art::Clip(std::string_view path) {
    if (auto known = Clips.find(path); known != Clips.end()) return known->second;
    const Path file = Resources::File("Audio/" + std::string(path), Resources::Kind::Sound);
    return Clips[std::string(path)] = file.empty() ? nullptr : SoundClip::Open(file);
}

void Art::Forget() {
    std::erase_if(Cache, [](const auto& entry) { return !entry.second; });
    std::erase_if(Clips, [](const auto& entry) { return !entry.second; });
}

Sequence Art::Warm(std::vector<std::string> folders) {
    for (const std::string& folder : folders) {
        for (const Sprite& sprite : Pictures::In("Art/" + folder)) Cache.emplace(folder + '/' + sprite.name, sprite);
        co_await NextFrame();
    }
}

}  // namespace Veltrane::UI
