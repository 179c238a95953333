#include "data/DataFileImpl.h"
#include "data/GearDefs.h"

template struct Veltrane::Data::DataFile<Veltrane::Data::GearDB>;
