#include "data/DataFileImpl.h"
#include "data/OnlineDB.h"

template struct Veltrane::Data::DataFile<Veltrane::Data::OnlineDB>;
