#pragma once

#include "core/Names.h"

// Functions that give the same bits on every device and compiler, for everything a replay must repeat.
namespace Veltrane::Core::DetMath {

double SinD(double x);
double CosD(double x);
double AtanD(double t);  // for t >= 0
double Atan2D(double y, double x);
double ExpD(double x);
double LogD(double x);
double PowD(double a, double b);

inline float Sin(float x) {
    return float(SinD(x));
}
inline float Cos(float x) {
    return float(CosD(x));
}
inline float Atan2(float y, float x) {
    return float(Atan2D(y, x));
}
inline float Exp(float x) {
    return float(ExpD(x));
}
inline float Log(float x) {
    return float(LogD(x));
}
inline float Pow(float a, float b) {
    return float(PowD(a, b));
}

}  // namespace Veltrane::Core::DetMath
