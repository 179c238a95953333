#include "net/Features.h"

#include <sstream>

#include "core/Loc.h"
#include "engine/base/Text.h"

namespace Veltrane::Net {

static constexpr size_t longestId = 24;
static std::set<std::string, std::less<>> off;

void Features::Heard(std::string_view header) {
    static std::string last;
    if (header == last) return;
    last = header;
    off.clear();
    std::istringstream pieces(last);
    for (std::string piece; std::getline(pieces, piece, ',');) {
        std::string id = Utf::Trim(piece);
        if (!id.empty() && id.size() <= longestId) off.insert(std::move(id));
    }
    Changed.Raise();
}

const std::set<std::string, std::less<>>& Features::Off() {
    return off;
}

std::string Features::OffText() {
    return Loc::T("Tính năng này đang tạm bảo trì. Đạo hữu quay lại sau nhé.");
}

}  // namespace Veltrane::Net
