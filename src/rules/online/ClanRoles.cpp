#include "online/ClanRoles.h"

#include <array>

#include "core/Loc.h"

namespace Veltrane::Online::ClanRoles {

struct Row {
    const char* name;
    int order;
};
static const Row& RowOf(int role) {
    static constexpr std::array<Row, 5> rows{
        {{"Đệ Tử", 0}, {"Trưởng Lão", 2}, {"Chưởng Môn", 4}, {"Phó Chưởng Môn", 3}, {"Hộ Pháp", 1}}};
    return rows[role >= 0 && role < int(rows.size()) ? role : 0];
}

std::string Name(int role) {
    return Loc::T(RowOf(role).name);
}
int Order(int role) {
    return RowOf(role).order;
}
bool Governs(int role) {
    return RowOf(role).order >= 2;
}

}  // namespace Veltrane::Online::ClanRoles
