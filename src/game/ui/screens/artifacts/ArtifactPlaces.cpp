#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/artifacts/ArtifactScreen.h"
#include "ui/screens/artifacts/CodexScreen.h"

namespace Veltrane::UI {

void FillArtifactPlaces() {
    Places::Artifacts = [] { G::UI->ShowTab<ArtifactScreen>(); };
    Places::Codex = [] { G::UI->Show<CodexScreen>(); };
}

}  // namespace Veltrane::UI
