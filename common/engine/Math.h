#pragma once

// Points, directions, rotations and colours. Y points up, Z forward; angles in degrees.

#include <algorithm>
#include <cmath>
#include <cstdint>

struct Vec2
{
    float x = 0, y = 0;

    friend constexpr bool operator==(const Vec2&, const Vec2&) = default;
    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    float length() const { return std::hypot(x, y); }
};

struct Vec3
{
    float x = 0, y = 0, z = 0;

    constexpr Vec3() = default;
    constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr explicit Vec3(Vec2 v) : x(v.x), y(v.y) {}
    constexpr explicit operator Vec2() const { return {x, y}; }

    friend constexpr bool operator==(const Vec3&, const Vec3&) = default;
    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float k) { return {a.x * k, a.y * k, a.z * k}; }
    friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3& operator+=(Vec3 b) { return *this = *this + b; }
    constexpr Vec3& operator-=(Vec3 b) { return *this = *this - b; }
    float length() const { return std::hypot(x, y, z); }
    /// Returns the unit vector, or zero if this vector is nearly zero.
    Vec3 normalized() const
    {
        const float l = length();
        return l > 1e-5f ? *this * (1 / l) : Vec3();
    }
};

constexpr float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }

/// As std::clamp, but NaN becomes `low`.
constexpr float within(float value, float low, float high) { return value >= low ? std::min(value, high) : low; }

using std::lerp; // C headers may also declare a global lerp
constexpr Vec3 lerp(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }

struct Ray
{
    Vec3 from, direction; // `direction` is a unit vector
};

/// Axis-aligned bounding box (AABB).
struct Box
{
    Vec3 low, high;

    constexpr Vec3 centre() const { return (low + high) * 0.5f; }
    constexpr Vec3 size() const { return high - low; }
    constexpr Box with(Vec3 p) const
    {
        return {{std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)},
                {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)}};
    }
};

/// A rectangle: left, bottom, right, top.
struct Rect
{
    float x0 = 0, y0 = 0, x1 = 0, y1 = 0;

    constexpr float width() const { return x1 - x0; }
    constexpr float height() const { return y1 - y0; }
    constexpr Vec2 centre() const { return {(x0 + x1) / 2, (y0 + y1) / 2}; }
    constexpr bool empty() const { return x1 <= x0 || y1 <= y0; }
    constexpr bool contains(Vec2 p) const { return p.x >= x0 && p.x <= x1 && p.y >= y0 && p.y <= y1; }
    constexpr Rect common(const Rect& b) const
    {
        return {std::max(x0, b.x0), std::max(y0, b.y0), std::min(x1, b.x1), std::min(y1, b.y1)};
    }
    constexpr Rect with(Vec2 p) const
    {
        return {std::min(x0, p.x), std::min(y0, p.y), std::max(x1, p.x), std::max(y1, p.y)};
    }
    friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

/// A rotation, as a unit quaternion.
struct Quat
{
    float x = 0, y = 0, z = 0, w = 1;

    static Quat about(Vec3 axis, float degrees)
    {
        const float half = degrees * 0.00872664626f, s = std::sin(half);
        const Vec3 a = axis.normalized();
        return {a.x * s, a.y * s, a.z * s, std::cos(half)};
    }
    /// Creates a rotation from Euler angles in degrees: about Z, then X, then Y.
    static Quat euler(Vec3 degrees)
    {
        return about({0, 1, 0}, degrees.y) * about({1, 0, 0}, degrees.x) * about({0, 0, 1}, degrees.z);
    }
    Vec3 toEuler() const;
    /// Returns the rotation that turns the Z axis to this direction.
    static Quat looking(Vec3 direction);

    friend constexpr bool operator==(const Quat&, const Quat&) = default;
    friend constexpr Quat operator*(const Quat& a, const Quat& b)
    {
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
                a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr Vec3 operator*(const Quat& q, Vec3 v)
    {
        const Vec3 u{q.x, q.y, q.z};
        const Vec3 t = cross(u, v) * 2;
        return v + t * q.w + cross(u, t);
    }
    constexpr Quat inverse() const { return {-x, -y, -z, w}; }
};

/// Interpolates between two rotations, along the shortest path.
Quat turn(const Quat& from, const Quat& to, float t);

struct Transform
{
    Vec3 position;
    Quat rotation;
    Vec3 scale{1, 1, 1};
};

/// Red, green, blue and alpha from 0 to 1.
struct Color
{
    float r = 1, g = 1, b = 1, a = 1;

    /// Converts 0xRRGGBB to an opaque colour.
    static constexpr Color rgb(uint32_t n) { return rgba(n << 8 | 0xFF); }
    /// Converts 0xRRGGBBAA.
    static constexpr Color rgba(uint32_t n)
    {
        return {static_cast<float>(n >> 24) / 255, static_cast<float>(n >> 16 & 255) / 255,
                static_cast<float>(n >> 8 & 255) / 255, static_cast<float>(n & 255) / 255};
    }
    constexpr Color withAlpha(float alpha) const { return {r, g, b, alpha}; }

    friend constexpr bool operator==(const Color&, const Color&) = default;
    friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
};

constexpr Color lerp(Color from, Color to, float t)
{
    return {lerp(from.r, to.r, t), lerp(from.g, to.g, t), lerp(from.b, to.b, t), lerp(from.a, to.a, t)};
}
