#include "meta/AuctionLines.h"

#include "core/Loc.h"

namespace Veltrane::Meta::AuctionLines {

const Lines& Booths() {
    static const Lines lines{Loc::T("Thiên Tự"), Loc::T("Địa Tự"), Loc::T("Huyền Tự"), Loc::T("Hoàng Tự")};
    return lines;
}

const Lines& Guests() {
    static const Lines lines{Loc::T("Hắc Bào Khách"),   Loc::T("Lão Giả Đội Nón"),    Loc::T("Thanh Y Khách"),
                             Loc::T("Khách Đeo Mạng"),  Loc::T("Vô Danh Kiếm Khách"), Loc::T("Tán Tu Họ Mạc"),
                             Loc::T("Khách Phương Xa"), Loc::T("Lão Tửu Quỷ")};
    return lines;
}

const Lines& Opens() {
    static const Lines lines{Loc::T("Giá khởi điểm {p}. Mời quý vị!"),
                             Loc::T("Khởi điểm {p} — vị nào ra giá đầu tiên?"),
                             Loc::T("Chỉ từ {p}! Chư vị đạo hữu, xin mời.")};
    return lines;
}

const Lines& Nudges() {
    static const Lines lines{Loc::T("Giá này quá hời rồi, chư vị còn chần chừ gì nữa?"),
                             Loc::T("Bảo vật hiếm có, bỏ lỡ là tiếc cả trăm năm đó!"),
                             Loc::T("Không vị nào sao? Thiếp sắp gõ búa rồi nha~")};
    return lines;
}

const Lines& BidLines() {
    static const Lines lines{Loc::T("{w} trả {p}!"), Loc::T("{p} từ {w}!"), Loc::T("{w} ra giá {p}!")};
    return lines;
}

const Lines& JumpLines() {
    static const Lines lines{Loc::T("Ồ! {w} nhảy thẳng lên {p}!"), Loc::T("{w} vung tay: {p}! Hào khí thay!")};
    return lines;
}

const Lines& MineLines() {
    static const Lines lines{Loc::T("Nhã gian Thiên Tự trả {p}!"),
                             Loc::T("{p} từ Nhã gian Thiên Tự! Quý khách thật tinh mắt."),
                             Loc::T("Nhã gian Thiên Tự ra giá {p}!")};
    return lines;
}

const Lines& Asides() {
    static const Lines lines{Loc::T("Món này ta phải có!"),
                             Loc::T("Hừ, còn lâu mới nhường."),
                             Loc::T("Trả thêm chút nữa cũng đáng."),
                             Loc::T("ez, ai theo nổi thì theo =))"),
                             Loc::T("Tiền không thành vấn đề."),
                             Loc::T("t theo tới cùng nha"),
                             Loc::T("hàng hiếm thế này sao bỏ đc"),
                             Loc::T("ko ai cản đc t đâu :v"),
                             Loc::T("để lão phu"),
                             Loc::T("vừa farm đc ít linh thạch, xả thôi =))"),
                             Loc::T("chơi luôn, tiếc gì"),
                             Loc::T("món này hợp build t ghê")};
    return lines;
}

const Lines& JumpAsides() {
    static const Lines lines{Loc::T("Nhảy giá luôn cho nhanh!"), Loc::T("Chơi lớn một phen =))"),
                             Loc::T("Thêm hẳn vài bước, ai dám theo?"), Loc::T("đỡ nổi ko các đh :v")};
    return lines;
}

const Lines& Outbid() {
    static const Lines lines{Loc::T("ơ kìa, ai nâng giá vậy trời"), Loc::T("đắt quá r đó các đh ơi"),
                             Loc::T("chơi vậy ai chơi lại =.="), Loc::T("thôi nhường, túi hết tiền r T_T"),
                             Loc::T("hừ, đợi đó")};
    return lines;
}

const Lines& TeasePlayer() {
    static const Lines lines{Loc::T("Thiên Tự giàu ghê ta"),          Loc::T("nhà Thiên Tự đại gia thật sự"),
                             Loc::T("Thiên Tự ơi chừa cho ae miếng"), Loc::T("để coi Thiên Tự theo đc bao lâu =))"),
                             Loc::T("Thiên Tự lại nữa hả trời"),      Loc::T("đại gia Thiên Tự đây rồi :v")};
    return lines;
}

const Lines& WinLines() {
    static const Lines lines{Loc::T("Hehe về tay t r"), Loc::T("gg các đh"), Loc::T("cảm ơn đã nhường nha =))"),
                             Loc::T("đáng từng đồng!"), "ez game"};
    return lines;
}

const Lines& LoseLines() {
    static const Lines lines{Loc::T("lần sau t lấy lại"), Loc::T("tiếc ghê"), Loc::T("hết tiền thật r T_T"),
                             Loc::T("thôi để phiên sau"), "haizz"};
    return lines;
}

}  // namespace Veltrane::Meta::AuctionLines
