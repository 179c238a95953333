#pragma once

#include <array>
#include <string>

#include "core/Loc.h"
#include "engine/base/Color.h"

namespace Veltrane::UI {

struct GenderLook {
    Color tint;
    std::string name, line, lore;
};

inline const GenderLook& LookOf(int i) {
    static const std::array<GenderLook, 2> looks{{
        {Color::Rgb(0x7CC8FF), Loc::T("KIẾM KHÁCH"), Loc::T("Nam Kiếm Tu"),
         Loc::T("Một thanh kiếm, một con đường — chém tan vạn ma, tìm đạo trường sinh.")},
        {Color::Rgb(0xFF9CC8), Loc::T("HIỆP NỮ"), Loc::T("Nữ Kiếm Tu"),
         Loc::T("Kiếm nhẹ như mây, tâm vững như núi — hiệp nữ độc hành giữa tam giới.")},
    }};
    return looks[size_t(i)];
}

}  // namespace Veltrane::UI
