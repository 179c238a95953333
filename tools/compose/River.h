// The river theme, which every piece quotes, and accompaniment that fits any chords.
#pragma once
#include "Music.h"

namespace Veltrane::Compose {

std::vector<Piece> Battles();

namespace River {

using enum Part::As;

// Two calls, a run down to the water; the same again, and home.
inline const std::string Theme =
    "5 [- 3] 6 - | 5 [- 3] 2 [- .] | 1 [2 3] 5 3 | 2 - - . | 5 [- 3] 6 - | 1' [- 6] 5 [- .] | 3 [5 3] 2 6, | 1 - - . |";
inline const std::string Bed = "1 4 | 1/3 5/7 | 6 4+ | 5s 5 | 1 4 | 6 3 | 2s 5s | 1";
// The same with leaves on it, for strings.
inline const std::string Leaves =
    "5 [5 3] 6 [1' 6] | 5 [5 3] 2 [3 2] | 1 [2 3] 5 [5 3] | 2 - [3 5] [6 1'] |"
    "5 [5 3] 6 [1' 2'] | 1' [1' 6] 5 [6 5] | 3 [5 3] 2 [1 6,] | 1 - - . |";
// The other bank: long tones that climb and do not arrive.
inline const std::string Bank =
    "6 - - [5 6] | 1' - 2' [- .] | 3' - [2' 1'] 6 | 5 - - . | 6 - - [5 6] | 1' - 3' [- .] | 2' [- 1'] 6 1' | 2' - - . "
    "|";
inline const std::string FarBed = "4 | 6 5/7 | 1 4 | 3 | 4 | 6 1/5 | 2 4 | 5s 5";
// By night: the same steps in the minor.
inline const std::string Night =
    "3 [- 1] 4 - | 3 [- 1] 7, [- .] | 6, [7, 1] 3 1 | 7, - - . | "
    "3 [- 1] 4 - | 6 [- 4] 3 [- .] | 1 [3 1] 7, #5, | 6, - - . |";
inline const std::string DarkBed = "6 2 | 6/1 3M | 4 6 | 3M | 6 2 | 4 1 | 2 3M | 6";
// Beyond the mirror it flows up: the theme from its last tone to its first.
inline const std::string Back =
    ". 1 - - | 6, 2 [3 5] 3 | 5 - [6 1'] [- .] | 6 - [3 5] - | . 2 - - | 3 5 [3 2] 1 | 2 - [3 5] [- .] | 6 - [3 5] - |";
inline const std::string BackBed = "6 | 2s | 3 4 | 4 3 | b7 | 6 | b7 3 | 4 3";

// Broken chords, from calm to wild; basses; a sparkle above.
inline const std::string Ripple = "[1 3] [4 5] [6 5] [4 3] | [1 3] [4 6] [5 7] [6 4]",
                         Flow = "[1 3 4 5] [6 5 4 3] [2 3 4 6] [7 6 4 3]";
inline const std::string Gallop = "[1 . 1 1] [3 . 1 1] [1 . 1 1] [4 . 3 3]",
                         Chase = "[1 1 3 1] [4 1 3 1] [1 1 3 1] [5 4 3 1]";
inline const std::string Ground = "0 - - -", Tread = "0 - 0 -", Spark = ". | . | . . . [. 8] | . | . | . . [7 9] .";

}  // namespace River

}  // namespace Veltrane::Compose
