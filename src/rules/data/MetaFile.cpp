#include "data/DataFileImpl.h"
#include "data/MetaDefs.h"

template struct Veltrane::Data::DataFile<Veltrane::Data::MetaDB>;
