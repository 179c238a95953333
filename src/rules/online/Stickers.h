#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"

// Pictures sent as a whole chat message, written as "[st:hello]".
namespace Veltrane::Online::Stickers {

struct Sticker {
    std::string Id, Name;
};
inline constexpr int Classic = 8, Memes = 30, Bua = 14;  // sizes of the groups, in this order
const std::vector<Sticker>& All();

bool IsMeme(std::string_view id);
bool OwnArt(std::string_view id);
std::vector<std::string>& Recent();
void Use(std::string id);
std::string ArtPath(std::string_view id);
std::string ArtFor(std::string_view id, bool female);  // the picture that exists
std::string Encode(std::string_view id);
std::string Parse(std::string_view text);  // the id; empty when the text is no sticker
std::string NameOf(std::string_view id);
std::string Preview(std::string_view text);  // one line for lists and tickers
std::string Answer(std::string_view id, float u);

}  // namespace Veltrane::Online::Stickers
