#include "packs/ResumeMap.h"

#include <exception>
#include <fstream>

#include "engine/base/Log.h"
#include "packs/PackSwarm.h"

namespace Veltrane::Platform::ResumeMap {

static constexpr std::string_view MapMagic = "PKM1";

int64_t Units(int64_t size) {
    return (size + PackSwarm::Unit - 1) / PackSwarm::Unit;
}

static void Add(std::string& to, int64_t value, int bytes) {
    for (int i = 0; i < bytes; i++) to += char(value >> (8 * i) & 255);
}

static std::string Head(int64_t size) {
    std::string head(MapMagic);
    Add(head, size, 8);
    Add(head, PackSwarm::Unit, 4);
    Add(head, Units(size), 4);
    return head;
}

std::optional<std::vector<bool>> Read(const Path& path, int64_t size) {
    std::string text;
    try {
        text = Files::Read(path).value_or("");
    } catch (const std::exception&) {
        return std::nullopt;
    }
    const std::string head = Head(size);
    const auto units = size_t(Units(size));
    if (text.size() != head.size() + (units + 7) / 8 || !text.starts_with(head)) return std::nullopt;
    std::vector<bool> have(units);
    for (size_t i = 0; i < units; i++) have[i] = text[head.size() + i / 8] >> (i % 8) & 1;
    return have;
}

// Without waiting for the disk, as it is written often: a lost map costs no more than a second look at the file.
void Write(const Path& path, int64_t size, const std::vector<bool>& have) {
    std::string text = Head(size);
    const size_t start = text.size();
    text.resize(start + (have.size() + 7) / 8);
    for (size_t i = 0; i < have.size(); i++) text[start + i / 8] |= char(have[i] << (i % 8));
    try {
        const Path fresh = path.string() + ".tmp";
        std::ofstream file(fresh, std::ios::binary);
        file.exceptions(std::ios::failbit | std::ios::badbit);
        file << text;
        file.close();
        std::filesystem::rename(fresh, path);
    } catch (const std::exception& exception) {
        Log::Warning(std::string("[Packs] map: ") + exception.what());
    }
}

}  // namespace Veltrane::Platform::ResumeMap
