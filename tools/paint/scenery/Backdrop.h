// A region seen into its depth.
#pragma once
#include "Regions.h"

namespace Veltrane::Scenery {

Image PaintBackdrop(const Region& region, int w, int h);
// Peaks over a sea of clouds: the ground of the home and title screens.
Image PaintCloudSea(const Region& region, int w, int h);

// Its parts, for other compositions.
Image SkyLayer(int w, int h, int horizon, const Region& region);
Image FarMountains(int w, int h, int horizon, const Region& region);
Image NearMountains(int w, int h, int horizon, const Region& region);
Image Sunbeams(int w, int h, const Region& region);  // soft light that falls from the sun across the scene
void ScatterAir(Image& canvas, const Region& region);

// Shared with dioramas and maps.
void PlantLedges(Image& canvas, const Field& height, const Region& region, float size, int count, float fade,
                 uint32_t seed);
void PaintTree(Image& canvas, Vec foot, float height, const Region& region, float fade, Random& rnd);
void PaintWaterfall(Image& canvas, float x, float top, float bottom, float width, Rgba light, uint32_t seed);
Image PaintLandmark(const Region& region, int width);

// Shared with battlefields.
RockStyle RockStyleFor(const Region& region, float scale, uint32_t seed);
Image PaintProp(Sculpture kind, const Region& region);  // a group of pointed rocks, or a sculpture
// Lays a picture with its foot on a point, leaning and shrunk.
void StandInto(Image& canvas, const Image& img, Vec foot, float scale, float lean, float fade, Rgba haze);
// Draws the ground in front of a thing over its foot, so that it stands in the ground, not on it.
void Bury(Image& canvas, Vec foot, float width, uint32_t seed);

}  // namespace Veltrane::Scenery
