// Draws the shop images, the dragon of the lucky draw and the banners: make_shop content

#include "Pen.h"

#include <filesystem>
#include <functional>
#include <iostream>
#include <stdexcept>
#include <vector>

namespace
{
// Draws three PNG pictures with cairo: a dragon without a backdrop and two evening banners. main
// passes each drawing function to write, which owns the cairo surface and lends it out through a
// Pen. The drawing functions rely mostly on disc, shape, stroke and corners, and paint from back
// to front, so the order of calls decides what covers what. These helpers expect an empty path
// when they start. Positions are fixed numbers with y growing downwards, so there is no randomness
// in the result.
const Color brass = Color::rgb(0xC08F45), gold = Color::rgb(0xF2D69B), lacquer = Color::rgb(0xA83A2C),
            vermilion = Color::rgb(0xE24A36), jade = Color::rgb(0x7FC08A), bark = Color::rgb(0x4B3A2C),
            ink = Color::rgb(0x211915), night = Color::rgb(0x120E0C), paper = Color::rgb(0xF4EADA);

void write(const std::filesystem::path& file, int width, int height, const std::function<void(const Pen&)>& draw)
{
    create_directories(file.parent_path());
    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* const cairo = cairo_create(surface);
    // Round caps matter to the outlines: a wide dark stroke under a narrower coloured one then
    // leaves an even rim around the ends too, not just along the sides.
    cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
    draw(Pen(cairo));
    const cairo_status_t status = cairo_surface_write_to_png(surface, file.c_str());
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    // The status is kept and tested only now, so that both cairo objects are already released when
    // the exception leaves.
    if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error("Cannot write " + file.string());
}

struct Point
{
    double x, y;
};
// Needs an empty path, because cairo_arc would draw a line from an existing current point to the
// start of the circle.
void disc(const Pen& pen, Point at, double radius, Color color)
{
    cairo_arc(*pen, at.x, at.y, radius, 0, 2 * pi);
    pen.color(color);
    pen.fill();
}
/// Adds to the path of `pen` a smooth curve that passes through all `points`.
void curve(const Pen& pen, const std::vector<Point>& points, bool closed)
{
    const auto count = static_cast<int>(points.size());
    const auto at = [&](int i) {
        // A closed curve wraps around, so index -1 is the last point. An open curve repeats its
        // end points as their own neighbours. `points` must not be empty.
        return points[static_cast<size_t>(closed ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    cairo_move_to(*pen, points[0].x, points[0].y);
    // A closed curve has one segment more than an open one, the one back to the first point: four
    // points give four segments closed and three open.
    for (int i = 0; i < count - !closed; ++i) {
        const Point a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
        // Turns a Catmull-Rom segment from b to c into a Bézier segment. The tangent at each end
        // follows the line between its neighbours, which makes segments join without a kink. With
        // a (0, 0), b (6, 0), c (12, 6) and d (18, 6), the control points are (8, 1) and (10, 5).
        cairo_curve_to(*pen, b.x + (c.x - a.x) / 6, b.y + (c.y - a.y) / 6, c.x - (d.x - b.x) / 6, c.y - (d.y - b.y) / 6,
                       c.x, c.y);
    }
}
void shape(const Pen& pen, const std::vector<Point>& points, Color color, Color outline = bark, double width = 3)
{
    curve(pen, points, true);
    pen.color(color);
    // Keeps the path, which the outline below still needs. The outline is centred on the edge, so
    // half its width lies over the fill.
    cairo_fill_preserve(*pen);
    pen.color(outline);
    pen.stroke(width);
}
void stroke(const Pen& pen, const std::vector<Point>& points, double width, Color color)
{
    curve(pen, points, false);
    pen.color(color);
    pen.stroke(width);
}
void corners(const Pen& pen, const std::vector<Point>& points, Color color)
{
    // Without a current point, the first cairo_line_to acts as a move, so no separate start is
    // needed as long as the path is empty.
    for (const Point& point : points) cairo_line_to(*pen, point.x, point.y);
    cairo_close_path(*pen);
    pen.color(color);
    pen.fill();
}

// ---- The dragon of the lucky draw

constexpr int steps = 900;

/// Returns the point at `t` on the centre line of the dragon's body. `t` is 0 at the tail and 1 at the neck.
Point spine(double t)
{
    const double sway = std::sin(t * pi * 3.1 + 0.5);
    // The body waves sideways as well as up and down while it climbs to the right. The tail is at
    // about (91, 402) and the neck at about (880, 190). Values of `t` slightly outside 0 to 1 also
    // work, and back needs them at both ends.
    return {150 + 800 * t - 70 * std::sin(t * pi * 6.2 + 1), 330 + (150 - 40 * t) * sway - 60 * t};
}
// Returns the body's radius at `t`, not its full width: 6 at the tail, about 54 at 0.8 and 47.6 at
// the neck. The min holds the sine at its peak from 0.8 on, and the last term narrows the neck
// from 0.75. `t` must not be negative, since pow of a negative base with exponent 1.2 is not a
// number.
double thickness(double t)
{
    return 6 + 50 * std::pow(std::sin(std::min(1.0, t * 1.25) * pi / 2), 1.2) - 14 * std::max(0.0, t - 0.75) * 4 * 0.6;
}
/// Returns the unit normal of the dragon's centre line at `t`. The normal points out of the dragon's back.
Point back(double t)
{
    const Point a = spine(t - 0.002), b = spine(t + 0.002);
    const double length = std::hypot(b.x - a.x, b.y - a.y);
    // Turns the direction of travel by a quarter. Heading right, (1, 0), gives (0, -1), which is
    // up on the picture.
    return {(b.y - a.y) / length, -(b.x - a.x) / length};
}
// Returns the point at `distance` from the centre line: positive towards the back, negative
// towards the belly. Fins and scales use the positive side, belly and hips the negative one.
Point aside(double t, double distance)
{
    const Point at = spine(t), to = back(t);
    return {at.x + to.x * distance, at.y + to.y * distance};
}

void leg(const Pen& pen, double t, double length)
{
    const Point hip = aside(t, -thickness(t) * 0.4);
    const Point knee{hip.x - 34, hip.y + length * 0.55}, foot{hip.x + 16, hip.y + length};
    // The whole leg with its claws is first drawn dark and slightly larger, then in colour.
    // Outlining part by part would leave dark lines where claws and foot meet. Widths 34 and 28
    // leave a rim of 3.
    for (const bool isOutline : {true, false}) {
        const Color color = isOutline ? bark : mix(brass, lacquer, 0.15f);
        stroke(pen, {hip, knee, foot}, isOutline ? 34 : 28, color);
        for (int i = 0; i < 4; ++i) {
            // The claws fan out from nearly straight down (1.7) to just above the horizontal on
            // the right (-0.16).
            const double angle = 1.7 - 0.62 * i, x = std::cos(angle), y = std::sin(angle), grow = isOutline ? 3 : 0;
            corners(pen,
                    {{foot.x - y * (7 + grow), foot.y + x * (7 + grow)},
                     {foot.x + x * (38 + 2 * grow) + y * 6, foot.y + y * (38 + 2 * grow) - x * 6},
                     {foot.x + y * (7 + grow), foot.y - x * (7 + grow)}},
                    isOutline ? bark : gold);
        }
    }
}

void body(const Pen& pen)
{
    for (int i = 0; i < 30; ++i) { // back fins
        // The fin's base sits at 0.7 of the radius, inside the body, so the discs drawn later hide
        // it. Its tip lies 0.022 nearer the tail, which makes the fin lean backwards.
        const double t = 0.03 + i * 0.031, height = thickness(t) + 8 + 18 * std::sin(t * pi);
        corners(pen, {aside(t, thickness(t) * 0.7), aside(t - 0.022, height + 6), aside(t + 0.03, thickness(t) * 0.7)},
                i % 2 ? lacquer : vermilion);
    }
    // The dark discs need a complete pass of their own. If each were followed by its brass disc,
    // the next dark one would paint over that brass.
    for (int i = 0; i <= steps; ++i) disc(pen, spine(double(i) / steps), thickness(double(i) / steps) + 3, bark);
    for (int i = 0; i <= steps; ++i) disc(pen, spine(double(i) / steps), thickness(double(i) / steps), brass);
    for (int i = 0; i <= steps; ++i) { // belly
        const double t = double(i) / steps;
        // The belly strip reaches from 0.08 to 0.96 of the radius, so it stays inside the body.
        // Two of every 14 discs are dark, but the gold ones after them cover all except a thin
        // crescent on the tail side, which remains as a band.
        disc(pen, aside(t, -thickness(t) * 0.52), thickness(t) * 0.44, i % 14 < 2 ? bark : gold);
    }
    for (int i = 8; i < 110; ++i) { // scales
        const double t = i / 110.0, r = thickness(t);
        for (const double side : {0.05, 0.42, 0.78}) {
            // Moves the middle row by about half the spacing of 1/110, so that the scales are
            // staggered.
            const double shifted = t + (side == 0.42 ? 0.0045 : 0);
            const Point at = aside(shifted, r * side), to = back(shifted);
            // Adding a quarter turn to the normal gives the direction towards the head. The arc
            // then covers the half circle facing the tail.
            const double angle = std::atan2(to.y, to.x) + pi / 2;
            cairo_arc(*pen, at.x, at.y, r * 0.2, angle + pi * 0.5, angle + pi * 1.5);
            pen.color(mix(bark, brass, 0.25f));
            pen.stroke(1.6);
        }
    }
}

void tail(const Pen& pen)
{
    const Point end = spine(0);
    // Five tufts fan out to the left; `abs(i)` shortens the outer ones, from 62 units in the
    // middle to 46 at the edges. For -1, `i % 2` is -1, which still counts as true, so the colours
    // alternate on both sides.
    for (int i = -2; i <= 2; ++i)
        shape(pen,
              {{end.x + 10, end.y - 4},
               {end.x - 26, end.y - 16 + 14.0 * i},
               {end.x - 62 + 8 * std::abs(i), end.y - 26 + 26.0 * i},
               {end.x - 20, end.y + 2 + 12.0 * i}},
              i % 2 ? lacquer : vermilion, bark, 2);
}

/// Draws the dragon's head, facing right.
void head(const Pen& pen)
{
    const Point neck = spine(1);
    cairo_save(*pen);
    // From here to the restore, coordinates are relative to the neck, so the head follows if spine
    // changes. The scale enlarges line widths as well.
    cairo_translate(*pen, neck.x + 8, neck.y - 8);
    cairo_scale(*pen, 1.18, 1.18);
    for (int i = 0; i < 9; ++i) { // mane
        // The strands sweep from straight down, round the left side, to straight up. They come
        // first so that jaws and skull cover their roots.
        const double angle = pi * (0.52 + i * 0.125), x = std::cos(angle), y = std::sin(angle);
        const double length = 84 + 18 * (i % 2);
        shape(pen,
              {{x * 20 - y * 16, y * 20 + x * 16},
               {x * length * 0.6 - y * 18, y * length * 0.6 + x * 18},
               {x * length - 12, y * length - 14},
               {x * length * 0.5 + y * 12, y * length * 0.5 - x * 12},
               {x * 20 + y * 16, y * 20 - x * 16}},
              i % 2 ? vermilion : lacquer, bark, 2);
    }
    for (const double far : {14.0, 0.0}) { // horns
        const Color color = far > 0 ? mix(gold, bark, 0.35f) : gold;
        // Both branches get their outline before either gets its colour, so no dark line crosses
        // the fork.
        for (const bool isOutline : {true, false}) {
            stroke(pen, {{2 + far, -34}, {-16 + far, -72}, {-52 + far, -104}}, isOutline ? 15 : 10,
                   isOutline ? bark : color);
            stroke(pen, {{-14 + far, -68}, {-2 + far, -92}, {2 + far, -112}}, isOutline ? 11 : 6,
                   isOutline ? bark : color);
        }
    }
    // Open jaws
    shape(pen, {{-10, 22}, {40, 34}, {88, 46}, {104, 62}, {78, 68}, {30, 62}, {-14, 48}}, mix(brass, bark, 0.2f));
    shape(pen, {{10, 14}, {60, 18}, {92, 46}, {40, 42}, {6, 34}}, mix(lacquer, night, 0.45f), night, 1);
    shape(pen, {{24, 36}, {58, 32}, {86, 34}, {98, 26}, {80, 44}, {44, 46}}, vermilion, lacquer, 1);
    for (int i = 0; i < 4; ++i)
        corners(pen, {{50.0 + 13 * i, 47.0 + 2 * i}, {62.0 + 13 * i, 49.0 + 2 * i}, {57.0 + 13 * i, 34.0 + 3 * i}},
                paper);
    shape(pen,
          {{-34, -8},
           {-18, -40},
           {20, -46},
           {46, -30},
           {78, -26},
           {104, -38},
           {124, -26},
           {122, 0},
           {104, 14},
           {62, 16},
           {20, 22},
           {-20, 40}},
          brass);
    // The front tooth is a fang: its tip is 25 units below its base, against 13 for the others.
    for (int i = 0; i < 5; ++i)
        corners(pen,
                {{44.0 + 15 * i, 15.0 - i}, {56.0 + 15 * i, 14.0 - i}, {50.0 + 15 * i, (i == 4 ? 40.0 : 28.0) - i}},
                paper);
    shape(pen, {{-14, -34}, {14, -52}, {48, -40}, {36, -30}, {10, -32}}, vermilion, bark, 2); // brow
    shape(pen, {{10, -22}, {26, -32}, {42, -22}, {28, -14}}, paper, bark, 2);
    disc(pen, {29, -22}, 6, night);
    disc(pen, {31, -24}, 1.8, paper);
    disc(pen, {110, -20}, 5, bark);
    stroke(pen, {{-24, 10}, {0, 14}, {14, 4}, {10, -8}}, 3, bark);
    // Whiskers and beard
    for (const double far : {0.0, 1.0})
        for (const bool isOutline : {true, false})
            stroke(pen, {{114, -6}, {146, 14 - 26 * far}, {160, 56 - 60 * far}, {196, 60 - 84 * far}},
                   isOutline ? 7 : 3.5, isOutline ? bark : gold);
    for (int i = 0; i < 4; ++i)
        shape(pen,
              {{20.0 + 18 * i, 60},
               {16.0 + 17 * i, 84},
               {-2.0 + 18 * i, 104.0 - 5 * i},
               {8.0 + 17 * i, 78},
               {8.0 + 18 * i, 58}},
              i % 2 ? vermilion : lacquer, bark, 2);
    cairo_restore(*pen);
}

// The order gives the depth: two legs behind the body, then tail and body, then two legs in front.
// The head comes last and covers the end of the neck.
void dragon(const Pen& pen)
{
    leg(pen, 0.30, 92);
    leg(pen, 0.80, 96);
    tail(pen);
    body(pen);
    leg(pen, 0.36, 100);
    leg(pen, 0.87, 104);
    head(pen);
}

// ---- Banners for costumes, in an evening scene

void lantern(const Pen& pen, Point at, double size)
{
    // The glow is eight faint discs, from 2.76 down to 1.22 times the size. They add up towards
    // the middle, to about a quarter opacity where all eight overlap and 3.5 percent at the rim.
    for (int i = 8; i > 0; --i) disc(pen, at, size * (1 + 0.22 * i), Color{1, 0.72f, 0.35f, 0.035f});
    stroke(pen, {{at.x, at.y - size * 1.9}, {at.x, at.y + size * 1.5}}, size * 0.06, bark);
    cairo_save(*pen);
    cairo_translate(*pen, at.x, at.y);
    cairo_scale(*pen, 1, 0.82);
    disc(pen, {0, 0}, size, vermilion);
    disc(pen, {0, 0}, size * 0.62, mix(vermilion, gold, 0.35f));
    disc(pen, {0, 0}, size * 0.26, mix(vermilion, gold, 0.7f));
    cairo_restore(*pen);
    // The bands are drawn after the restore, in unflattened units. At 0.84 they sit on the top and
    // bottom of the body, whose half height is 0.82.
    for (const double y : {-0.84, 0.84})
        stroke(pen, {{at.x - size * 0.3, at.y + y * size}, {at.x + size * 0.3, at.y + y * size}}, size * 0.16, gold);
    for (int i = -1; i <= 1; ++i)
        stroke(pen, {{at.x, at.y + size}, {at.x + i * size * 0.16, at.y + size * 1.6}}, size * 0.07, gold);
}

void hills(const Pen& pen, double width, double height, Color sky, Color far)
{
    pen.gradient(0, height, {{0, mix(sky, night, 0.45f)}, {0.7, mix(far, gold, 0.12f)}, {1, far}});
    cairo_paint(*pen);
    // Each ridge is filled down to the bottom edge, so the later, lower ones overlap those behind.
    // At a height of 400 their base lines are 200, 252 and 304.
    for (int row = 0; row < 3; ++row) {
        cairo_move_to(*pen, 0, height);
        for (double x = 0; x <= width; x += 4)
            cairo_line_to(*pen, x,
                          height * (0.5 + 0.13 * row) - 30 * std::sin(x / 130 * (1 + 0.3 * row) + row * 2) -
                              9 * std::sin(x / 31 + row));
        cairo_line_to(*pen, width, height);
        cairo_close_path(*pen);
        pen.color(mix(mix(sky, far, 0.35f), ink, 0.3f + 0.25f * static_cast<float>(row)));
        pen.fill();
    }
}

/// Draws a person in a long robe, standing at `feet`. At a scale of 1, the person is about 200 units high; a negative scale
/// mirrors the person.
void figure(const Pen& pen, Point feet, double scale, Color robe, bool hasHat)
{
    cairo_save(*pen);
    cairo_translate(*pen, feet.x, feet.y);
    // Only x takes the sign. A negative y scale would turn the person upside down.
    cairo_scale(*pen, scale, std::abs(scale));
    const Color dark = mix(robe, ink, 0.4f);
    if (!hasHat)
        shape(pen, {{-14, -176}, {-22, -140}, {-30, -92}, {-16, -98}, {0, -140}, {6, -176}}, night, night, 1); // hair
    // The rear sleeve goes under the robe and the front sleeve over it.
    shape(pen, {{-14, -146}, {-48, -104}, {-70, -72}, {-50, -58}, {-24, -92}}, dark);
    shape(pen, {{-15, -150}, {-20, -96}, {-44, -4}, {-10, 2}, {26, 2}, {44, -6}, {20, -96}, {16, -150}}, robe);
    corners(pen, {{-3, -150}, {8, -150}, {10, -94}, {22, 0}, {2, 0}, {-2, -94}}, mix(robe, gold, 0.55f));
    corners(pen, {{-20, -106}, {20, -106}, {21, -92}, {-21, -92}}, gold);
    shape(pen, {{12, -146}, {44, -112}, {74, -100}, {64, -72}, {36, -82}, {16, -100}}, robe);
    disc(pen, {74, -90}, 6, Color::rgb(0xE8C3A0));
    disc(pen, {0, -168}, 15, Color::rgb(0xE8C3A0));
    shape(pen, {{-16, -166}, {-14, -182}, {0, -187}, {14, -182}, {13, -174}, {0, -177}, {-8, -160}}, night, night, 1);
    if (hasHat) {
        corners(pen, {{-44, -168}, {0, -204}, {44, -168}, {0, -174}}, mix(gold, brass, 0.5f));
        stroke(pen, {{-44, -168}, {0, -173}, {44, -168}}, 2.5, bark);
    } else {
        disc(pen, {-2, -190}, 7, night);
        stroke(pen, {{-16, -194}, {12, -188}}, 2.5, gold);
    }
    cairo_restore(*pen);
}

// The figures and lanterns of both banners are placed by fixed numbers within this size, so a
// change here means moving them too.
constexpr int bannerWidth = 860, bannerHeight = 400;

void festival(const Pen& pen)
{
    hills(pen, bannerWidth, bannerHeight, Color::rgb(0x3A1A1C), Color::rgb(0x8A4A3A));
    // The lanterns hang 125 apart on a wavy line, with sizes 22, 27 and 32 in turn.
    for (int i = 0; i < 7; ++i) lantern(pen, {60.0 + 125 * i, 64 + 22 * std::sin(i * 1.3)}, 22 + 5 * (i % 3));
    figure(pen, {590, 384}, 1.3, lacquer, false);
    figure(pen, {760, 384}, -1.22, Color::rgb(0x3F6478), false);
}

void rain(const Pen& pen)
{
    hills(pen, bannerWidth, bannerHeight, Color::rgb(0x141D36), Color::rgb(0x3F5478));
    figure(pen, {640, 384}, 1.35, mix(jade, bark, 0.45f), true);
    lantern(pen, {748, 296}, 17);
    pen.color({1, 1, 1, 0.16f});
    for (int i = 0; i < 240; ++i) {
        // Multiplying and taking the remainder scatters the drops in a repeatable way: drop 1
        // starts at (197, 331), drop 5 at (65, 55). The extra 60 lets drops start beyond the right
        // edge, since they lean to the left.
        const double x = (i * 197) % (bannerWidth + 60), y = (i * 331) % bannerHeight;
        cairo_move_to(*pen, x, y);
        cairo_line_to(*pen, x - 7, y + 24);
    }
    // One stroke for all the drops keeps their opacity even where they cross.
    pen.stroke(1.6);
}
} // namespace

int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "make_shop FOLDER\n  FOLDER  where the pictures go: content\n";
        return 1;
    }
    const std::filesystem::path folder = arguments[1];
    // The size has to fit the dragon's fixed coordinates: the longest whisker ends near x = 1119,
    // which is 880 + 8 + 196 * 1.18.
    write(folder / "UI/Parts/Dragon.png", 1180, 620, dragon);
    write(folder / "_ExtraBundles/ShopBanner/festival.png", bannerWidth, bannerHeight, festival);
    write(folder / "_ExtraBundles/ShopBanner/rain.png", bannerWidth, bannerHeight, rain);
}
