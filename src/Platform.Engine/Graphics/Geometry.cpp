/*
 * Computes the six numbers of a transform for scaling, rotating, undoing and chaining.
 */
#include "Platform.Engine/Graphics/Geometry.h"

#include <cmath>
#include <numbers>

namespace Platform {

Matrix Matrix::Scaling(float factor, Vec2 about) {
    // The offset keeps `about` in place: with factor 2 and about.X 10 it is -10, so x = 10 gives
    // 20 - 10 = 10.
    return {factor, 0, 0, factor, about.X * (1 - factor), about.Y * (1 - factor)};
}

Matrix Matrix::Rotation(float degrees, Vec2 about) {
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const float c = std::cos(angle), s = std::sin(angle);
    return {c, s, -s, c, about.X - c * about.X + s * about.Y, about.Y - s * about.X - c * about.Y};
}

Matrix Matrix::Inverse() const {
    const float size = A * D - B * C;
    if (size == 0) return {0, 0, 0, 0, X, Y};  // everything is scaled to one point: there is no inverse
    return {D / size, -B / size, -C / size, A / size, (C * Y - D * X) / size, (B * X - A * Y) / size};
}

Matrix operator*(const Matrix& a, const Matrix& b) {
    // The offset of `b` is a point that `a` still has to move.
    const Vec2 origin = a.Apply({b.X, b.Y});
    return {
        a.A * b.A + a.C * b.B, a.B * b.A + a.D * b.B, a.A * b.C + a.C * b.D, a.B * b.C + a.D * b.D, origin.X, origin.Y};
}

}  // namespace Platform
