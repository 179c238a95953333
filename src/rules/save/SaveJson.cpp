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
    ChangeSave(*save, json);
    return save;
}

void ChangeSave(PlayerSave& save, std::string_view json) {
    Records::Read(json, save);
}

}  // namespace Veltrane::Save
