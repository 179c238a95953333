#include "data/DataFileImpl.h"
#include "data/WorldDefs.h"

template struct Veltrane::Data::DataFile<Veltrane::Data::WorldDB>;
