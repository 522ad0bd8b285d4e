#pragma once

// Landscape elements for the tools that create images. Coordinates are in units from the top left.

#include "Pen.h"

#include <algorithm>
#include <random>
#include <vector>

struct Point
{
    double x, y;
};

/// Draws hills from the left to the right edge, with their outline between the y coordinates `low` and `high`. `rough` adds
/// treetops. With `repeats`, the hills continue seamlessly at the opposite edge.
inline void ridge(const Pen& pen, double width, double height, double low, double high, double rough, unsigned seed,
                  Color color, bool repeats = false)
{
    std::mt19937 random(seed);
    std::uniform_real_distribution<double> any(0, 1);
    std::vector<std::pair<double, double>> waves; // wavelength, phase
    for (int i = 0; i < 6; ++i) {
        const double count = 1.3 * std::pow(1.9, i);
        waves.emplace_back(width / (repeats ? std::round(count) : count), any(random) * 2 * pi);
    }
    cairo_t* cairo = *pen;
    cairo_move_to(cairo, 0, height);
    for (double x = 0; x <= width; x += 2) {
        double y = 0, strength = 0.5;
        for (const auto& [length, phase] : waves) {
            y += std::sin(x / length * 2 * pi + phase) * strength;
            strength *= 0.5;
        }
        const double trees = rough * std::abs(std::fmod(x * 0.071 + std::sin(x * 0.013) * 3, 1.0) - 0.5) * any(random);
        cairo_line_to(cairo, x, low + (high - low) * (y + 1) / 2 - trees);
    }
    cairo_line_to(cairo, width, height);
    cairo_close_path(cairo);
    pen.color(color);
    pen.fill();
}

/// Draws a roof with upturned eaves, centred on `x`, with its base at `y`.
inline void roof(const Pen& pen, double x, double y, double width, double ridgeWidth, double height, Color color)
{
    cairo_t* cairo = *pen;
    const double half = width / 2, top = ridgeWidth / 2;
    cairo_move_to(cairo, x - half, y - height * 0.22);
    cairo_curve_to(cairo, x - half * 0.7, y - height * 0.1, x - top * 1.12, y - height * 0.45, x - top, y - height);
    cairo_line_to(cairo, x + top, y - height);
    cairo_curve_to(cairo, x + top * 1.12, y - height * 0.45, x + half * 0.7, y - height * 0.1, x + half,
                   y - height * 0.22);
    cairo_curve_to(cairo, x + half * 0.7, y + height * 0.1, x - half * 0.7, y + height * 0.1, x - half,
                   y - height * 0.22);
    pen.color(color);
    pen.fill();
}

/// Draws a pagoda whose storeys get narrower upwards. Returns the y coordinate of the topmost roof.
inline double pagoda(const Pen& pen, double x, double ground, double size, Color color, int storeys = 6)
{
    cairo_t* cairo = *pen;
    pen.color(color);
    double y = ground, width = size * 0.34;
    for (int storey = 0; storey < storeys; ++storey, width *= 0.88) {
        const double height = size * 0.12, eaves = width * 1.9;
        cairo_rectangle(cairo, x - width / 2, y - height, width, height);
        pen.fill();
        y -= height;
        cairo_move_to(cairo, x - eaves / 2, y - size * 0.012);
        cairo_curve_to(cairo, x - eaves * 0.3, y, x - width * 0.5, y - size * 0.02, x - width * 0.36, y - size * 0.05);
        cairo_line_to(cairo, x + width * 0.36, y - size * 0.05);
        cairo_curve_to(cairo, x + width * 0.5, y - size * 0.02, x + eaves * 0.3, y, x + eaves / 2, y - size * 0.012);
        cairo_curve_to(cairo, x + eaves * 0.3, y + size * 0.026, x - eaves * 0.3, y + size * 0.026, x - eaves / 2,
                       y - size * 0.012);
        pen.fill();
        y -= size * 0.03;
    }
    cairo_rectangle(cairo, x - size * 0.008, y - size * 0.2, size * 0.016, size * 0.2);
    pen.fill();
    return y;
}
