#pragma once

// Opens the game's namespaces to one another, so that game code names things without prefixes.
namespace Veltrane {

namespace Engine {}
namespace Core {}
namespace Data {}
namespace Save {}
namespace Meta {}
namespace Battle {}
namespace Net {}
namespace Online {}
namespace UI {}
namespace Audio {}
namespace Platform {}
namespace MiniGames {}

using namespace Engine;
using namespace Core;
using namespace Data;
using namespace Save;
using namespace Meta;
using namespace Battle;
using namespace Net;
using namespace Online;
using namespace UI;
using namespace Audio;
using namespace Platform;
using namespace MiniGames;

}  // namespace Veltrane
