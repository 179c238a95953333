#include "online/Stickers.h"

#include <algorithm>

#include "core/Front.h"
#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "online/ChatPosts.h"
#include "save/PlayerSave.h"

namespace Veltrane::Online::Stickers {

const std::vector<Sticker>& All() {
    static const std::vector<Sticker> all{
        {"hello", Loc::T("Chào")},
        {"thanks", Loc::T("Đa tạ")},
        {"cheer", Loc::T("Cố lên")},
        {"laugh", Loc::T("Ha ha")},
        {"cry", Loc::T("Hu hu")},
        {"angry", Loc::T("Tức quá")},
        {"respect", Loc::T("Bái phục")},
        {"sleep", Loc::T("Buồn ngủ")},
        {"m_dinhchop", Loc::T("Đỉnh của chóp")},
        {"m_getgo", Loc::T("Gét gô!")},
        {"m_alo", Loc::T("Ủa alo?")},
        {"m_hong", Loc::T("Hóng")},
        {"m_cang", Loc::T("Căng đét")},
        {"m_toang", Loc::T("Toang rồi")},
        {"m_hetcuu", Loc::T("Hết cứu")},
        {"m_xinvia", Loc::T("Xin vía")},
        {"m_badao", Loc::T("Bá đạo")},
        {"m_ga", Loc::T("Gà quá")},
        {"m_binhtinh", Loc::T("Bình tĩnh")},
        {"m_congchuyen", Loc::T("Tới công chuyện")},
        {"m_chamhoi", "???"},
        {"m_leuleu", Loc::T("Lêu lêu")},
        {"m_khocthet", Loc::T("Khóc thét")},
        {"m_doi", Loc::T("Đói quá")},
        {"m_ngu", Loc::T("Ngủ đây")},
        {"m_ngau", Loc::T("Hơi bị ngầu")},
        {"m_so", Loc::T("Sợ quá")},
        {"m_xauho", Loc::T("Xấu hổ")},
        {"m_chucmung", Loc::T("Chúc mừng")},
        {"m_tambiet", Loc::T("Tạm biệt")},
        {"m_ok", Loc::T("OK luôn")},
        {"m_yeu", Loc::T("Thương nè")},
        {"m_hoada", Loc::T("Hóa đá")},
        {"m_chay", Loc::T("Chạy ngay")},
        {"m_nokhi", Loc::T("Nộ khí xung thiên")},
        {"m_thuctinh", Loc::T("Thức tỉnh")},
        {"m_anmung", Loc::T("Ăn mừng")},
        {"m_canloi", Loc::T("Cạn lời")},
        {"bq_cuoi", Loc::T("Cười bựa")},
        {"bq_nghi", Loc::T("Nghi ngờ")},
        {"bq_phe", Loc::T("Phê")},
        {"bq_khocthem", Loc::T("Khóc thầm")},
        {"bq_andua", Loc::T("Ăn gì đây?")},
        {"bq_ok", "OK"},
        {"bq_hoicham", Loc::T("Hỏi chấm")},
        {"bq_sung", Loc::T("Đe dọa")},
        {"bq_thitham", Loc::T("Thì thầm")},
        {"bq_bacham", "..."},
        {"bq_quat", Loc::T("Hừm hừm")},
        {"bq_uong", Loc::T("Uống cho quên")},
        {"bq_tat", Loc::T("Tát")},
        {"bq_hoa", Loc::T("Tán tỉnh")},
    };
    return all;
}

static const Sticker* Find(std::string_view id) {
    auto found = std::ranges::find(All(), id, &Sticker::Id);
    return found == All().end() ? nullptr : &*found;
}

bool IsMeme(std::string_view id) {
    return id.starts_with("m_");
}
bool OwnArt(std::string_view id) {
    return IsMeme(id) || id.starts_with("bq_");
}

std::vector<std::string>& Recent() {
    auto& recent = G::S().recentStickers;
    std::erase_if(recent, [](const std::string& id) { return !Find(id); });
    return recent;
}

void Use(std::string id) {
    auto& recent = Recent();
    std::erase(recent, id);
    recent.insert(recent.begin(), std::move(id));
    if (recent.size() > 16) recent.resize(16);
}

std::string ArtPath(std::string_view id) {
    return (OwnArt(id) ? "Stickers/" : "Stickers/st_") + std::string(id);
}

std::string ArtFor(std::string_view id, bool female) {
    std::string path = ArtPath(id), own = "Stickers/f_" + path.substr(9);
    return female && Front::PictureExists(own) ? own : path;
}

std::string Encode(std::string_view id) {
    return "[st:" + std::string(id) + "]";
}

std::string Parse(std::string_view text) {
    std::string id = TagBody(text, "[st:");
    return Find(id) ? id : std::string();
}

std::string NameOf(std::string_view id) {
    const Sticker* sticker = Find(id);
    return sticker ? sticker->Name : std::string(id);
}

std::string Preview(std::string_view text) {
    if (std::string id = Parse(text); !id.empty()) return Loc::F("gửi biểu cảm “{0}”", NameOf(id));
    if (auto clan = ClanPost::Find(text)) return Loc::F("đăng tin tuyển đệ tử cho {0}", clan->Name);
    if (auto card = MasterPost::Find(text); card && card->P) return Loc::T("đăng tin thu nhận đồ đệ");
    return std::string(text);
}

std::string Answer(std::string_view id, float u) {
    int count = int(All().size());
    if (u < 0.25f) return All()[std::min(count - 1, ToInt(u * 4 * float(count)))].Id;
    if (id == "thanks" || id == "cry") return "cheer";
    if (id == "angry") return "laugh";
    if (id == "respect") return "thanks";
    return std::string(id);
}

}  // namespace Veltrane::Online::Stickers
