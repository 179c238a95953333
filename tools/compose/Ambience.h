// Places without music: loops of air, water and creatures.
#pragma once
#include <string>
#include "Foley.h"
#include "Mixing.h"

namespace Veltrane::Compose {

// A loop being painted. Beds go on without end; events ring over the loop point.
class Scene {
    Stereo _dry, _wet;

public:
    const double seconds;
    Random random;

    Scene(std::string_view name, double seconds) : seconds(seconds), random(name) {}
    using Make = std::function<Mono(double seconds, Random& random)>;
    using Once = std::function<Mono(Random& random)>;

    Curve Wander(double low, double high, double speed) { return Compose::Wander(low, high, speed, random, seconds); }
    void Bed(double decibels, const Make& make);                                    // made anew for each ear
    void Events(double perMinute, double decibels, double room, const Once& make);  // scattered
    void Every(double gap, double decibels, double room, const Once& make,
               double first = 0);  // like a clock; gap divides the loop
    Stereo Finish(const Room& room, double lufs);

private:
    void Place(const Mono& sound, double at, double by, double room, double pan);
};

struct Ambience {
    std::string name;
    const Room& room;
    std::function<void(Scene& scene)> paint;
    double seconds = 48;
};
std::vector<Ambience> Ambiences();
Stereo Perform(const Ambience& ambience);

}  // namespace Veltrane::Compose
