#include "packs/AssetBundle.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <sstream>

#include "engine/base/Failure.h"
#include "engine/render/Pictures.h"

namespace Veltrane::Platform {

static constexpr std::string_view Mark = "veltrane bundle 1\n";

// Mapped, not read: it keeps serving when its file is deleted.
static std::string_view Map(const Path& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0 && errno == ENOENT) return {};
    struct stat facts {};
    const bool known = file >= 0 && ::fstat(file, &facts) == 0;
    void* at = nullptr;
    if (known && facts.st_size > 0) at = ::mmap(nullptr, size_t(facts.st_size), PROT_READ, MAP_SHARED, file, 0);
    const int reason = errno;
    if (file >= 0) ::close(file);
    if (!known || at == MAP_FAILED) throw Engine::Failure(path.string() + ": " + std::strerror(reason));
    return {static_cast<char*>(at), size_t(facts.st_size)};
}

std::shared_ptr<AssetBundle> AssetBundle::Open(const Path& file) {
    std::shared_ptr<AssetBundle> bundle(new AssetBundle);
    bundle->_all = Map(file);
    return bundle->ReadIndex() ? bundle : nullptr;
}

AssetBundle::~AssetBundle() {
    if (!_all.empty()) ::munmap(const_cast<char*>(_all.data()), _all.size());
}

bool AssetBundle::ReadIndex() {
    const size_t end = _all.find("\n\n");
    if (!_all.starts_with(Mark) || end == std::string_view::npos) return false;
    const std::string_view files = _all.substr(end + 2);
    std::istringstream lines{std::string(_all.substr(Mark.size(), end + 1 - Mark.size()))};
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        size_t start = 0, length = 0;
        std::string path;
        if (!(words >> start >> length >> path) || start > files.size() || length > files.size() - start) return false;
        Sprite looks;
        float border = 0;
        words >> looks.size.x >> looks.size.y >> looks.pivot.x >> looks.pivot.y >> looks.pixelsPerUnit >> border;
        looks.borders = Borders::All(border);
        _files[path] = {files.substr(start, length), looks};
    }
    return true;
}

std::string_view AssetBundle::Find(std::string_view path) const {
    const auto file = _files.find(path);
    return file == _files.end() ? std::string_view() : file->second.bytes;
}

Sprite AssetBundle::FindSprite(std::string_view path) const {
    const auto file = _files.find(path);
    if (file == _files.end() || file->second.looks.size.x <= 0) return {};
    const Sprite& looks = file->second.looks;
    std::string name(path.substr(path.rfind('/') + 1, path.rfind('.') - path.rfind('/') - 1));
    Sprite sprite =
        Pictures::Add(name, looks.size, [bytes = file->second.bytes, name] { return DecodePicture(bytes, name); });
    sprite.pivot = looks.pivot;
    sprite.pixelsPerUnit = looks.pixelsPerUnit;
    sprite.borders = looks.borders;
    return sprite;
}

}  // namespace Veltrane::Platform
