#pragma once

#include "engine/GameObject.h"

#include <array>

/// 4x4 transformation matrix, for example from an object's space into the world.
struct Matrix
{
    std::array<float, 16> columns{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1}; // column-major, as OpenGL expects

    static constexpr Matrix scaleAndMove(Vec3 scale, Vec3 offset)
    {
        return {{scale.x, 0, 0, 0, 0, scale.y, 0, 0, 0, 0, scale.z, 0, offset.x, offset.y, offset.z, 1}};
    }
    static Matrix toWorld(const GameObject& object)
    {
        const Vec3 o = object.toWorld({});
        const Vec3 x = object.toWorld({1, 0, 0}) - o, y = object.toWorld({0, 1, 0}) - o,
                   z = object.toWorld({0, 0, 1}) - o;
        return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, o.x, o.y, o.z, 1}};
    }

    friend constexpr bool operator==(const Matrix&, const Matrix&) = default;
    /// Returns the transformation that applies `b` first, then `a`.
    friend constexpr Matrix operator*(const Matrix& a, const Matrix& b)
    {
        Matrix product;
        for (size_t column = 0; column < 4; ++column)
            for (size_t row = 0; row < 4; ++row) {
                float sum = 0;
                for (size_t i = 0; i < 4; ++i) sum += a.columns[i * 4 + row] * b.columns[column * 4 + i];
                product.columns[column * 4 + row] = sum;
            }
        return product;
    }
};
