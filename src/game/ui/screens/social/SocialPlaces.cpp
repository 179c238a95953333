#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/social/ChatScreen.h"
#include "ui/screens/social/FriendsScreen.h"
#include "ui/screens/social/LeaderboardPopup.h"

namespace Veltrane::UI {

void FillSocialPlaces() {
    Places::Chat = [](const std::string& channel) { ChatScreen::Open(channel); };
    Places::UnreadChat = ChatScreen::UnreadPrivate;
    Places::Friends = [] { G::UI->Show<FriendsScreen>(); };
    Places::Ranks = [] { G::UI->Open<LeaderboardPopup>(Board::Power); };
}

}  // namespace Veltrane::UI
