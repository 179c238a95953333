#include "Sights.h"

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "ui/Places.h"
#include "ui/SocialKit.h"
#include "ui/UIManager.h"
#include "ui/gallery/TrialScreens.h"

namespace Veltrane::UI {

const std::vector<Sight>& Sights() {
    static const std::vector<Sight> sights{
        {"home", [] { Places::Home(); }},
        {"idle", [] { Places::Idle(); }},
        {"energy", [] { Places::Energy(); }},
        {"trial", [] { G::UI->ShowTab<TrialScreen>(); }},
        {"room", [] { G::UI->Show<TrialRoom>(); }},
        {"confirm",
         [] {
             SocialKit::Confirm(Loc::T("Dâng Trà Bái Sư"), Loc::T("Rời khỏi Sơn Hải Dao Trì?"), Loc::T("Dâng Trà"), {});
         }},
        {"lack gold", [] { Events::NeedMore("gold", 120000); }},
        {"lack scroll", [] { Events::NeedMore("scroll", 10); }},
    };
    return sights;
}

}  // namespace Veltrane::UI
