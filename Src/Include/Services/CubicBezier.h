// A timing curve from (0, 0) to (1, 1) with two control points: the progress of an animation at a part of its time.
#pragma once

class CubicBezier {
public:
    CubicBezier(double x1, double y1, double x2, double y2);
    // Outside 0 to 1 the curve goes on straight.
    double Solve(double x) const;

private:
    struct Polynomial {
        Polynomial(double p1, double p2) : a(1 + 3 * (p1 - p2)), b(3 * (p2 - 2 * p1)), c(3 * p1) {}
        double operator()(double t) const { return ((a * t + b) * t + c) * t; }
        double a, b, c;
    };
    Polynomial m_x, m_y;
    double m_startGradient, m_endGradient;
};
