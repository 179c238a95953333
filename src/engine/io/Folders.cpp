#include "engine/io/Folders.h"

#include <cstdlib>

namespace Veltrane::Engine::Folders {

namespace {

Path Standard() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/') return Path(data) / "veltrane";
    const char* home = std::getenv("HOME");
    return Path(home && *home ? home : ".") / ".local/share/veltrane";
}

Path& OwnFolder() {
    static Path folder = Standard();
    return folder;
}

}  // namespace

const Path& Own() {
    return OwnFolder();
}

void UseOwn(const Path& folder) {
    OwnFolder() = std::filesystem::absolute(folder);
}

}  // namespace Veltrane::Engine::Folders
