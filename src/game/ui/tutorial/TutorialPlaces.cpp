#include "core/G.h"
#include "save/PlayerSave.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/tutorial/FeedbackPopup.h"
#include "ui/tutorial/GenderPopup.h"
#include "ui/tutorial/Tutorial.h"

namespace Veltrane::UI {

void FillTutorialPlaces() {
    // Who has never chosen must, even if the lessons were long ago.
    Places::Gender = [] { G::UI->Open<GenderPopup>(!G::S().genderChosen, false); };
    Places::Feedback = [] { G::UI->Open<FeedbackPopup>(); };
    Places::ReplayTips = Tutorial::ReplayTips;
}

}  // namespace Veltrane::UI
