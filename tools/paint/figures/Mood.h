/*
 * Names the faces a clip can ask for; Animate puts in Closed for the blink.
 */
#pragma once

namespace Veltrane::Figures {

enum class Mood { Calm, Fierce, Shout, Pain, Closed, Smile };

}  // namespace Veltrane::Figures
