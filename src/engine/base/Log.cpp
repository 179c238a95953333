#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>
#include <string>
#include <thread>

namespace Veltrane::Engine {

namespace {

const std::thread::id mainThread = std::this_thread::get_id();
std::mutex printing;

}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    static constexpr const char* marks[] = {"", "warning: ", "error: ", "exception: "};
    {
        std::lock_guard lock(printing);
        std::fprintf(stderr, "%s%.*s\n", marks[int(level)], int(text.size()), text.data());
    }
    if (std::this_thread::get_id() == mainThread) Written.Raise(level, text);
}

void Log::Exception(const std::exception& exception, std::string_view tag) {
    Write(LogLevel::Exception, std::string(tag) + ' ' + exception.what());
}

}  // namespace Veltrane::Engine
