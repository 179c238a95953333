#include "data/DataFileImpl.h"
#include "data/CombatDefs.h"

template struct Veltrane::Data::DataFile<Veltrane::Data::CombatDB>;
