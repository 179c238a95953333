#include "save/SaveJson.h"

#include "engine/base/Record.h"

namespace Veltrane::Save {

std::string SaveToJson(const PlayerSave& save) {
    static size_t lastSize = 0;
    std::string out;
    out.reserve(lastSize + lastSize / 8);
    Records::Write(out, save);
    lastSize = out.size();
    return out;
}

std::shared_ptr<PlayerSave> SaveFromJson(std::string_view json) {
    auto save = std::make_shared<PlayerSave>();
    Records::Read(json, *save);
    return save;
}

}  // namespace Veltrane::Save
