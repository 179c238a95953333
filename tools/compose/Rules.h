// What every finished sound must keep to.
#pragma once
#include "Catalogue.h"
#include "Measure.h"

namespace Veltrane::Compose {

// A report for each of the work's files, the layer's peak being that of both together. Throws if they differ in length.
std::vector<Report> Inspect(const Work& work, const std::vector<Stereo>& sounds);

// The names of the rules that a file breaks; empty if it is fine.
std::string Broken(const Work& work, size_t file, const Report& report);

}  // namespace Veltrane::Compose
