#pragma once

#include <cstdint>
#include <string_view>

#include "core/Names.h"
#include "engine/io/Files.h"

namespace Veltrane::Platform {

// A file on its way: its pieces are written where they belong, in any order. Whatever goes wrong throws a Failure.
class PartFile {
public:
    explicit PartFile(const Path& path);  // made when there is none
    ~PartFile() { Close(); }
    PartFile(const PartFile&) = delete;
    PartFile& operator=(const PartFile&) = delete;

    bool IsOpen() const { return _file >= 0; }
    int64_t Size() const;
    void Resize(int64_t size);  // what was never written reads as zeros
    void Write(int64_t at, std::string_view bytes);
    void Close();

private:
    [[noreturn]] void Fail() const;

    const Path _path;
    int _file;
};

}  // namespace Veltrane::Platform
