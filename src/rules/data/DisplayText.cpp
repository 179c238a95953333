#include "data/DisplayText.h"

#include "engine/base/Record.h"

namespace Veltrane::Data {
void WriteJson(std::string& out, const DisplayText& value) {
    Records::WriteText(out, value.text);
}

void ReadJson(Engine::JsonReader& json, DisplayText& value) {
    if (!json.TakeNull()) value.text = json.Text();
}
}  // namespace Veltrane::Data
