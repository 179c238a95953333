#pragma once

#include <string_view>

// What masters and disciples say. The lines are translated when they are picked.
namespace Veltrane::Online {

inline constexpr std::string_view Mottos[]{
    "Kiếm tâm như nước, đạo tâm bất động.",
    "Tu đạo trước tu tâm, luyện kiếm trước luyện người.",
    "Một ngày không luyện, kiếm biết; ba ngày không luyện, địch biết.",
    "Chậm mà chắc, căn cơ vững thì trời cao mặc sức bay.",
    "Đồ đệ của ta không cần mạnh nhất, chỉ cần không bỏ cuộc.",
    "Kiếm ở trong tay, đạo ở trong lòng.",
    "Thắng không kiêu, bại không nản — đó là kiếm tu.",
    "Muốn học kiếm của ta, trước hết phải học chịu khổ.",
    "Có công mài sắt, có ngày nên kim — ta chỉ dạy người kiên trì.",
    "Phi kiếm ngàn dặm, khởi từ một bước chân.",
    "Trà nguội có thể hâm, lòng nguội khó hâm — giữ nhiệt huyết.",
};

inline constexpr std::string_view ApplicantNotes[]{
    "Vãn bối ngưỡng mộ kiếm pháp tiền bối đã lâu, xin được hầu trà học nghệ!",
    "Xin sư tôn thu nhận, đệ tử nguyện theo hầu cả đời!",
    "Đệ tử tư chất bình thường nhưng chịu khó, xin sư tôn chỉ điểm.",
    "Nghe danh tiền bối trên Luận Kiếm Đài, xin được bái sư!",
    "Vãn bối vừa nhập đạo, mong được tiền bối dìu dắt.",
    "Đệ tử muốn học kiếm để bảo vệ quê nhà, xin sư tôn thu nhận.",
};

inline constexpr std::string_view WelcomeLines[][2]{
    // by style
    {"Chén trà này ta nhận. Từ nay ngươi là đồ đệ của ta — ta nghiêm khắc, nhưng không để ngươi chịu thiệt.",
     "Được. Đã vào môn hạ của ta thì mỗi ngày phải luyện công, không được lười."},
    {"Ha ha, ngoan lắm! Từ nay có gì khó cứ tìm sư tôn, đừng ngại.",
     "Chén trà thơm quá. Vào môn hạ rồi, ta coi ngươi như con cháu trong nhà."},
    {"Tốt! Kiếm tâm của ngươi ta thấy được. Theo ta, ta dạy ngươi thế nào là một kiếm phá vạn pháp!",
     "Nhận! Mai theo ta luận bàn một trận, để ta xem kiếm của ngươi."},
};

inline constexpr std::string_view DeclineLines[]{
    "Môn hạ của ta đã đủ người, không tiện nhận thêm. Đạo hữu tìm vị tiền bối khác nhé.",
    "Ta đang bế quan tham ngộ, chưa thể nhận đồ đệ. Chúc đạo hữu sớm gặp minh sư.",
};

inline constexpr std::string_view GreetReplies[][3]{
    // by style
    {"Ừ. Uống trà xong thì đi luyện công, hôm nay thắng đủ ba trận cho ta.",
     "Dậy sớm là tốt. Nhớ nghe giảng, ta không nói lần hai.", "Được rồi. Tu vi của ngươi còn chậm, cố thêm."},
    {"Ngoan quá, sư tôn vui lắm! Hôm nay nhớ ăn uống đầy đủ rồi hẵng tu luyện nhé.",
     "Trà ngon! Có gì khó cứ nói với sư tôn.", "Hôm nay trời đẹp, luyện công sẽ tiến bộ nhanh đó."},
    {"Tốt! Chiều nay ra đây luận bàn với ta một trận.", "Uống xong thì cầm kiếm lên. Kiếm không luyện là kiếm cùn.",
     "Hôm nay ta dạy ngươi một chiêu mới, nhớ ghé."},
};

inline constexpr std::string_view MorningLines[][2]{
    // by style
    {"Đồ nhi, trời sáng rồi. Khóa nghiệp hôm nay chưa xong thì đừng đi chơi.",
     "Hôm qua ngươi luyện còn ít. Hôm nay bù lại cho ta."},
    {"Đồ nhi dậy chưa? Hôm nay nhớ ghé thỉnh an, sư tôn có quà cho đó.", "Chúc đồ nhi một ngày tu luyện thuận lợi!"},
    {"Đồ nhi, hôm nay luận bàn với ta một trận. Ta muốn xem kiếm của ngươi tiến tới đâu.",
     "Kiếm phải luyện mỗi ngày. Đi, còn chờ gì nữa!"},
};

inline constexpr std::string_view SparLines[]{
    "Kiếm pháp có tiến bộ, nhưng bước chân còn chậm. Luyện tiếp!",
    "Ha, còn non lắm. Nhưng thế là được rồi, mai lại tới.",
    "Đỡ được ba chiêu của ta là khá rồi đó.",
    "Nhớ: đòn thứ tư của chuỗi chém mới là đòn quyết định.",
};

inline constexpr std::string_view CongratsMaster[]{
    "Tốt lắm, đồ nhi đã lên {r}! Không uổng công ta dạy dỗ.",
    "Đột phá rồi à? Ha ha, đồ đệ của ta quả không tầm thường!",
    "Chúc mừng đồ nhi! Nhớ giữ tâm bình, cảnh giới càng cao càng phải cẩn thận.",
};

inline constexpr std::string_view FarewellMaster[]{
    "Từ nay ngươi đã đủ lông đủ cánh. Xuất sư rồi nhưng cửa sư môn lúc nào cũng mở cho ngươi.",
    "Hôm nay ngươi xuất sư, ta còn vui hơn ngày ta đột phá. Đi đi, đồ nhi — đến lượt ngươi dạy người khác.",
};

inline constexpr std::string_view LeaveLines[]{
    "Duyên sư đồ đã tận... Bảo trọng, đồ nhi.",
    "Được thôi. Mong ngươi tìm được con đường của mình.",
};

inline constexpr std::string_view FellowWelcome[]{
    "Chào {sd} mới! Sư tôn khó tính lắm, có gì hỏi ta nhé.",
    "Ha ha, môn hạ thêm người rồi! Rảnh thì cùng luận bàn nha.",
    "Chào mừng {sd}! Nhớ thỉnh an sư tôn mỗi sáng, người để ý lắm đó.",
};

inline constexpr std::string_view DiscipleThanks[]{
    "Đa tạ sư tôn chỉ điểm! Đệ tử đã hiểu ra rồi.",
    "Sư tôn dạy chí phải, đệ tử sẽ khắc ghi.",
    "Được sư tôn chỉ điểm, đệ tử như mở mang tầm mắt!",
};

inline constexpr std::string_view DiscipleFed[]{
    "Linh lực của sư tôn thật ấm áp... đệ tử thấy tu vi dâng lên rồi!",
    "Đa tạ sư tôn truyền công, đệ tử không dám phụ lòng!",
    "Đệ tử cảm nhận được chân khí sư tôn truyền cho, mai sẽ cố gắng hơn!",
};

inline constexpr std::string_view DiscipleHello[]{
    "Bái kiến sư tôn! Đệ tử xin dâng trà.",
    "Từ nay đệ tử là người của môn hạ sư tôn, xin sư tôn chỉ giáo!",
};

inline constexpr std::string_view DiscipleMilestoneLines[]{
    "Sư tôn! Đệ tử đã đột phá {r} rồi! Đều nhờ sư tôn dạy dỗ.",
    "Báo tin mừng cho sư tôn: đệ tử vừa lên {r}!",
};

inline constexpr std::string_view DiscipleReadyLines[]{
    "Sư tôn, đệ tử đã tới Nguyên Anh! Xin sư tôn cử hành Lễ Xuất Sư cho đệ tử.",
};

inline constexpr std::string_view DiscipleGraduateLines[]{
    "Ơn sư tôn đệ tử khắc cốt ghi tâm. Sau này dù đi đâu, đệ tử vẫn là người của môn hạ sư tôn.",
};

inline constexpr std::string_view DiscipleExpelLines[]{
    "Sư tôn... đệ tử đã làm gì sai sao? Thôi, đệ tử xin cáo từ.",
};

inline constexpr std::string_view MasterPmReplies[]{
    "Có chuyện gì, đồ nhi?",
    "Hỏi gì cứ hỏi, sư tôn nghe đây.",
    "Tu luyện có gì vướng mắc à?",
    "Ừ, ta đây. Khóa nghiệp hôm nay xong chưa?",
};

inline constexpr std::string_view DisciplePmReplies[]{
    "Dạ, sư tôn gọi đệ tử ạ?",
    "Đệ tử đang luyện công, sư tôn cần gì ạ?",
    "Sư tôn nói gì đệ tử cũng nghe!",
};

}  // namespace Veltrane::Online
