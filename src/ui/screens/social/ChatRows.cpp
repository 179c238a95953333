// The rows of a channel: notices, what the player wrote, what others wrote, and the posts of those who look for people.
#include <algorithm>

#include "audio/AudioManager.h"
#include "core/Events.h"
#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Text.h"
#include "meta/Outfits.h"
#include "meta/ProgressSystem.h"
#include "meta/SuDoRules.h"
#include "net/Backend.h"
#include "online/ChatPosts.h"
#include "online/ClanRoles.h"
#include "online/ClanRules.h"
#include "online/Emoji.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineText.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"
#include "ui/ButtonFX.h"
#include "ui/Pin.h"
#include "ui/Places.h"
#include "ui/ProcSprites.h"
#include "ui/SocialKit.h"
#include "ui/UISkin.h"
#include "ui/UITextScale.h"
#include "ui/screens/school/SuDoScreen.h"
#include "ui/screens/social/ChatScreen.h"
#include "ui/screens/social/TeaOffer.h"

namespace Veltrane::UI {

// Sticker rows are this high plus the space above and 8 below: 40 + 210 + 8 = 258 in MineRow and
// 46 + 210 + 8 = 264 in OtherRow.
static constexpr float pictureSide = 210;

static Sprite BubbleLook(uint32_t fill, uint32_t top, uint32_t border) {
    return ProcSprites::Rounded(26, Color::Rgb(fill), Color::Rgb(border), 3, {}, 0, Color::Rgb(top));
}

// Picks the colors for other people's bubbles: clan first, then private channels, and one shared
// look for the rest. MineRow uses its own colors in every channel.
static Sprite BubbleOf(std::string_view channel) {
    if (channel == "clan") return BubbleLook(0x1E4943, 0x3F9282, 0x0A1F1C);
    if (ChatScreen::IsPm(channel)) return BubbleLook(0x3E2F69, 0x7C62C8, 0x160E2A);
    return BubbleLook(0x2E3558, 0x3E4879, 0x0E1020);
}

// size goes into the tag as written, such as "72%", so the result belongs in a label that reads
// markup.
static std::string TimeTag(const ChatMessage& m, std::string_view size) {
    return "<size=" + std::string(size) + "><color=#C2C9E4>" + SocialKit::Clock(m.Time) + "</color></size>";
}

bool ChatScreen::Mentions(std::string_view text) {
    const std::string& name = G::S().playerName;
    // Both sides are lowered, so case doesn't matter, and the name may sit inside a longer word.
    // The minimum of two characters also keeps out an empty name, which find would report in every
    // text.
    return Utf::Length(name) >= 2 && Utf::Lower(text).find(Utf::Lower(name)) != std::string::npos;
}

// --- Rows

RectNode* ChatScreen::SystemRow(const ChatMessage& m) {
    RectNode* row = UIKit::ListItem(_content, 0, "System");
    SocialKit::Label(row, SocialKit::Clock(m.Time), 22, Theme::TextDim, {}, Tx::Plain, 0.5f, 1, 0, 5, 300, 36, 0.5f, 1);
    const Sprite look = ProcSprites::Rounded(20, {0.24f, 0.18f, 0.07f, 0.92f}, Color::Rgb(0xD8A93E), 2);
    auto* notice = UIKit::Image(row, look, {}, false, "Notice");
    auto* text = UIKit::Text(notice, OnlineText::Displayable(m.Text), 28, Color::Rgb(0xFFE3A3), {}, Tx::Plain);
    // Tags in a notice are shown as plain characters. This is set before the text is measured, so
    // that the size fits what is drawn.
    text->markup = false;
    UIKit::Stretch(text, 28, 10, 28, 12);
    // Measured for wrapping at 860, which is the widest notice, 920, less the 60 added below. Text
    // 300 wide and 40 high gives a notice of 360 by 66 and a row of 96, since the notice starts 26
    // down and leaves 4 beneath.
    const Vec2 need = text->Preferred(860);
    const float height = std::max(need.y + 26, 56.f);
    UIKit::At(notice, 0.5f, 1, 0, -26, std::clamp(need.x + 60, 200.f, 920.f), height, 0.5f, 1);
    row->SetHeight(height + 30);
    return row;
}

RectNode* ChatScreen::MineRow(const ChatMessage& m) {
    RectNode* row = UIKit::ListItem(_content, 120, "Mine");
    const PlayerSave& me = G::S();
    RectNode* face = SocialKit::Avatar(row, me.avatar, true, 92, Theme::Jade, false, false, SocialKit::MyFrame());
    UIKit::Pin(face, 1, 1, -4, -2, 92, 92);
    // The player can hide their own realm tag by a setting; SenderLine puts the tag on other
    // people's rows regardless of it.
    const std::string realm = me.settings.showRealmTag ? SocialKit::RealmTag(me.realmStep) + " " : "";
    const std::string line =
        TimeTag(m, "72%") + "  " + realm + "<color=#B8FFE3>" + SocialKit::Safe(me.playerName) + "</color>";
    SocialKit::Label(row, line, 31, {}, Along::Right, Tx::Outline, 1, 1, -112, 6, 700, 50, 1, 1);
    // A null picture means that the text is no sticker to draw, and the row goes on to a normal
    // bubble.
    if (RectNode* picture = StickerImage(row, m.Text, Outfits::Female())) {
        UIKit::Pin(picture, 1, 1, -112, -40, pictureSide, pictureSide);
        row->SetHeight(258);
        return row;
    }
    RectNode* bubble = Bubble(row, BubbleLook(0x7A4E12, 0xE0A94A, 0x2A1804), m.Text, {});
    UIKit::Pin(bubble, 1, 1, -108, -40, bubble->Width(), bubble->Height());
    // The bubble starts 40 down, so 46 leaves 6 beneath it. The minimum of 100 holds the avatar,
    // which reaches 94 down, when the message is short.
    row->SetHeight(std::max(bubble->Height() + 46, 100.f));
    return row;
}

std::string ChatScreen::SenderLine(const ChatMessage& m) const {
    std::string line;
    const auto role = _roles.find(m.FromId);
    // The role tag appears in the clan channel alone, and just for roles above 0. A sender who
    // isn't in _roles gets a line without it.
    if (_channel == "clan" && role != _roles.end() && role->second > 0)
        line = std::string("<color=") + (role->second == ClanRoles::Leader ? "#FFD447" : "#C9A6FF") + ">[" +
               ClanRoles::Name(role->second) + "]</color> ";
    return line + "<color=" + SocialKit::Hex(SocialKit::RealmColor(m.FromRealm)) + ">" + SocialKit::Safe(m.FromName) +
           "</color> " + SocialKit::RealmTag(m.FromRealm) + "  " + TimeTag(m, "72%");
}

// Tries the text as a sticker, then as a post, then falls back to a bubble. Each way sets the
// row's height itself, so a new kind of row has to do so before it returns.
RectNode* ChatScreen::OtherRow(const ChatMessage& m) {
    RectNode* row = UIKit::ListItem(_content, 120, "Other");
    RectNode* face =
        SocialKit::AvatarOf(row, SocialKit::FaceOf(m.FromId, m.FromAvatar), false, 92,
                            SocialKit::RealmColor(m.FromRealm), false, false, SocialKit::FrameIndexOf(m.FromRealm));
    UIKit::Pin(face, 0, 1, 4, -2, 92, 92);
    face->Add<ButtonFX>();
    // The id is copied into the action, since the tap comes after this call and m is only a
    // reference.
    UIKit::Tappable(face->Add<Button>([id = m.FromId] { SocialKit::ShowPlayer(id); }));
    SocialKit::Label(row, SenderLine(m), 31, {}, Along::Left, Tx::Outline, 0, 1, 112, 2, 780, 50, 0, 1);

    const PlayerPtr sender = G::Online->GetPlayer(m.FromId);
    // A sender that GetPlayer doesn't find counts as not female here.
    if (RectNode* picture = StickerImage(row, m.Text, sender && sender->Female)) {
        UIKit::Pin(picture, 0, 1, 112, -46, pictureSide, pictureSide);
        row->SetHeight(264);
        return row;
    }
    const auto master = MasterPost::Find(m.Text);
    const auto sect = ClanPost::Find(m.Text);
    // A mentor post needs its P, because MasterCard reads through it without a test; one without P
    // is drawn as a bubble. If both kinds are found, the clan post wins.
    if ((master && master->P) || sect) {
        if (sect)
            RecruitCard(row, *sect);
        else
            MasterCard(row, *master);
        row->SetHeight(268);
        return row;
    }
    RectNode* bubble = Bubble(row, BubbleOf(_channel), m.Text, Color::Rgb(0xEEF1FF));
    UIKit::Pin(bubble, 0, 1, 108, -44, bubble->Width(), bubble->Height());
    if (Mentions(m.Text)) MentionMark(bubble);
    row->SetHeight(std::max(bubble->Height() + 50, 100.f));
    return row;
}

// --- Bubbles, as large as their text needs

RectNode* ChatScreen::Bubble(RectNode* row, const Sprite& look, std::string_view text, const Color& color) {
    static constexpr float most = 720;
    auto* bubble = UIKit::Image(row, look, {}, false, "Bubble");
    auto* words = UIKit::Text(bubble, Emoji::Rich(OnlineText::Displayable(text)), 34, color, {Along::Left, Up::Top},
                              Tx::Plain, "Msg");
    UIKit::Stretch(words, 24, 14, 24, 16);
    // Measured first on one line. Up to 664 wide it stays so, and the bubble adds 56: the side
    // insets of 24 each and 8 to spare. Wider text is measured again at 672, the inside of a
    // bubble 720 wide. So 300 gives a bubble of 356, while 700 wraps within the limit of 720.
    Vec2 need = words->Preferred();
    words->wrap = need.x > most - 56;
    if (words->wrap) need = words->Preferred(most - 48);
    bubble->rect.SetSize({std::clamp(need.x + 56, 90.f, most), std::max(need.y + 32, 66.f)});
    return &bubble->rect;
}

void ChatScreen::MentionMark(RectNode* bubble) {
    const Sprite outline = ProcSprites::Rounded(22, {0, 0, 0, 0}, Color::Rgb(0xFFD447), 4);
    // Negative insets let the frame stand 4 outside the bubble on each side, and its clear fill
    // leaves the words visible.
    UIKit::Stretch(UIKit::Image(bubble, outline, {}, false, "Mention"), -4, -4, -4, -4);
    RectNode* sign = SocialKit::Pill(bubble, "@", Color::Rgb(0xB8860B), {}, 34, 24);
    UIKit::Pin(sign, 1, 1, 26, -4, sign->Width(), 34);
}

// --- Posts

Image* ChatScreen::PostCard(RectNode* row, std::string_view tint, const Sprite& plain, std::string_view title,
                            const Color& ink) {
    auto* card = UISkin::Tint(tint) ? UIKit::TintPanel(row, tint, "Post") : UIKit::Image(row, plain, {}, false, "Post");
    // The card reaches 46 + 214 = 260 down, inside the 268 that OtherRow gives a row with a post.
    // The two heights have to change together.
    UIKit::Pin(card, 0, 1, 108, -46, 740, 214);
    auto* label = SocialKit::Label(card, title, 22, ink, Along::Left, Tx::Outline, 0, 1, 26, -16, 560, 34, 0, 1);
    label->letterSpacing = 4;
    return card;
}

// x is where the words start, right of the caller's icon. wordsWidth limits the quoted text alone,
// which the caller narrows to make room for a button in the lower right corner.
void ChatScreen::PostWords(Image* card, float x, const std::string& name, const std::string& facts, const Color& ink,
                           const std::string& words, float wordsWidth) {
    SocialKit::Label(card, name, 33, {}, Along::Left, Tx::Thick, 0, 1, x, -42, 570, 46, 0, 1);
    SocialKit::Label(card, facts, 24, ink, Along::Left, Tx::Plain, 0, 1, x, -84, 560, 36, 0, 1)->least = 22;
    auto* text = SocialKit::Label(card, "“" + SocialKit::Safe(words) + "”", 23, Color::Rgb(0xE8ECFF),
                                  {Along::Left, Up::Top}, Tx::Plain, 0, 1, x, -124, wordsWidth, 70, 0, 1);
    text->wrap = true;
    text->least = 22;
    text->node.name = "Preview";
    UITextScale::NoFit(text);
}

void ChatScreen::MasterCard(RectNode* row, const MentorCard& c) {
    const Sprite plain = ProcSprites::Rounded(22, Color::Rgb(0x12302C), Theme::Jade, 3);
    auto* card = PostCard(row, "teal", plain, Loc::T("THU ĐỒ ĐỆ"), Color::Rgb(0x7CFF9B));
    UIKit::Pin(UIKit::Icon(card, Art::UIIcon("ic_sumon"), 110, "S", Theme::Jade), 0, 0, 22, 20, 110, 110);
    const auto& styles = SuDoRules::Styles();
    // The clamp turns an index out of range into the first or last style. It needs at least one
    // style to exist.
    const auto& style = styles[size_t(std::clamp(c.Style, 0, int(styles.size()) - 1))];
    const bool open = SocialKit::MayOfferTea(c.P->Id);
    // The count shown stops at 3, so 5 disciples read as 3/3. With a button, the motto gets 380
    // and ends at 150 + 380 = 530, short of the button's left edge at 740 - 18 - 180 = 542.
    PostWords(card, 150, SocialKit::Safe(c.P->Name) + "  " + SocialKit::RealmTag(c.P->RealmStep, 0.8f),
              Loc::F("{0} · {1} · đồ đệ {2}/3", style.Name, style.Desc, std::min(c.Disciples, 3)), Color::Rgb(0xCFF5E6),
              c.Motto, open ? 380 : 560);
    if (!open) return;
    // Id and name are copied, as the action outlives the card data passed in. The inner callback
    // opens the School tab of SuDoScreen.
    auto offer = [id = c.P->Id, name = c.P->Name] {
        SocialKit::OfferTea(id, name, [] { SuDoScreen::Open(SuDoScreen::School); });
    };
    UIKit::Pin(UIKit::Button(card, Loc::T("Bái Sư"), Btn::Gold, offer, 180, 80, 28), 1, 0, -18, 14, 180, 80);
}

void ChatScreen::RecruitCard(RectNode* row, const ClanInfo& c) {
    const Sprite plain = ProcSprites::Rounded(22, Color::Rgb(0x3A2A10), Theme::Gold, 3);
    auto* card = PostCard(row, "amber", plain, Loc::T("TUYỂN ĐỆ TỬ"), Color::Rgb(0xFFD447));
    const Sprite emblem = Art::Get("Icons/Clan/clan_emblem_" + std::to_string(c.Emblem));
    UIKit::Pin(UIKit::Icon(card, emblem, 116, "T", Theme::Purple), 0, 0, 22, 18, 116, 116);
    // A minimum below 1 means no demand on power, and the facts then end after the member count.
    const std::string need = c.MinPower < 1 ? "" : Loc::F("  ·  cần {0} lực chiến", Fmt::Num(double(c.MinPower)));
    // Only a player without a clan gets the join button. The notice then has 376, which from 154
    // again ends at 530, before the button at 542.
    const bool open = !G::S().clan;
    PostWords(card, 154, SocialKit::Safe(c.Name),
              Loc::F("{0}  ·  {1}/{2} đệ tử{3}", ClanRules::GradeName(c.Level), Fmt::Full(c.Members),
                     Fmt::Full(c.MaxMembers), need),
              Color::Rgb(0xFFE3B0), c.Notice, open ? 376 : 560);
    if (!open) return;
    // The action holds its own copy of the whole ClanInfo, because the tap comes after this call
    // has ended.
    auto* join = UIKit::Button(
        card, Loc::T("Gia Nhập"), Btn::Green, [c] { Join(c); }, 180, 80, 28);
    UIKit::Pin(join, 1, 0, -18, 14, 180, 80);
}

void ChatScreen::Join(const ClanInfo& c) {
    // The unlock check comes before the request, so nothing is sent while the feature is locked.
    if (!G::Progress->CheckUnlocked(Feature::Clan)) return;
    // The name is copied for the toast, since c is a reference and the reply may come later. A
    // refused reply ends without a toast, sound or change of screen here.
    Backend::Send("clan_join", TxArgs::A("id", c.Id), [name = c.Name](const TxReply& reply) {
        if (!reply.Ok) return;
        Events::ShowToast(Loc::F("Đã gia nhập {0}!", SocialKit::Safe(name)));
        if (G::Audio) G::Audio->Sfx("sfx_gong");
        Places::Sect();
    });
}

}  // namespace Veltrane::UI
