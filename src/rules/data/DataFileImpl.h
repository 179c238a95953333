#pragma once
#include "data/DataFile.h"
#include "engine/base/Record.h"

namespace Veltrane::Data {
template <class Db>
void DataFile<Db>::Read(std::string_view json, Db& db) {
    Records::Read(json, db);
}

template <class Db>
std::string DataFile<Db>::Write(const Db& db) {
    return Records::ToJson(db);
}

template <class Db>
void DataFile<Db>::EachText(Db& db, const std::function<void(DisplayText&)>& visit) {
    Records::EachOf<DisplayText>(db, visit);
}
}  // namespace Veltrane::Data
