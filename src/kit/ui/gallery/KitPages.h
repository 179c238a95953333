#pragma once

#include "ui/UIKit.h"

namespace Veltrane::UI {

// The widget kit's pages in the gallery.
void AddKitPages();

void PanelPage(RectNode* page);
void LetterPage(RectNode* page);
void ButtonPage(RectNode* page);
void ShapePage(RectNode* page);
void WidgetPage(RectNode* page);
void BarPage(RectNode* page);
void PeoplePage(RectNode* page);

// A titled place in the page's list.
RectNode* Section(RectNode* page, std::string_view title, float height);

}  // namespace Veltrane::UI
