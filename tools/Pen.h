#pragma once

// Drawing helpers for the tools that create images.

#include "engine/Math.h"

#include <cairo.h>
#include <cmath>
#include <initializer_list>
#include <utility>

constexpr double pi = 3.14159265358979;

// ---- Colours and lines

inline Color mix(Color a, Color b, float t) { return lerp(a, b, t); }
inline Color black(float alpha) { return {0, 0, 0, alpha}; }

/// Wrapper of a cairo context, with functions for colours, gradients and outlines.
class Pen
{
public:
    explicit Pen(cairo_t* cairo) : cairo_(cairo) {}
    cairo_t* operator*() const { return cairo_; }

    void color(Color c) const { cairo_set_source_rgba(cairo_, c.r, c.g, c.b, c.a); }
    /// Sets a vertical gradient, from top to bottom.
    void gradient(double y0, double y1, std::initializer_list<std::pair<double, Color>> stops) const
    {
        cairo_pattern_t* pattern = cairo_pattern_create_linear(0, y0, 0, y1);
        for (const auto& [at, c] : stops) cairo_pattern_add_color_stop_rgba(pattern, at, c.r, c.g, c.b, c.a);
        cairo_set_source(cairo_, pattern);
        cairo_pattern_destroy(pattern);
    }
    void fill() const { cairo_fill(cairo_); }
    void stroke(double width) const
    {
        cairo_set_line_width(cairo_, width);
        cairo_stroke(cairo_);
    }

    // ---- Outlines in a rectangle, `inset` units from its edges
    void box(double w, double h, double inset) const
    {
        cairo_rectangle(cairo_, inset, inset, w - 2 * inset, h - 2 * inset);
    }
    void round(double w, double h, double inset, double radius) const
    {
        const double x0 = inset, y0 = inset, x1 = w - inset, y1 = h - inset, r = std::max(radius - inset, 0.1);
        cairo_new_sub_path(cairo_);
        cairo_arc(cairo_, x1 - r, y0 + r, r, -pi / 2, 0);
        cairo_arc(cairo_, x1 - r, y1 - r, r, 0, pi / 2);
        cairo_arc(cairo_, x0 + r, y1 - r, r, pi / 2, pi);
        cairo_arc(cairo_, x0 + r, y0 + r, r, pi, pi * 1.5);
        cairo_close_path(cairo_);
    }
    /// Adds the outline of a rectangle with concave corners to the current path.
    void notched(double w, double h, double inset, double radius) const
    {
        const double x0 = inset, y0 = inset, x1 = w - inset, y1 = h - inset, r = radius;
        cairo_new_sub_path(cairo_);
        cairo_arc_negative(cairo_, x0, y0, r, pi / 2, 0);
        cairo_arc_negative(cairo_, x1, y0, r, pi, pi / 2);
        cairo_arc_negative(cairo_, x1, y1, r, pi * 1.5, pi);
        cairo_arc_negative(cairo_, x0, y1, r, 0, -pi / 2);
        cairo_close_path(cairo_);
    }

private:
    cairo_t* cairo_;
};
