/*
 * Shows the social widgets: avatars with their frames, badges, tags, and a friend list with an
 * empty state. The people are made up from fixed values, and the handlers do nothing, so the page
 * needs no friends or connection of its own. Frames and Badges place by offsets, while Lists
 * leaves the rows to a ListLayout.
 */
#include "core/Loc.h"
#include "ui/Art.h"
#include "ui/SocialKit.h"
#include "ui/gallery/KitPages.h"

namespace Veltrane::UI {

static void Frames(RectNode* page) {
    RectNode* area = Section(page, "Avatar", 900);
    // Five a row, 190 apart. The large avatars begin at 580, so three rows fit, up to 15 frames; a
    // fourth row would run into them.
    for (int i = 0; i < SocialKit::FrameCount; i++) {
        // The two flags follow i % 3 and i % 2, so the first four avatars already show all four
        // combinations.
        RectNode* small = SocialKit::Avatar(area, i, false, 116, SocialKit::TierColor(i), i % 3 == 0, i % 2 == 0, i);
        UIKit::At(small, 0, 1, float(i % 5) * 204 + 40, -40 - float(i / 5) * 190, 116, 116, 0, 1);
    }
    for (int i = 0; i < 3; i++) {
        RectNode* large = SocialKit::AvatarOf(area, SocialKit::LookFace(i == 1 ? "hero_f" : "hero_s_viem"), i == 0, 220,
                                              Theme::Jade, false, false,
                                              i == 0   ? 9
                                              : i == 1 ? 6
                                                       : -1);
        UIKit::At(large, 0, 1, float(i) * 340 + 60, -580, 220, 220, 0, 1);
    }
}

static void Badges(RectNode* page) {
    RectNode* area = Section(page, "TierBadge, RankBadge, PowerTag, Pill", 310);
    for (int i = 0; i < 7; i++) UIKit::At(SocialKit::TierBadge(area, i, 120), 0, 1, float(i) * 144, 0, 120, 120, 0, 1);
    // Ranks 1 to 4, then 128 to see how three digits fit.
    for (int i = 0; i < 5; i++)
        UIKit::At(SocialKit::RankBadge(area, i == 4 ? 128 : i + 1, 92), 0, 1, float(i) * 110, -150, 92, 92, 0, 1);
    UIKit::At(SocialKit::PowerTag(area, 1284000), 0, 1, 600, -170, 280, 46, 0, 1);
    RectNode* pill = SocialKit::Pill(area, Loc::T("Sư Tôn của bạn"), Color::Rgb(0x8A5A12), {});
    // The pill's width comes from the pill itself, so it must be made before it can be placed.
    UIKit::At(pill, 0, 1, 600, -240, pill->Width(), 44, 0, 1);
}

static void Lists(RectNode* page) {
    RectNode* area = Section(page, "Header, SectionTitle, Card, Empty", 1040);
    area->Add<Mask>();
    SocialKit::Header(area, Loc::T("Bạn Bè"), [] {});
    // Leaves the top 190 to the header.
    RectNode* list = UIKit::Stretch(UIKit::New("List", area), 0, 190);
    list->Add<ListLayout>(ListSettings{.spacing = 16, .fillAcross = true});
    SocialKit::SectionTitle(list, Loc::T("Bạn Bè"));
    // The same row twice, first plain and then highlighted. The row gives the list its height of
    // 160, and the card fills the row.
    for (const bool highlight : {false, true}) {
        RectNode* row = UIKit::ListItem(list, 160);
        auto* card = UIKit::Stretch(SocialKit::Card(row, highlight));
        UIKit::At(SocialKit::Avatar(card, nullptr, 112), 0, 0.5f, 34, 0, 112, 112, 0, 0.5f);
        // The name carries markup on purpose: the row shows what SocialKit::Safe makes of tags in
        // a player's name.
        SocialKit::Label(card, SocialKit::Safe("Vô Danh <b>Kiếm Khách</b>"), 36, {}, Along::Left, Tx::Outline, 0, 1,
                         180, -26, 460, 50, 0, 1);
        SocialKit::Label(card, SocialKit::TimeAgo(0), 26, Theme::TextDim, Along::Left, Tx::Plain, 0, 0, 180, 30, 460,
                         38, 0, 0);
        auto* button = UIKit::Button(
            card, Loc::T("Nhắn Tin"), Btn::Blue, [] {}, 220, 92, 34);
        UIKit::At(button, 1, 0.5f, -24, 0, 220, 92, 1, 0.5f);
    }
    SocialKit::Empty(list, Art::UIIcon("ic_mail"),
                     Loc::T("Chưa có lời mời kết bạn nào.\nĐạo hữu khác sẽ sớm tìm đến bạn!"), Loc::T("Kết Bạn"),
                     [] {});
}

void PeoplePage(RectNode* page) {
    Frames(page);
    Badges(page);
    Lists(page);
}

}  // namespace Veltrane::UI
