#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "meta/AlchemySystem.h"
#include "minigames/AlchemyGame.h"
#include "save/PlayerSave.h"
#include "ui/Pin.h"
#include "ui/SocialKit.h"

namespace Veltrane::MiniGames {

std::string AlchemyGame::ResultTitle() const {
    if (_rankUp) return Loc::T("Thăng Phẩm Đan Sư!");
    if (_done == Pills) return Loc::T("Luyện Đan Viên Mãn!");
    return _done > 0 ? Loc::F("Thành Đan {0} Viên", _done) : Loc::T("Đan Hỏng Rồi...");
}

std::string AlchemyGame::ResultDetail() const {
    return Loc::F(
        "Thành đan <color=#FFD447>{0}/3</color> · Cực phẩm <color=#FFD447>{1}</color> · "
        "Chất lượng <color=#7CFF9B>{2}%</color>",
        _done, _perfects, int(RoundEven(100 * Result01)));
}

std::vector<int> AlchemyGame::Grades() const {
    std::vector<int> grades;
    for (int i = 0; i < _done; i++) grades.push_back(GradeOf(_quality[size_t(i)]));
    return grades;
}

void AlchemyGame::Settle(float s01, Settled then) {
    if (!Craft()) return MiniGameBase::Settle(s01, then);
    const std::vector<int> grades = Grades();
    _roundGrade = grades.empty() ? 0 : AlchemySystem::RoundGrade(grades);
    Report("craft_finish", TxArgs::A("id", RoundId, "grades", grades, "score01", s01), [this, then](const auto& out) {
        if (out) {
            _craft = out->reward.ToReward();
            _rankUp = out->rankUp;
            _doubled = out->doubled;
        }
        then({}, false, Score);
    });
}

void AlchemyGame::OnResult() {
    if (Craft()) Events::RaiseInventory();
}

void AlchemyGame::ResultButtons(std::vector<ResultBtn>& list) {
    if (!Craft()) return MiniGameBase::ResultButtons(list);
    if (Again) list.push_back(AgainButton(Loc::T("Luyện tiếp"), Btn::Blue, Again));
    list.push_back(LeaveButton(Loc::T("Xong"), Btn::Primary));
}

std::string AlchemyGame::CraftLine() const {
    const std::string digits = SocialKit::Hex(AlchemySystem::GradeColor(_roundGrade)).substr(1);
    std::string line =
        _done == 0 ? Loc::T("Đan hỏng, dược liệu tiêu tan")
                   : Loc::F("Phẩm chất lò: <color=#{0}>{1}</color>", digits, AlchemySystem::GradeName(_roundGrade));
    if (_doubled) line += Loc::T(" · <color=#FFD447>Song Đan!</color>");
    if (_rankUp) return line + "\n<color=#FFD447>" + Loc::F("Thăng {0}!", G::Dan->RankName()) + "</color>";
    if (_exam)
        return line + "\n<color=#FF8FA3>" + Loc::T("Khảo Hạch chưa đạt — cần cả lò Thượng phẩm trở lên") + "</color>";
    if (!G::Dan->IsMaxRank()) line += "\n" + Loc::F("Đan Đạo {0}/{1}", G::S().danExp, G::Dan->ExpNeed());
    // The next round may cost.
    return _free ? line + " · " + Loc::F("Miễn phí hôm nay: {0} lượt", G::Dan->FreeLeft()) : line;
}

void AlchemyGame::FillResultBox(RectNode* box, const std::optional<Reward>& reward) {
    if (!Craft()) return MiniGameBase::FillResultBox(box, reward);
    MiniGameBase::FillResultBox(box, _craft);
    auto* line = UIKit::Text(box, CraftLine(), 28, {}, {}, Tx::Outline, "Craft");
    UIKit::Shrink(UIKit::Pin(line, 0.5f, 0, 0, 14, 860, 80), 22);
}

}  // namespace Veltrane::MiniGames
