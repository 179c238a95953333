#pragma once

#include <memory>
#include <string_view>

#include "core/Names.h"
#include "engine/text/Font.h"

// Letters that the game's own fonts lack: Chinese, Japanese, Korean and Thai.
namespace Veltrane::UI::LangFonts {

std::shared_ptr<FontFace> Bundled(std::string_view lang);  // the game's own
std::shared_ptr<FontFace> Get(std::string_view lang);      // the device's
void Add(Font* font, const std::shared_ptr<FontFace>& fallback);
void Attach(Font* font);                            // what the language in use needs
std::shared_ptr<FontFace> Having(char32_t letter);  // for other people's names and messages
void EnsureAll();                                   // every language, for the list of their names

}  // namespace Veltrane::UI::LangFonts
