#include "net/Features.h"

#include <sstream>

#include "core/Loc.h"

namespace Veltrane::Net {

static std::set<std::string, std::less<>> off;

void Features::Heard(std::string_view header) {
    static std::string last;
    if (header == last) return;
    last = header;
    off.clear();
    std::istringstream pieces(last);
    for (std::string piece; std::getline(pieces, piece, ',');) {
        constexpr std::string_view blank = " \t\r\n";
        size_t first = piece.find_first_not_of(blank);
        if (first == std::string::npos) continue;
        piece = piece.substr(first, piece.find_last_not_of(blank) - first + 1);
        if (piece.size() <= 24) off.insert(piece);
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
