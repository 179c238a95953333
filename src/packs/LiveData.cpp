#include "packs/LiveData.h"

namespace Veltrane::Platform {

int LiveData::VersionCode() {
    return 0;
}

}  // namespace Veltrane::Platform
