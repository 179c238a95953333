#include "engine/io/Folders.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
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

// A folder that cannot be locked at all keeps nobody from playing.
bool LockOwn() {
    constexpr int tries = 20, pause = 100'000;  // the copy that was just closed may still be saving
    std::error_code none;
    std::filesystem::create_directories(Own(), none);
    const int folder = ::open(Own().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    for (int i = 0; i < tries; i++) {
        if (::flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
        ::usleep(pause);
    }
    ::close(folder);
    return false;
}

}  // namespace Veltrane::Engine::Folders
