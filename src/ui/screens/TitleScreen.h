#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/Names.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Label.h"
#include "ui/Bar.h"
#include "ui/Popup.h"
#include "ui/screens/BrandSplash.h"
#include "ui/screens/PackGate.h"

namespace Veltrane::Net {
struct ServerList;
}

namespace Veltrane::UI {

// What players see before the game: the painting, the name, and the tap that leads in. It lies over the home screen.
class TitleScreen : public Widget {
public:
    // Others keep quiet while it shows, and for a moment after.
    static bool Showing() { return _shown && !_shown->rect.Destroyed(); }
    static inline double GoneAt = -99;  // in real seconds since the start

    // Builds itself when the splash begins to leave.
    static TitleScreen* Create(RectNode* layer, const Ref<BrandSplash>& after);
    // Lifts the popup that was opened last above the title.
    static void LiftPopup();

    explicit TitleScreen(const Ref<BrandSplash>& after) : _after(after) {}
    void Ready();  // the start has come to its end: it may be tapped
    void Update(float dt) override;
    void OnDestroy() override;

private:
    // How it looks (TitleScreenLook.cpp)
    void Build();
    void Painting();
    void SeasonDrift(RectNode* area);
    void Logo();
    void Loading();
    void TapBlock();
    void Corners();
    void Notice();
    static std::string News();
    static std::string Tip();
    static std::string Notes();

    void Open();
    void Enter();
    bool DataLetsIn();
    void WaitForData();
    void FlashIn();
    void OpenSettings();
    void Board(std::string_view title, std::string_view text, std::string_view ok, std::function<void()> onOk,
               float size, std::string_view other = {}, std::function<void()> onOther = nullptr);
    void CloseBoard();

    // The game server, where there is one (TitleScreenServer.cpp)
    void ServerChip();
    void RefreshServerChip();
    void AskForServers();
    void OpenServers();
    bool ServerLetsIn();
    void ChooseFirst(const ServerList& list);
    void Connect();
    void TellWhyNot(const std::string& why);
    void Tell(const std::string& title, const std::string& text, const std::string& ok, std::function<void()> then);
    void OpenTransfer();
    void ShowWelcome();
    void OfferOldSave();
    void OldSaveSettled(bool ok, const std::string& why);

    static inline Ref<TitleScreen> _shown;

    Ref<BrandSplash> _after;
    bool _built = false, _bootDone = false, _filled = false, _ready = false, _entering = false, _connecting = false;
    bool _dataGaveUp = false;
    double _dataSince = -1;  // below 0: nobody waits for new data
    float _t = 0;
    PackGate _gate;
    CanvasGroup *_group = nullptr, *_tapGroup = nullptr;
    RectNode *_subBlock = nullptr, *_loadBlock = nullptr;
    Ref<RectNode> _board;
    UIKit::Bar* _bar = nullptr;
    Label* _tapText = nullptr;
    Button* _serverBtn = nullptr;
    Image* _serverDot = nullptr;
    Label* _serverText = nullptr;
};

}  // namespace Veltrane::UI
