#include "engine/Math.h"

Vec3 Quat::toEuler() const
{
    constexpr float degrees = 57.2957795f;
    const float sinX = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    if (std::abs(sinX) > 0.99999f) // gimbal lock, when looking straight up or down: the whole rotation is about Y
        return {std::asin(sinX) * degrees, 2 * std::atan2(y, w) * degrees, 0};
    return {std::asin(sinX) * degrees, std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * degrees,
            std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * degrees};
}

Quat Quat::looking(Vec3 direction)
{
    constexpr float degrees = 57.2957795f;
    if (direction.length() < 1e-5f) return {};
    const float flat = std::hypot(direction.x, direction.z);
    return euler({-std::atan2(direction.y, flat) * degrees, std::atan2(direction.x, direction.z) * degrees, 0});
}

Quat turn(const Quat& from, const Quat& to, float t)
{
    // Normalized linear interpolation (nlerp): as good as slerp for the small angles between key frames.
    const float side = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w < 0 ? -t : t, rest = 1 - t;
    const Quat q{from.x * rest + to.x * side, from.y * rest + to.y * side, from.z * rest + to.z * side,
                 from.w * rest + to.w * side};
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return length > 0 ? Quat{q.x / length, q.y / length, q.z / length, q.w / length} : to;
}
