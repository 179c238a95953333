#include "data/DataSource.h"

#include "engine/io/Resources.h"

namespace Veltrane::Data {
std::string DataSource::Text(std::string_view path) {
    if (Override) {
        std::string text = Override(path);
        if (!text.empty()) return text;
    }
    return Resources::Text(path);
}
}  // namespace Veltrane::Data
