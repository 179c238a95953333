#include "ui/Places.h"
#include "ui/SuDoCeremony.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/school/SuDoScreen.h"

namespace Veltrane::UI {

void FillSchoolPlaces() {
    Places::Mentors = [] { SuDoScreen::Open(-1); };
    Places::Disciples = [] { SuDoScreen::Open(SuDoScreen::Disciples); };
    Places::Ceremony = [] { SuDoCeremony::TryShowPending(); };
}

}  // namespace Veltrane::UI
