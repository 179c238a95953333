#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/TextField.h"
#include "online/PlayerSnapshot.h"
#include "ui/TabBar.h"
#include "ui/UIKit.h"

// What the screens about other people share: one look for headers, cards, lists and faces.
namespace Veltrane::UI::SocialKit {

using UIKit::Action;

// --- Texts and colours (SocialKit.cpp)

Color RealmColor(int step);
std::string Hex(const Color& c);  // "#F4C95D", for tags
std::string SetName(std::string_view setId);
Color SetColor(std::string_view setId);
Color TierColor(int idx);
std::string Safe(std::string_view s);  // what players write, so that it cannot carry tags
std::string TimeAgo(int64_t unix);
std::string Clock(int64_t unix);
std::string StageText(int stageMax);

// --- Widgets (SocialKit.cpp)

Sprite Chevron();
Sprite Check();
Sprite Stroke(const std::string& name, const std::vector<Vec2>& pts, float thickness);
float SegDist(Vec2 p, Vec2 a, Vec2 b);

// One line that shrinks, and ends in an ellipsis.
Engine::Label* Label(RectOf parent, std::string_view s, float size, const Color& color, Align align, Tx style, float ax,
                     float ay, float x, float y, float w, float h, float px, float py);
void ClearNow(RectOf t);
void SetRowHeight(RectOf row, float h);
Engine::Image* Card(RectOf parent, bool highlight = false, std::string name = "Card");
RectNode* SectionTitle(RectOf content, std::string_view text, float h = 84);
RectNode* Empty(RectOf content, const Sprite& icon, std::string_view text, std::string_view btn = {},
                Action onBtn = nullptr, float h = 420);
RectNode* Pill(RectOf parent, std::string_view text, const Color& fill, const Color& textColor, float h = 44,
               float fontSize = 26);

inline constexpr float HeaderH = 150;
struct HeaderRefs {
    RectNode* Root;
    RectNode* Right;  // for chips or a clock, one below the other
    Engine::Label* Title;
    Engine::Button* Back;
};
HeaderRefs Header(RectOf root, std::string_view title, Action onBack = nullptr);
Engine::Label* Chip(RectOf parent, std::string_view currency, float w = 250, float h = 54);  // its value text

// --- People (SocialPeople.cpp). Without a snapshot a plain hero is shown.

std::string LookOf(const PlayerPtr& p);
Sprite LookFace(std::string_view look);
Sprite Face(int avatar, bool me);
Sprite FaceOf(const PlayerPtr& p);
Sprite FaceOf(std::string_view playerId, int avatar);
Sprite Figure(const PlayerPtr& p);

inline constexpr int FrameCount = 10;
int FrameIndexOf(int realmStep);
int MyFrame();
std::string FrameName(int idx);
Engine::Image* RealmFrame(RectOf parent, int idx, float face, float maxExtent = 99);  // none without its art
std::string RealmTag(int realmStep, float size = 0.72f);

RectNode* Avatar(RectOf parent, int avatar, bool me, float size, const Color& ring, bool showOnline = false,
                 bool online = false, int frame = -1);
RectNode* AvatarOf(RectOf parent, const Sprite& face, bool me, float size, const Color& ring, bool showOnline = false,
                   bool online = false, int frame = -1);
RectNode* Avatar(RectOf parent, const PlayerPtr& p, float size, bool showOnline = false);
RectNode* TierBadge(RectOf parent, int tier, float size);
RectNode* RankBadge(RectOf parent, int rank, float size);
RectNode* PowerTag(RectOf parent, int64_t power, float h = 46, float w = 280);

// Who they are, and what the player can do with them (screens/social/PlayerPopup.cpp).
void ShowPlayer(const PlayerPtr& p);
void ShowPlayer(const std::string& playerId);

// --- Asking (SocialInput.cpp)

TextField* Input(RectOf parent, std::string_view placeholder, float w, float h, float fontSize = 36, int limit = 60);
void Confirm(std::string title, std::string message, std::string ok, Action onOk, Btn okStyle = Btn::Primary);

}  // namespace Veltrane::UI::SocialKit
