#include "ui/Art.h"

#include "engine/io/Resources.h"

namespace Veltrane::UI {

std::shared_ptr<SoundClip> Art::Clip(std::string_view path) {
    if (auto known = Clips.find(path); known != Clips.end()) return known->second;
    const Path file = Resources::File("Audio/" + std::string(path), Resources::Kind::Sound);
    return Clips[std::string(path)] = file.empty() ? nullptr : SoundClip::Open(file);
}

void Art::Forget() {
    std::erase_if(Clips, [](const auto& entry) { return !entry.second; });
}

}  // namespace Veltrane::UI
