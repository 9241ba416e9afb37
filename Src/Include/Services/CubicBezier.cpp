#include "Src/Include/Services/CubicBezier.h"

namespace {

// Of the curve's first stretch, towards the first control point that does not lie on its start.
double StartGradient(double x1, double y1, double x2, double y2) {
    if (x1 > 0) return y1 / x1;
    if (y1 == 0 && x2 > 0) return y2 / x2;
    return y1 == 0 && y2 == 0 ? 1 : 0;
}

}  // namespace

CubicBezier::CubicBezier(double x1, double y1, double x2, double y2)
    : m_x(x1, x2),
      m_y(y1, y2),
      m_startGradient(StartGradient(x1, y1, x2, y2)),
      m_endGradient(StartGradient(1 - x2, 1 - y2, 1 - x1, 1 - y1)) {}

double CubicBezier::Solve(double x) const {
    if (x <= 0) return m_startGradient * x;
    if (x >= 1) return 1 + m_endGradient * (x - 1);
    double t = 0;
    // Halving gives every bit of t, also where the curve is steep.
    for (double step = 0.5; step > 1e-15; step /= 2)
        if (m_x(t + step) <= x) t += step;
    return m_y(t);
}
