#pragma once

#include <string_view>

// What the people of the world say unasked. The lines are translated when they are picked.
namespace Veltrane::Online {

inline constexpr std::string_view TeenWorld[]{
    "có ai đi Bí Cảnh ko ae",
    "t vừa quay đc món S nè =))",
    "hôm nay Luận Kiếm toàn gặp quái vật, ảo thật đấy",
    "ai cho xin bí kíp qua màn {s} vs",
    "cày mãi ko lên nổi {r} T_T",
    "ae ơi Tháp tầng {t} có mẹo j ko",
    "mới vô game, xin các đh chỉ giáo",
    "server này đông vui ghê",
    "Đan Phòng hôm nay ra lò toàn hoàn mỹ, nhân phẩm lên hương :v",
    "ai bán Phá Cảnh Đan ko, t mua giá cao",
    "Vạn Bảo Lâu phiên này có j ngon ko ae",
    "khuya r ae còn cày à, ngủ đi mai tu tiếp =))",
    "vừa bị cướp Linh Mạch, cay thật sự =.=",
    "3h sáng vẫn onl, đúng là tu tiên chân chính",
    "{c} tuyển người nè, vô chơi cho vui",
    "hóng Đại Hội Đấu Giá 20h",
    "ai rảnh luận bàn ko, t đang buồn tay",
    "tay đen quá, quay 10 phát ra toàn Phàm phẩm T_T",
    "idol {n} mạnh ghê, xin vía",
    "t chỉ là phàm nhân thích ngủ thui mà =))",
    "gét gô, lên đồ đi đánh boss thôi ae",
    "flex tí: vừa lên {r} =))",
    "ai chung Tông Môn điểm danh chưa kìa",
    "Thu Mua bán đồ thừa đc giá phết ae",
    "hôm qua ký gửi món Tiên phẩm lên Vạn Bảo Lâu, bán đc gấp đôi =))",
    "đang cày {s}, ai qua r chỉ t vs",
    "chơi {set} vui ghê ae",
    "ko ai chơi Luận Kiếm với t à T_T",
    "nay nhân phẩm tốt, Xung Quan Hoàn Mỹ 3 lần liền",
    "ai có sư phụ tốt giới thiệu t vs",
    "sáng ra điểm danh nhận quà nha ae",
    "{n} ơi trả t Linh Thạch hôm qua =.=",
};

inline constexpr std::string_view ExtraWorld[]{
    "Có ai đi Bí Cảnh cùng không?",
    "Mới đổi được Mảnh Thần Binh ở Bảo Khố, vui ghê",
    "Tháp tầng {t} khó quá mọi người ơi",
    "Luận Kiếm Đài hôm nay toàn gặp cao thủ",
    "Ai biết Pháp Bảo nào hợp bộ Băng Phách không?",
    "Vừa lên {r}, lực chiến tăng vọt luôn",
    "{c} còn chỗ không, cho ta xin vào với",
    "Luyện Đan hoàn mỹ ra Phá Cảnh Đan rồi!",
    "Hôm nay các đạo hữu điểm danh chưa?",
    "Màn {s} boss đánh đau thật sự",
    "Chúc {n} Luận Kiếm toàn thắng nhé!",
    "Bộ Huyết Hải hút máu trâu bò quá",
    "Tìm đạo hữu cùng cày Trấn Yêu Tháp",
    "Thanh Liên + Lôi Đình dọn quái cực nhanh",
};

inline constexpr std::string_view DpWorldLines[]{
    "Vừa bị Thu Bảo mất nửa kho Linh Châu, đau quá :sob:", "Quay 5 lần ra 3 Phi Kiếm, phá sạch Đan Lô người ta :joy:",
    "Có ai Hộ Trận full chưa, ta bị phá hoài :sweat:",     "Mạch Chủ hôm nay giàu thật, thu được cả đống :gem:",
    "Phúc Địa 3 xây mãi chưa xong, Linh Châu đâu hết rồi", "Ai vừa phá Kiếm Trì của ta? Ra đây Phục Thù! :angry:",
};

inline constexpr std::string_view SystemLines[]{
    "Chúc mừng {n} đột phá thành công cảnh giới {r}!",   "{n} vừa mở Rương Tiên nhận được trang bị cấp S!",
    "{n} đã chinh phục tầng {t} Trấn Yêu Tháp!",         "{n} vừa leo lên hạng {k} Luận Kiếm Đài!",
    "Tông môn {c} đã hợp lực đánh bại Hộ Sơn Thần Thú!", "Luận Kiếm Đài mùa {season} sẽ kết thúc sau {time}.",
    "{n} vượt qua màn {s} với 3 sao hoàn mỹ!",
};

inline constexpr std::string_view CongratsLines[]{
    "Chúc mừng đạo hữu {me}!",
    "Bái phục, bái phục! {me} đúng là thiên tài.",
    "Thiên địa chấn động, chúc mừng {me}!",
    "Đỉnh quá {me} ơi, dẫn ta theo với!",
    "Chúc mừng! Sớm ngày phi thăng nhé {me}.",
    "Oa, {me} đột phá nhanh thật!",
};

inline constexpr std::string_view DpFriendLines[]{
    "Đạo hữu phá {b} của ta à? Được lắm, nhớ mặt nhé :angry:",
    "Ê ê, {b} ta mới xây xong mà :sob:",
    "Hừ, để ta quay được Phi Kiếm xem! :fire:",
    "Bạn bè mà nỡ ra tay vậy sao :cry:",
};

inline constexpr std::string_view DpStrangerLines[]{
    "Ngươi dám phá {b} của ta? Chờ đó! :angry:",
    "Động Phủ ta đâu phải chỗ muốn phá là phá :sweat:",
    "Được, ta sẽ Phục Thù! :fist:",
};

inline constexpr std::string_view PmHelloLines[]{
    "Rất vui được kết giao với đạo hữu!",
    "Đa tạ đã kết bạn, sau này cùng nhau tu luyện nhé!",
    "Từ nay là đạo hữu rồi, nhớ tặng quà mỗi ngày nha :D",
};

inline constexpr std::string_view ClanLines[]{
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
};

inline constexpr std::string_view TeenClan[]{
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
};

// Short scenes between two or three of them: who speaks, then what.
inline constexpr std::string_view Threads[][5]{
    {"A|quay 10 phát Rương Tiên ra toàn đồ Phàm T_T", "B|tay đen thì chịu thôi {A} ơi =))",
     "A|nói như đúng r, hôm qua ai quay 50 phát ko ra món S nào??", "B|…t đi ngủ đây", "C|2 ông này tấu hài ghê =)))"},
    {"A|vừa bị {B} đấm sấp mặt ở Luận Kiếm Đài =.=", "B|gà thì luyện thêm đi bro :v", "A|mai t báo thù, đợi đó",
     "B|đợi mòn mỏi luôn =))"},
    {"A|lên {r} r nha ae, ai chưa lên thì cố lên =))", "B|gáy sớm v, t lên từ tuần trước r", "A|ơ… cạn lời",
     "C|thôi 2 đại ca đừng flex nữa, t mới Luyện Khí nè T_T"},
    {"A|{set} mới là chân ái nha ae", "B|chân ái j, đánh boss như gãi ngứa =))", "A|gãi ngứa mà top Luận Kiếm đó bạn",
     "B|top từ dưới lên hả =)))", "A|hừ, ra Luận Kiếm Đài nói chuyện"},
    {"A|ai vừa phá Động Phủ t v, trả Linh Thạch đây =.=", "B|hehe lỡ tay, trận pháp yếu quá mà :v",
     "A|{B} nhớ mặt đó nha", "B|nhớ r, mai ghé tiếp =))"},
    {"A|{me} mới vào mà leo nhanh ghê", "B|chắc nạp VIP r =))", "A|hay là cày đêm ko ngủ",
     "C|đừng trêu người mới, lỡ người ta bỏ game =))"},
    {"A|Tông {clan} tuyển người nè, ai vô ko", "B|tông đó toàn người ngủ, vô làm j =))", "A|ngủ mà vẫn top 3 đó bạn ơi",
     "B|top 3 từ dưới lên hả", "A|ơ cái ông này"},
    {"A|Yêu Vương màn {s} khó quá ae ơi", "B|khó j, t đấm 1 phát xong", "C|nổ vừa thôi {B} =))",
     "B|ko tin thì thôi :v"},
    {"A|3h sáng r ae còn cày à", "B|ngủ làm j, dậy tu tiên", "A|tu kiểu này đắc đạo sớm =))",
     "B|đắc đạo hay đắc bệnh =))"},
    {"A|phiên đấu giá vừa r ai hốt đc Phá Cảnh Đan ko", "B|t nè, trả hơi đau ví T_T",
     "A|đại gia có khác, bao ae trà sữa đi", "B|hết tiền r còn đâu mà bao =.="},
    {"A|luyện đan 5 lò nổ 4 lò, ai cứu t vs", "B|tay đen có tiếng r {A} ơi =))", "A|t tay đỏ lắm, tại lò lỗi thôi",
     "C|lò nào cũng lỗi hết hả =)))"},
    {"A|ai nhận đồ đệ ko, t chăm lắm nè", "B|chăm cày hay chăm ngủ =))", "A|chăm cả 2 :v",
     "C|nhận t làm sư phụ đi, bao dạy"},
    {"A|Linh Mạch Thiên Phẩm bị tông {clan} chiếm r kìa", "B|để tối nay t dẫn ae đi đòi lại",
     "A|nói thì hay lắm, tuần trước cũng nói v", "B|tuần trước bận… ngủ =))"},
    {"A|server hôm nay đông ghê ae", "B|đông mà toàn cao thủ, t bị đấm tơi tả T_T", "A|đấm riết r cũng quen thôi =))"},
    {"A|@st", "B|@re", "A|=)))"},
    {"A|Tháp tầng {t} ai qua chưa", "B|qua r, dễ ợt", "A|thật ko hay lại gáy",
     "B|chụp màn hình cho coi nè… à mà thôi =))", "C|biết ngay mà =)))"},
    {"A|{B} ơi luận bàn 1 trận ko", "B|sợ j, ra đây", "A|thua thì bao trà sữa nha", "B|chốt, chuẩn bị ví đi =))"},
    {"A|Đại Hội Đấu Giá 20h nay có đồ S đó ae", "B|để dành Tiên Ngọc cả tuần chờ nè",
     "C|có tiền cũng ko tranh lại mấy ông Nhã gian đâu T_T", "B|cứ giơ bảng, biết đâu may =))"},
};

}  // namespace Veltrane::Online
