#pragma once

#include <string_view>

// What the people of the world answer. The lines are translated when they are picked.
namespace Veltrane::Online {

inline constexpr std::string_view ReGreet[]{
    "chào {me} =))",
    "hello {me}, mới onl à",
    "alo alo, chào đạo hữu",
    "chào bạn nha, cày vui vẻ",
    "Chào {me}, hôm nay tu luyện thuận lợi chứ?",
};

inline constexpr std::string_view ReBrag[]{
    "gáy nhẹ thôi {me} =))", "flex vừa thôi đạo hữu ơi :v",      "ghê vậy, chỉ ta với",
    "ừ ừ giỏi rồi =))",      "ta không tin, show lực chiến coi", "Bái phục, bái phục!",
};

inline constexpr std::string_view ReSad[]{
    "đen thôi đỏ quên đi {me} =))",    "tay đen thì chịu thôi",
    "cố lên, ta cũng từng vậy mà",     "nghỉ tí rồi cày tiếp nha",
    "thua keo này ta bày keo khác :v", "Đạo hữu chớ nản, tu tiên vốn là nghịch thiên mà.",
};

inline constexpr std::string_view ReLaugh[]{
    "=)))", "cười gì đó {me} =))", "hài ghê", "kkk", ":v",
};

inline constexpr std::string_view ReRoasted[]{
    "gà nói ai đó =))",        "bình tĩnh bro, qua màn {s} rồi nói chuyện", "ai gà thì ra Luận Kiếm Đài biết liền :v",
    "nói vậy ai chơi lại =.=", "Đạo hữu khẩu khí không nhỏ nha.",
};

inline constexpr std::string_view ReThanks[]{
    "không có gì nha",
    "khách sáo quá đạo hữu",
    "có gì cứ hỏi nha",
    "Đồng đạo giúp nhau là lẽ thường.",
};

inline constexpr std::string_view ReMention[]{
    "{me} gọi ta à?",
    "ơi, có gì đó {me}",
    "hả, ai nhắc ta đó =))",
    "Ta đây, đạo hữu cần gì?",
};

inline constexpr std::string_view ReBuild[]{
    "ta thấy {set} đang mạnh nhất đó, top server toàn xài",
    "chơi {set} đi, dễ đánh lắm",
    "gom kỹ năng cùng bộ để mở Kiếm Ý nha",
    "Theo ta thì {set} hợp đánh boss, Luận Kiếm thì tùy người.",
};

inline constexpr std::string_view ReBoss[]{
    "boss màn {s} thì lên đồ hút máu + khiên là qua",
    "đánh Yêu Vương nhớ gọi Trợ Chiến nha",
    "cường hóa vũ khí trước đi, lực chiến tăng nhanh nhất",
    "Yêu Vương thì chờ nó niệm chú rồi né, dễ lắm.",
};

inline constexpr std::string_view ReGold[]{
    "đi Bí Cảnh Linh Thạch với bán đồ ở Thu Mua ấy",
    "Thương Hội có Thu Mua, bán đồ thừa được giá lắm",
    "Luyện Kim Lô đổi Đoán Tạo Thạch ra Linh Thạch cũng được",
};

inline constexpr std::string_view ReAuction[]{
    "Vạn Bảo Lâu 12h với 20h có Đại Hội, hàng ngon lắm =))",
    "ký gửi đồ xịn lên Vạn Bảo Lâu bán được giá cao đó",
    "vào phòng đấu giá cứ giơ bảng sớm, cuối phiên mấy ông Nhã gian nhảy giá ghê lắm",
};

inline constexpr std::string_view ReRealm[]{
    "tu vi thì cứ Bế Quan + Tu Vi Đan, đột phá nhớ chơi Xung Quan cho chuẩn",
    "lên {r} rồi thì kiếm Phá Cảnh Đan để Độ Kiếp",
    "bái sư đi, Sư Tôn Truyền Công mỗi ngày đỡ lắm",
};

inline constexpr std::string_view ReClan[]{
    "vào {clan} đi, tông ta đang tuyển",
    "vào Tông Môn có Tâm Pháp, mạnh lên nhiều lắm",
    "tìm tông nào đông người đánh Thần Thú ấy",
};

inline constexpr std::string_view ReAdvice[]{
    "Theo ta nên cường hóa vũ khí trước.", "thử vào Bí Cảnh cày thêm xem",    "ta cũng đang kẹt chỗ đó, cùng cố lên!",
    "hỏi Sư Tôn ấy, Sư Tôn chỉ cho",       "Ha ha, ai cũng từng như vậy mà.",
};

inline constexpr std::string_view ReChat[]{
    "+1", "=))", "ờ ha", "đúng rồi đó", "haha", "ai cũng vậy mà", "nghe hợp lý đó", "Ha ha, đạo hữu nói chí phải!",
};

inline constexpr std::string_view PileOn[]{
    "=)))", "công nhận", "thôi đừng cà khịa nữa =))", "ai cũng từng vậy mà", "chuẩn luôn", "hóng tiếp =))",
};

inline constexpr std::string_view WorldReplies[]{
    "Theo ta nên cường hóa vũ khí trước.",
    "Chọn bộ Phá Quân đánh boss là dễ nhất.",
    "Ta cũng đang kẹt chỗ đó, cùng cố lên!",
    "Đạo hữu thử vào Bí Cảnh cày thêm xem.",
    "+1",
    "Chuẩn đó đạo hữu!",
    "Ha ha, ai cũng từng như vậy mà.",
};

inline constexpr std::string_view ClanReplies[]{
    "Chuẩn luôn!",
    "Đồng ý với {me}!",
    "Ha ha, {me} nói phải.",
    "Để ta phụ một tay!",
    "Cố lên, tông môn ta là số một!",
    "{me} cứ hỏi, ta biết gì chỉ nấy.",
    "Tối nay đánh Thần Thú nhé {me}!",
};

inline constexpr std::string_view PmGreet[]{
    "Chào đạo hữu! Hôm nay tu luyện thế nào rồi?",
    "Ồ, chào đạo hữu, ta vừa bế quan xong.",
    "Đạo hữu khỏe chứ? Có gì cần giúp cứ nói nhé.",
};

inline constexpr std::string_view PmThanks[]{
    "Đa tạ đạo hữu! Mai ta tặng lại nha.",
    "Khách sáo quá, đồng đạo giúp nhau mà.",
    "Cảm tạ tấm lòng của đạo hữu!",
};

inline constexpr std::string_view PmSpar[]{
    "Được thôi, luận bàn một trận nào!",
    "Ha ha, ta đang muốn thử kiếm đây, tới đi!",
    "Luận bàn hữu nghị nhé, đừng nương tay.",
};

inline constexpr std::string_view PmAdvice[]{
    "Theo ta thì nên cường hóa vũ khí trước, lực chiến tăng nhanh nhất.",
    "Đánh boss thì chọn Phá Quân hoặc Lôi Đình là ổn.",
    "Thử vào Bí Cảnh lấy thêm Đoán Tạo Thạch xem.",
    "Nhớ đả thông Kinh Mạch, rẻ mà tăng chỉ số đều.",
    "Gom kỹ năng cùng bộ để mở Kiếm Ý, mạnh lắm đó.",
};

inline constexpr std::string_view PmClan[]{
    "Tông môn ta đang tuyển người đó, đạo hữu ghé xem thử.",
    "Vào tông môn có Tâm Pháp tăng chỉ số, nên vào sớm.",
    "Hộ Sơn Thần Thú rớt quà ngon lắm.",
};

inline constexpr std::string_view PmGeneric[]{
    "Ha ha, đạo hữu nói chí phải!",
    "Cùng nhau phi thăng nào!",
    "Ta đang cày màn {s}, lát nói chuyện tiếp nhé.",
    "Hôm nay Luận Kiếm Đài đông vui ghê.",
    "Đạo hữu lên {r} chưa? Ta sắp đột phá rồi.",
    "Được được, để ta suy nghĩ thêm.",
};

inline constexpr std::string_view PmAssist[]{
    "Có gì đâu, đạo hữu cần cứ gọi ta!",
    "Yêu Vương đó cũng không làm khó được hai ta, ha ha!",
    "Đồng đạo giúp nhau là lẽ thường, mai ta lại tới.",
    "Lần sau đánh boss nhớ gọi ta nữa nhé!",
};

}  // namespace Veltrane::Online
