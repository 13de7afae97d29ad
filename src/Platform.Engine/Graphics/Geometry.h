#pragma once

#include <algorithm>
#include <cstdint>

// Screen geometry in pixels: x grows to the right, y downwards.
namespace Platform {

struct Vec2 {
    float X = 0, Y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.X + b.X, a.Y + b.Y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.X - b.X, a.Y - b.Y}; }
    friend Vec2 operator*(Vec2 a, float factor) { return {a.X * factor, a.Y * factor}; }
    friend bool operator==(Vec2, Vec2) = default;
};

struct Rect {
    float X = 0, Y = 0, Width = 0, Height = 0;

    float XMax() const { return X + Width; }
    float YMax() const { return Y + Height; }
    Vec2 Position() const { return {X, Y}; }
    Vec2 Size() const { return {Width, Height}; }
    Vec2 Center() const { return {X + Width / 2, Y + Height / 2}; }
    // The left and top edges belong to the area, the right and bottom ones do not.
    bool Contains(Vec2 point) const { return point.X >= X && point.Y >= Y && point.X < XMax() && point.Y < YMax(); }
    Rect Moved(Vec2 by) const { return {X + by.X, Y + by.Y, Width, Height}; }
    // The area scaled around its center.
    Rect Scaled(float factor) const {
        return {X + Width * (1 - factor) / 2, Y + Height * (1 - factor) / 2, Width * factor, Height * factor};
    }
    // The part that both areas share. Its width or height is 0 if they do not overlap.
    Rect Intersection(const Rect& other) const {
        const float left = std::max(X, other.X), top = std::max(Y, other.Y);
        return {left, top, std::max(0.f, std::min(XMax(), other.XMax()) - left),
            std::max(0.f, std::min(YMax(), other.YMax()) - top)};
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Color {
    float R = 1, G = 1, B = 1, A = 1;

    static constexpr Color Bytes(int r, int g, int b, int a = 255) {
        return {r / 255.f, g / 255.f, b / 255.f, a / 255.f};
    }
    friend Color operator*(Color a, Color b) { return {a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A}; }
    friend bool operator==(Color, Color) = default;
};

// A transform in the plane: moves, scales and rotates.
struct Matrix {
    float A = 1, B = 0, C = 0, D = 1, X = 0, Y = 0;  // moves (x, y) to (A x + C y + X, B x + D y + Y)

    static Matrix Translation(Vec2 by) { return {1, 0, 0, 1, by.X, by.Y}; }
    static Matrix Scaling(float factor, Vec2 about);
    // Rotates clockwise on the screen around the point `about`.
    static Matrix Rotation(float degrees, Vec2 about);

    Vec2 Apply(Vec2 point) const { return {A * point.X + C * point.Y + X, B * point.X + D * point.Y + Y}; }
    Matrix Inverse() const;
    bool IsTranslation() const { return A == 1 && B == 0 && C == 0 && D == 1; }
    // Applies `b` first, then `a`.
    friend Matrix operator*(const Matrix& a, const Matrix& b);
    friend bool operator==(const Matrix&, const Matrix&) = default;
};

}  // namespace Platform
