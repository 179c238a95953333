// What the members of a sect say among themselves.
#include <algorithm>
#include <cmath>
#include <unordered_set>

#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "online/ClanRules.h"
#include "online/Lines.h"
#include "online/LocalOnlineService.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

static const Lines& ClanLines() {
    static const Lines lines = Translated({
        "Mọi người nhớ điểm danh tông môn nhé!",
        "Thần Thú còn {hp}% sinh lực, anh em cố lên!",
        "Ta vừa cống hiến xong, sắp lên cấp tông môn rồi",
        "Chưởng môn ơi, khi nào nâng Tâm Pháp tiếp?",
        "Ai cần giúp qua màn {s} không, ta chỉ cho",
        "Tối nay tụ họp đánh Thần Thú lúc 20h nha",
        "Bảo Khố có Mảnh Thần Binh kìa, đổi lẹ",
        "Hôm nay ta đánh Thần Thú được {dmg} sát thương",
        "Tông môn mình ngày càng mạnh, vui quá!",
        "{me} ơi, đạo hữu đang tu bộ kiếm quyết nào vậy?",
        "Cống hiến đủ 3 lượt mỗi ngày để lên cấp nhanh nhé",
        "Ai có kinh nghiệm Độ Kiếp chia sẻ với",
        "Ai rảnh vào Bí Cảnh cùng không?",
        "Ta vừa Độ Kiếp thành công, đa tạ các sư huynh chỉ điểm!",
        "Bảo Khố hôm nay có Phá Cảnh Đan đó mọi người",
        "Linh Mạch phía đông bị tông khác chiếm rồi, ai đi đoạt lại không?",
        "Luận Kiếm Đài mùa này tông mình có người vào top 50 rồi!",
        "Đan Phòng vừa ra lò Tu Vi Đan hoàn mỹ, sướng ghê",
        "Sáng mai ai lên sớm nhớ điểm danh tông môn nha",
        "Tâm Pháp lên cấp rồi, cả tông ai cũng mạnh thêm",
        "Nhớ bái Tổ Sư trước khi đi đánh màn, Phù Hộ cộng Công đó",
        "Ai thiếu Linh Tuyền không, ta tưới giúp ruộng cho",
        "Ruộng Huyết Sâm của ta chín rồi, vui ghê",
        "Tuần này Tỷ Võ ta quyết giành Khôi Thủ!",
        "Tranh Bá tuần này tông mình đang dẫn đầu, giữ vững nhé!",
        "Ai rảnh thì đánh Tranh Bá giúp tông với, còn 3 lượt mỗi ngày",
        "Tàng Kinh Các lên cấp rồi, mở tầng mới kìa",
        "Chưởng Môn vừa cho nâng Linh Điền, ô ruộng mới đó",
        "Nhiệm Vụ Đường hôm nay có phiếu Thiên phẩm, may quá",
        "Tông Khố sắp đủ nâng Tụ Linh Đại Trận rồi, dâng hương đi anh em",
        "Ta vừa lên Chân Truyền Đệ Tử, đa tạ các vị đồng môn!",
        "{me} ơi Hộ Trận hôm nay chưa?",
    });
    return lines;
}

static const Lines& TeenClan() {
    static const Lines lines = Translated({
        "ae điểm danh chưa",
        "Thần Thú còn {hp}% nè, lên lẹ ae",
        "ai chưa cống hiến thì cống đi nha =))",
        "tối nay 8h đánh boss tông nha ae",
        "Chưởng môn đâu r, lên Tâm Pháp đi",
        "tông mình dạo này mạnh ghê =))",
        "ai rảnh đi Bí Cảnh ko, t dẫn",
        "Bảo Khố có Mảnh Thần Binh kìa, đổi lẹ",
        "{me} ơi hôm nay đánh boss chưa",
        "t vừa đấm Thần Thú {dmg} sát thương, ai hơn ko =))",
        "ngủ dậy là đi đánh boss tông, chuẩn bài",
        "bái Tổ chưa ae, có buff đó",
        "ruộng t chín r, ai tưới giúp t cảm ơn nha =))",
        "Tỷ Võ tuần này t top 1 nha, ai lên đây =))",
        "Tranh Bá cố lên ae, tông mình sắp top 1 r",
        "nhiệm vụ đường có phiếu Thiên kìa ae",
        "t lên Nội Môn r nè =))",
    });
    return lines;
}

static bool Has(const std::string& line, std::string_view mark) {
    return line.find(mark) != std::string::npos;
}

static void Swap(std::string& line, std::string_view mark, const std::string& by) {
    if (size_t at = line.find(mark); at != std::string::npos) line.replace(at, mark.size(), by);
}

// In a history nobody speaks to the player, who was not there yet.
std::string LocalOnlineService::ClanLine(const BotPtr& b, bool history) {
    bool young = Teen(*b) && _rng.Chance(0.5f);
    const Lines& pool = young ? TeenClan() : ClanLines();
    std::string line = Pick(pool);
    while (history && Has(line, "{me}")) line = Pick(pool);
    if (Has(line, "{hp}")) {
        double hp = ClanBossHp();
        int percent = ToInt(std::ceil(float(hp * 100 / std::max(1.0, ClanBossMaxHp()))));
        if (hp > 0)
            Swap(line, "{hp}", std::to_string(percent));
        else
            line = Loc::T("Thần Thú hôm nay hạ rồi, mai tiếp tục nhé anh em!");
    }
    Swap(line, "{dmg}", Fmt::Num(double(std::max<int64_t>(1000, Snap(b)->Power * 18))));
    return WithEmoji(Teenify(Fill(line, b), *b));
}

void LocalOnlineService::SeedClanHistory() {
    auto bots = MyClanBots();
    if (bots.empty()) return;
    int64_t now = WorldTime::Now(), t = now - _rng.Range(45, 95) * 60;
    const auto& donations = ClanRules::Def().donate;
    std::unordered_set<std::string> heads;
    auto known = [&heads](const std::string& text) { return heads.contains(Utf::Cut(text, 18)); };
    BotPtr last;
    for (int i = std::min(8, int(bots.size()) / 3 + 3); i > 0; i--) {
        BotPtr bot = _rng.Pick(bots);
        for (int tries = 0; tries < 4 && bot == last && bots.size() > 1; tries++) bot = _rng.Pick(bots);
        last = bot;
        float luck = _rng.Value();
        ChatMessage m;
        if (luck < 0.28f) {
            m = SysMsg("clan", Loc::F("{0} đã điểm danh tông môn.", bot->Name));
        } else if (luck < 0.42f && !donations.empty()) {
            const ClanDonateDef& d = _rng.Pick(donations);
            m = SysMsg("clan", Loc::F("{0} cống hiến {1} {2}.", bot->Name, Fmt::Num(double(d.cost)),
                                      G::Data->CurrencyName(d.currency)));
        } else {
            std::string line = ClanLine(bot, true);
            for (int tries = 0; tries < 6 && known(line); tries++) line = ClanLine(bot, true);
            m = BotMsg(bot, "clan", line);
        }
        bool fresh = heads.insert(Utf::Cut(m.Text, 18)).second;
        if (!fresh && m.FromId != bot->Id) {  // the same deed twice
            t += 60;
            continue;
        }
        m.Time = t;
        Append(m, false, false);
        t = std::min(now - 60, t + _rng.Range(3, 14) * 60);
    }
}

}  // namespace Veltrane::Online
