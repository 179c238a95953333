// What the people of the world are called. The order of the draws fixes every name, so nothing may draw in between.
#include <array>

#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Text.h"
#include "meta/Outfits.h"
#include "online/Lines.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"

namespace Veltrane::Online {

using Texts = Lines;

// The game's data goes first and the built-in list serves only when that is empty, so later draws
// always have something to choose from.
static Texts Pool(const std::vector<DisplayText>& data, const Texts& fallback) {
    return data.empty() ? fallback : Texts(data.begin(), data.end());
}

// The fallback is translated at the first call and then kept, so a later change of language does
// not reach it.
static Texts Surnames() {
    static const Texts fallback = Translated({"Lý", "Trần", "Lâm", "Tiêu", "Diệp", "Hàn", "Bạch", "Vân", "Tô", "Mạc"});
    return Pool(G::Data->Online.surnames, fallback);
}

static Texts GivenNames() {
    static const Texts fallback = Translated(
        {"Vô Trần", "Thanh Phong", "Mặc Bạch", "Thiên Hành", "Hạo Thiên", "Kiếm Tâm", "Minh Viễn", "Phi Vân"});
    return Pool(G::Data->Online.given, fallback);
}

static Texts FemaleGivenNames() {
    static const Texts fallback =
        Translated({"Nhược Tuyết", "Tử Yên",   "Minh Nguyệt", "Tịch Dao",  "Vân Khê",  "Mộng Ly",   "Linh Lung",
                    "Thanh Nhã",   "Uyển Nhi", "Tuyết Kỳ",    "Bích Dao",  "Thiên Âm", "Lạc Anh",   "Hàn Sương",
                    "Ngọc Lan",    "Hạ Vũ",    "Diệp Thu",    "Thủy Tiên", "Vân Tịch", "Nguyệt Hoa"});
    return Pool(G::Data->Online.givenF, fallback);
}

// What players call themselves.
struct HandleWords {
    // A head is followed by a body and perhaps a tail, a latin word by one of LatinTails, and a
    // parody stands alone.
    Texts head, latin, parody;
};
static const HandleWords& WordsOf(bool female) {
    static const HandleWords men{
        Translated({"Đại Ca", "Lão Tổ", "Bố Đời", "Ông Trùm", "Chiến Thần", "Vua", "Thánh", "Anh Ba", "Sư Huynh",
                    "Đệ Nhất", "Cậu Út", "Trùm", "Tiểu Tử", "Kẻ", "Thánh Nhọ", "Thần Đồng"}),
        {"vuakiem", "kiemsi", "tieungao", "longvuong", "hacbach", "thanhphong", "daica", "tutien", "kiemthan",
         "bachlong", "vothuong", "phongvan", "loiminh", "kiemkhach", "tieuquy", "handoc", "botudo", "meokiem"},
        Translated({"Hàn Lập Fake", "Tiêu Viêm Đi Lạc", "Đường Tam Bản Lỗi", "Ngộ Không Tập Sự", "Lâm Động Không Nạp",
                    "Kiếm Thánh Cùi Bắp", "Lệnh Hồ Xung Phong", "Kiếm Tiên Ngủ Gật", "Phàm Nhân Thích Ngủ",
                    "Tu Tiên Bằng Niềm Tin", "Mèo Mập Tu Tiên", "Gà Mờ Vô Địch", "Chưa Nạp Lần Nào", "Top 1 Ngủ Nướng",
                    "Độc Cô Cầu Bại Lỗi", "Tiên Nhân Đi Lạc"})};
    static const HandleWords women{
        Translated(
            {"Tiểu Thư", "Nữ Hiệp", "Tiên Nữ", "Cô Nương", "Tỷ Tỷ", "Công Chúa", "Thánh Nữ", "Nữ Vương", "Bé", "Nàng"}),
        {"tieumeo", "banhbao", "hoaanh", "linhlinh", "tuyetnhi", "thohong", "anhdao", "meomeo", "ngocnhi", "vananh",
         "tieuthu", "bupbe"},
        Translated({"Tiểu Long Nữ Fake", "Hoàng Dung Đi Lạc", "Chu Chỉ Nhược Lỗi", "Tiểu Chiêu Tập Sự",
                    "Nữ Hiệp Ngủ Nướng", "Tiên Nữ Không Nạp", "Công Chúa Cày Thuê", "Bé Tu Tiên", "Mèo Con Luyện Kiếm",
                    "Tiên Nữ Tay Đen"})};
    return female ? women : men;
}

static const Texts& HandleBodies() {
    static const Texts bodies =
        Translated({"Cày Thuê", "Ngáo Ngơ",   "Gánh Team", "Không Nạp", "Tu Tiên", "Ngủ Gật",  "Mê Kiếm",  "Farm Đêm",
                    "Cà Khịa",  "Hệ Nhây",    "Ăn Hành",   "Đi Lạc",    "Bá Đạo",  "Say Rượu", "Mì Tôm",   "Trà Sữa",
                    "Tay Đen",  "Lười Biếng", "Hóng Hớt",  "Gáy Sớm",   "Né Boss", "Đội Sổ",   "Xu Cà Na", "Hết Mana"});
    return bodies;
}

static const Texts& HandleTails() {
    // The empty text fills 4 of 14 places, so about 29% of the draws give no tail.
    static const Texts tails{"", "", "", "", "99", "2k7", "2k8", "VN", "Pro", Loc::T("Nè"), "HN", "SG", "123", "TV"};
    return tails;
}

// Contains nothing to translate, so it can be built at program start, unlike the lists above,
// which wait for their first use.
static const Texts LatinTails{"2008", "2k7", "99",   "_vn",  "123",  "_hn", "_sg",
                              "vip",  "88",  "7749", "3000", "_pro", "x"};

// Spends exactly one draw. The list must not be empty and has to outlive the returned reference.
static const std::string& Any(const Texts& texts, SubtractiveRng& rng) {
    return texts[rng.Next(int(texts.size()))];
}

static SubtractiveRng NameRng(uint32_t hash) {
    // Clears the top bit, so the seed is never negative.
    return SubtractiveRng(int(hash & 0x7FFFFFFF));
}

// Counted in characters, not bytes, as accented letters take several bytes. MakeName does not
// apply it.
constexpr int LongestName = 18;

bool LocalOnlineService::TakenTexts::Take(std::string_view text) {
    return _texts.insert(Utf::Lower(text)).second;
}
void LocalOnlineService::TakenTexts::Release(std::string_view text) {
    _texts.erase(Utf::Lower(text));
}

// Surname, given name and kind are drawn on every try, even where the kind leaves the surname out.
// Skipping an unused draw would change the names that follow.
std::string LocalOnlineService::MakeName(Rng& rng) {
    const Texts surnames = Surnames(), givenNames = GivenNames();
    // The limit guarantees an end when the lists are small and most combinations are taken.
    for (int i = 0; i < 60; i++) {
        const std::string& surname = rng.Pick(surnames);
        const std::string& given = rng.Pick(givenNames);
        float kind = rng.Value();
        std::string name;
        // Of the names, 76% are surname and given name, 10% begin with "Tiểu", 8% end in a number
        // and 6% use just the first word of the given name, such as "Vô" from "Vô Trần".
        if (kind < 0.76f)
            name = Loc::Join(surname, given);
        else if (kind < 0.86f)
            name = Loc::F("Tiểu {0}", given);
        else if (kind < 0.94f)
            name = given + " " + std::to_string(rng.Range(1, 100));
        else
            name = Loc::Join(surname, given.substr(0, given.find(' ')));
        if (_names.Take(name)) return name;
    }
    std::string name = Loc::F("Kiếm Khách {0}", rng.Range(100, 1000));
    _names.Take(name);
    return name;
}

static std::string Hex(uint32_t value, int digits) {
    std::string text;
    // Takes the highest of the wanted digits first and keeps leading zeros: 0x1F with two digits
    // gives "1F", and with three "01F".
    for (int i = digits - 1; i >= 0; i--) text += "0123456789ABCDEF"[value >> (4 * i) & 15];
    return text;
}

std::string LocalOnlineService::MakeId(int i) {
    // Each try changes the salt of both hashes. The head uses 101 to 164 and the tail 977 to 1040,
    // so the two never share one.
    for (uint32_t j = 977; j <= 1040; j++) {
        uint32_t head = OnlineHash::Hash(_seed, uint32_t(i), j - 876), tail = OnlineHash::Hash(_seed, uint32_t(i), j);
        std::string id = "P" + Hex(head, 8) + Hex(tail, 2);
        if (_ids.Take(id)) return id;
    }
    std::string digits = std::to_string(i);
    // Padded to the same eleven characters as the usual ids: 1003 becomes "P0000001003".
    return "P" + std::string(10 - digits.size(), '0') + digits;
}

bool LocalOnlineService::FemaleBot(int index) const {
    // About 42% are women, and none where the art for them is missing. No generator is used, so
    // the answer is the same whenever it is asked.
    return Outfits::FemaleArt() && OnlineHash::U01(OnlineHash::Hash(_seed ^ 0xF3A1, uint32_t(index), 11)) < 0.42f;
}

std::string LocalOnlineService::FemaleClassic(const Bot& b) {
    const Texts surnames = Surnames(), givenNames = FemaleGivenNames();
    // A generator of its own, so the number of tries here does not shift anybody else's draws.
    SubtractiveRng rng = NameRng(OnlineHash::Hash(_seed ^ 0x6B1D, uint32_t(b.Index), 3));
    for (int i = 0; i < 40; i++) {
        std::string name;
        if (rng.NextDouble() < 0.82) {
            // Drawn in a statement of its own, because C++ does not fix the order in which
            // arguments are evaluated. Two draws in one call could swap places between compilers.
            const std::string& surname = Any(surnames, rng);
            name = Loc::Join(surname, Any(givenNames, rng));
        } else {
            name = Loc::F("Tiểu {0}", Any(givenNames, rng));
        }
        // The length comes first, so a name that is too long is not claimed for nothing.
        if (Utf::Length(name) <= LongestName && _names.Take(name)) return name;
    }
    return b.Name;
}

static std::string WithoutSpaces(std::string text) {
    std::erase(text, ' ');
    return text;
}

// Half of the handles are head and body, 28% latin, 12% parody, and the rest "Tiểu" with a body.
// It claims nothing; length and uniqueness are for Handle to check.
static std::string MakeHandle(const HandleWords& words, SubtractiveRng& rng) {
    double kind = rng.NextDouble();
    if (kind < 0.5) {
        std::string name = Any(words.head, rng);
        name += " " + Any(HandleBodies(), rng);
        const std::string& tail = Any(HandleTails(), rng);
        // Joins head and body before the tail is added, so the tail can still stand apart:
        // "ĐạiCaMêKiếm 99".
        if (rng.NextDouble() < 0.3) name = WithoutSpaces(name);
        if (tail.empty()) return name;
        return name + (rng.NextDouble() < 0.5 ? " " : "") + tail;
    }
    if (kind < 0.78) {
        std::string name = Any(words.latin, rng);
        name += Any(LatinTails, rng);
        // "vuakiem" and "99" give "vuakiem99", and in 8% of cases "xXvuakiem99Xx".
        return rng.NextDouble() < 0.08 ? "xX" + name + "Xx" : name;
    }
    if (kind < 0.9) return Any(words.parody, rng);
    return Loc::F("Tiểu {0}", Any(HandleBodies(), rng));
}

// Decides between the classic name and a modern handle. The bot's Index, Id and Female must be set
// by now, and the classic name must be claimed already, since it is released here when another
// replaces it.
std::string LocalOnlineService::Handle(const Bot& b, std::string classic) {
    uint32_t h = OnlineHash::Hash(_seed ^ 0x4A4E, uint32_t(b.Index), 7);
    float modern = OnlineHash::U01(h), young = OnlineHash::U01(OnlineHash::Hash(h, 1, 3));
    if (b.Female) {
        // The first classic name is given up, so that somebody else can have it, before one from
        // the women's list is claimed.
        _names.Release(classic);
        classic = FemaleClassic(b);
    }
    // 45% keep a classic name, and 22% of those, about one in ten of all, still write youth slang.
    // Everybody who gets a handle below does.
    if (modern < 0.45f) {
        if (young < 0.22f) _teen.insert(b.Id);
        return classic;
    }
    SubtractiveRng rng = NameRng(OnlineHash::Hash(h, 2, 5));
    for (int i = 0; i < 30; i++) {
        std::string name = MakeHandle(WordsOf(b.Female), rng);
        if (Utf::Length(name) > LongestName || !_names.Take(name)) continue;
        // The old name is freed only after the new one is claimed. If all 30 tries fail, the
        // classic name is therefore still reserved for this person.
        _names.Release(classic);
        _teen.insert(b.Id);
        return name;
    }
    return classic;
}

}  // namespace Veltrane::Online
