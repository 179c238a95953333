#pragma once

#include "engine/gallery/Kit.h"

namespace Veltrane::Engine::Gallery {

void WidgetPage(RectNode* page);
void TextPage(RectNode* page);
void LanguagePage(RectNode* page);
void MaskPage(RectNode* page);
void LayoutPage(RectNode* page);
void EffectPage(RectNode* page);
void WorldPage(RectNode* page);

}  // namespace Veltrane::Engine::Gallery
