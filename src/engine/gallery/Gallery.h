#pragma once

#include <functional>

#include "engine/canvas/Canvas.h"

// Every widget, text style, language, mask, clip, effect and layout on pages: the first thing to look at after a
// change.
namespace Veltrane::Engine::Gallery {

void Open(Canvas& canvas);
// A page that the game adds, before Open. It fills a list that scrolls.
void Add(const char* name, std::function<void(RectNode* page)> build);
// The world of a page, shown behind it and destroyed with it.
void Behind(Node& world);
int PageCount();
const char* PageName(int page);
void Show(int page);

}  // namespace Veltrane::Engine::Gallery
