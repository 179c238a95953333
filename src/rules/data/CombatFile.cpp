#include "data/CombatDefs.h"
#include "data/DataFileImpl.h"

template struct Veltrane::Data::DataFile<Veltrane::Data::CombatDB>;
