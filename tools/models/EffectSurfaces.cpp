#include "models/Models.h"

#include <cairo.h>
#include <memory>
#include <stdexcept>

// Meshes and textures for scrolling or dissolving effects: white or grey, with faded edges. Templates tint them.

namespace
{
constexpr float pi = 3.14159265f;

struct Edge
{
    Vec3 at;
    float light;
    Vec2 uv;
};

/// Creates a two-sided grid with the given numbers of columns and rows. `edge` returns the vertex at a column and a row, which
/// are given as values from 0 to 1.
Shape net(int columns, int rows, const std::function<Edge(float column, float row)>& edge)
{
    Shape made;
    auto point = [&](int column, int row) {
        const Edge e = edge(static_cast<float>(column) / static_cast<float>(columns),
                            static_cast<float>(row) / static_cast<float>(rows));
        return Point{e.at, {1, 1, 1, e.light}, {}, {}, e.uv};
    };
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row)
            made.quad(point(column, row), point(column, row + 1), point(column + 1, row + 1), point(column + 1, row));
    return made.sheet();
}

/// A cylinder around the origin, 1 m high, fading upwards.
Shape wall()
{
    return net(24, 3, [](float side, float high) {
        const float angle = side * 2 * pi;
        return Edge{{std::sin(angle), high, std::cos(angle)}, (1 - high) * (1 - high), {side * 3, 1 - high}};
    });
}

/// The trail of a blade that swings from right to left around the origin. The outer edge of the trail has a radius of 1 m.
Shape slash()
{
    return net(18, 3, [](float along, float across) {
        const float angle = (0.5f - along) * 1.15f * pi, width = 0.42f * std::sin(along * pi);
        const float far = 1 - width * (1 - across);
        return Edge{{far * std::sin(angle), 0, far * std::cos(angle)},
                    std::min(1.0f, std::sin(along * pi) * 1.5f) * across,
                    {along, 1 - across}};
    });
}

/// An upright disc, 1 m wide, which faces ahead and fades towards its rim.
Shape disc()
{
    return net(20, 3, [](float side, float far) {
        const float angle = side * 2 * pi, x = far / 2 * std::sin(angle), y = far / 2 * std::cos(angle);
        return Edge{{x, y, 0}, 1 - far * far, {0.5f + x, 0.5f - y}};
    });
}

// ---- Textures

/// Seamless fractal noise.
class Clouds
{
public:
    explicit Clouds(int seed) : seed_(seed) {}
    /// Returns the noise at a point, as a value from 0 to 1. The noise repeats with a period of 1 in both directions. `wide`
    /// and `high`: number of cells per period in the first octave, across and down.
    float at(float x, float y, int wide = 4, int high = 4) const
    {
        float sum = 0, all = 0, share = 1;
        for (int octave = 0; octave < 4; ++octave, wide *= 2, high *= 2, share /= 2) {
            sum += share * smooth(x * static_cast<float>(wide), y * static_cast<float>(high), wide, high);
            all += share;
        }
        return sum / all;
    }

private:
    float corner(int x, int y, int wide, int high) const
    {
        const int place = ((x % wide + wide) % wide * 73 + (y % high + high) % high) * 97 + wide * 31 + seed_;
        return std::abs(std::fmod(std::sin(static_cast<float>(place)) * 4375.85f, 1.0f));
    }
    float smooth(float x, float y, int wide, int high) const
    {
        const int left = static_cast<int>(std::floor(x)), below = static_cast<int>(std::floor(y));
        auto ease = [](float t) { return t * t * (3 - 2 * t); };
        const float u = ease(x - std::floor(x)), v = ease(y - std::floor(y));
        return std::lerp(std::lerp(corner(left, below, wide, high), corner(left + 1, below, wide, high), u),
                         std::lerp(corner(left, below + 1, wide, high), corner(left + 1, below + 1, wide, high), u), v);
    }
    int seed_;
};

void paint(const std::filesystem::path& file, int size, const std::function<Color(float x, float y)>& color)
{
    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, size, size), cairo_surface_destroy);
    cairo_surface_flush(surface.get());
    auto* const pixels = reinterpret_cast<uint32_t*>(cairo_image_surface_get_data(surface.get()));
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const Color c = color((static_cast<float>(x) + 0.5f) / static_cast<float>(size),
                                  (static_cast<float>(y) + 0.5f) / static_cast<float>(size));
            const float alpha = std::clamp(c.a, 0.0f, 1.0f);
            auto byte = [&](float part) { return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * alpha * 255); };
            pixels[y * size + x] =
                static_cast<uint32_t>(alpha * 255) << 24 | byte(c.r) << 16 | byte(c.g) << 8 | byte(c.b);
        }
    cairo_surface_mark_dirty(surface.get());
    if (cairo_surface_write_to_png(surface.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("cannot write " + file.string());
}

/// Returns the colour of a pixel in a fireball animation. `moment` is 0 at the beginning and 1 at the end.
Color fire(float moment, float x, float y)
{
    static const Clouds clouds(5);
    const float far = std::hypot(x - 0.5f, y - 0.5f) * 2, size = 0.4f + 0.5f * std::sqrt(moment);
    const float uneven = clouds.at(x * 0.6f + 0.1f, y * 0.6f + moment * 0.3f, 5, 5) - 0.5f;
    const float left = 1 - std::max(moment - 0.35f, 0.0f) * 1.5f; // the fireball dissolves
    const float body = (1 - far / size) * 1.5f + uneven * 2.2f * (0.5f + moment) - (1 - left) * 0.7f;
    const float heat = std::clamp(body * 0.75f + 0.45f - moment * 0.95f, 0.0f, 1.0f);
    const Color smoke{0.16f, 0.12f, 0.12f}, glow{0.95f, 0.36f, 0.08f}, white{1, 0.95f, 0.7f};
    const Color color = heat < 0.5f ? lerp(smoke, glow, heat * 2) : lerp(glow, white, heat * 2 - 1);
    return color.withAlpha(std::clamp(body * 3, 0.0f, 1.0f) * std::clamp((1 - far) * 6, 0.0f, 1.0f) *
                           std::clamp(left * 1.4f, 0.0f, 1.0f));
}
} // namespace

ModelData makeEffectSurfaces()
{
    ModelData model;
    model.add("Wall", wall().shining(), {}, 0);
    model.add("Slash", slash().shining(), {}, 0);
    model.add("Disc", disc().shining(), {}, 0);
    return model;
}

void paintEffects(const std::filesystem::path& folder)
{
    std::filesystem::create_directories(folder);
    const Clouds clouds(3);
    // Alpha threshold for dissolving effects.
    paint(folder / "Clouds.png", 128, [&](float x, float y) {
        return Color{1, 1, 1, std::clamp((clouds.at(x, y) - 0.5f) * 2.1f + 0.5f, 0.02f, 1.0f)};
    });
    // Vertical streaks for scrolling effects.
    paint(folder / "Flow.png", 128, [&](float x, float y) {
        const float ridge = 1 - std::abs(clouds.at(x + 0.04f * std::sin(y * 2 * pi), y, 6, 1) * 2 - 1);
        return Color{1, 1, 1, std::pow(ridge, 5.0f)};
    });
    constexpr int tiles = 4;
    paint(folder / "Fire4x4.png", 256, [&](float x, float y) {
        const float column = std::floor(x * tiles), row = std::floor(y * tiles);
        return fire((row * tiles + column) / (tiles * tiles - 1), x * tiles - column, y * tiles - row);
    });
}
