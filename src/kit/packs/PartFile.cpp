#include "packs/PartFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <utility>

#include "engine/base/Failure.h"

namespace Veltrane::Platform {

PartFile::PartFile(const Path& path) : _path(path), _file(::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
    if (_file < 0) Fail();
}

void PartFile::Fail() const {
    throw Engine::Failure(_path.filename().string() + ": " + std::strerror(errno));
}

int64_t PartFile::Size() const {
    struct stat facts {};
    if (::fstat(_file, &facts) != 0) Fail();
    return facts.st_size;
}

void PartFile::Resize(int64_t size) {
    if (::ftruncate(_file, size) != 0) Fail();
}

void PartFile::Write(int64_t at, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = ::pwrite(_file, bytes.data(), bytes.size(), at);
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) Fail();
        bytes.remove_prefix(size_t(written));
        at += written;
    }
}

void PartFile::Close() {
    if (IsOpen()) ::close(std::exchange(_file, -1));
}

}  // namespace Veltrane::Platform
