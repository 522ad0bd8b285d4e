// Draws the dungeon images for the dungeon windows: make_dungeons content/UI/Parts

#include "Scenery.h"

#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <stdexcept>

namespace
{
// Palette shared by the scenes, which mix these colours with their own. `night` mostly serves for
// silhouettes close to the viewer, `ink` for darkening other colours.
const Color night = Color::rgb(0x120E0C), ink = Color::rgb(0x211915), bark = Color::rgb(0x4B3A2C),
            brass = Color::rgb(0xC08F45), gold = Color::rgb(0xF2D69B), paper = Color::rgb(0xF4EADA),
            lacquer = Color::rgb(0xA83A2C), vermilion = Color::rgb(0xE24A36);

// A window shows the whole image beside its panel; a card in a list shows only the middle.
constexpr int width = 680, height = 590, cardHeight = 566;
// 340. Symmetric parts are drawn in a loop as middle + side * distance, with -1 and 1 for `side`.
constexpr double middle = width / 2.0;

// ---- Shapes

void disc(const Pen& pen, double x, double y, double radius, Color color)
{
    // Without a new sub-path, cairo_arc would connect a current point left over from before with
    // the start of the circle. Callers get ellipses by scaling the context around this call.
    cairo_new_sub_path(*pen);
    cairo_arc(*pen, x, y, radius, 0, 2 * pi);
    pen.color(color);
    pen.fill();
}
// Takes two corners instead of a corner and a size: y from 392 to 470 gives a box 78 units high.
void box(const Pen& pen, double x0, double y0, double x1, double y1, Color color)
{
    cairo_rectangle(*pen, x0, y0, x1 - x0, y1 - y0);
    pen.color(color);
    pen.fill();
}
void area(const Pen& pen, std::initializer_list<Point> points, Color color)
{
    // The first cairo_line_to acts as a move, as there is no current point. This requires an empty
    // path on entry, which holds because fill and stroke clear the path after drawing.
    for (const Point& point : points) cairo_line_to(*pen, point.x, point.y);
    cairo_close_path(*pen);
    pen.color(color);
    pen.fill();
}
// Draws an open line through the points, which also needs an empty path on entry. The thickness is
// in units of the current transformation: 0.02 in a context scaled by 160 becomes 3.2 units of the
// image.
void line(const Pen& pen, std::initializer_list<Point> points, double thickness, Color color)
{
    for (const Point& point : points) cairo_line_to(*pen, point.x, point.y);
    pen.color(color);
    pen.stroke(thickness);
}

/// Background: a sky with fading hills. `ground` is the y coordinate at which the gradient of the sky ends.
struct Air
{
    // `high` is the colour at the upper edge and `low` the one at the ground. Hills are mixed from
    // `low` and `hills`, so distant rows fade into the sky.
    Color high, low, hills;
    // Seed of the farthest row of hills; the rows in front of it use the next numbers.
    unsigned seed;
    // Also determines the height of the hills, whose farthest row is based 110 units above it.
    double ground = 470;
};
void paint(const Pen& pen, const Air& air)
{
    pen.gradient(0, air.ground, {{0, air.high}, {1, air.low}});
    // Paints everything within the clip and not just the sky. Below the ground, the gradient
    // continues with its last colour, so no part of the image is left unpainted. It has to come
    // first, as it covers whatever was there.
    cairo_paint(*pen);
}
// Draws the rows from far to near, each over the one before. For a ground of 470, the outlines lie
// between 360 and 250, 410 and 316, and 460 and 382, while the share of the hills' colour grows
// from 0.4 over 0.68 to 0.96. Just the nearest row gets treetops. With fewer rows the near ones
// are left out, so the scene stays paler.
void hills(const Pen& pen, const Air& air, int rows = 3)
{
    for (int row = 0; row < rows; ++row) {
        const double low = air.ground - 110 + 50 * row;
        ridge(pen, width, height, low, low - 110 + 16 * row, row == rows - 1 ? 14 : 0,
              air.seed + static_cast<unsigned>(row), mix(air.low, air.hills, 0.4f + 0.28f * static_cast<float>(row)));
    }
}
/// Draws thin, long clouds.
void mist(const Pen& pen, double y, Color color, unsigned seed)
{
    // A fixed seed gives the same clouds in each run. The numbers are taken in the order of the
    // declarations below, so exchanging two of them changes the picture.
    std::mt19937 random(seed);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 7; ++i) {
        const double x = any(random) * width, length = 120 + any(random) * 220, at = y + any(random) * 44;
        cairo_save(*pen);
        cairo_translate(*pen, x, at);
        // Turns the circle of radius 1 into an ellipse 120 to 340 units long and 10 to 22 units
        // high. The transformation is restored for each cloud, otherwise they would add up.
        cairo_scale(*pen, length / 2, 5 + any(random) * 6);
        disc(pen, 0, 0, 1, color);
        cairo_restore(*pen);
    }
}
void pine(const Pen& pen, double x, double ground, double size, Color color)
{
    box(pen, x - size * 0.03, ground - size * 0.3, x + size * 0.03, ground, color);
    for (int i = 0; i < 4; ++i) {
        const double y = ground - size * (0.16 + 0.2 * i), half = size * (0.27 - 0.055 * i);
        area(pen, {{x - half, y}, {x, y - size * 0.32}, {x + half, y}}, color);
    }
}
// Draws a hanging lantern centred on the given point. Its cord goes from 1.1 times the size above
// to 1.3 below, so a lantern of size 17 at y = 392 hangs from about 373. The cord is drawn first
// and the body covers its middle.
void lantern(const Pen& pen, double x, double y, double size)
{
    line(pen, {{x, y - size * 1.1}, {x, y + size * 1.3}}, size * 0.1, brass);
    cairo_save(*pen);
    cairo_translate(*pen, x, y);
    cairo_scale(*pen, size * 0.56, size * 0.66);
    disc(pen, 0, 0, 1, vermilion);
    disc(pen, 0, 0.1, 0.6, mix(vermilion, gold, 0.55f));
    cairo_restore(*pen);
    // The caps follow after the restore, as their coordinates are those of the image and not of
    // the ellipse.
    box(pen, x - size * 0.3, y - size * 0.72, x + size * 0.3, y - size * 0.58, brass);
    box(pen, x - size * 0.3, y + size * 0.58, x + size * 0.3, y + size * 0.72, brass);
}
// Draws a pole as high as `size`, with its foot at the given point, and a cloth to the right of
// it. The cloth covers the heights from 0.42 to 0.92 of the size; its fourth point, at 0.5, cuts a
// notch into the lower edge.
void banner(const Pen& pen, double x, double ground, double size, Color cloth)
{
    line(pen, {{x, ground}, {x, ground - size}}, 4, bark);
    line(pen, {{x - 4, ground - size * 0.94}, {x + size * 0.24, ground - size * 0.94}}, 3, bark);
    area(pen,
         {{x + 4, ground - size * 0.92},
          {x + size * 0.22, ground - size * 0.92},
          {x + size * 0.22, ground - size * 0.42},
          {x + size * 0.13, ground - size * 0.5},
          {x + 4, ground - size * 0.42}},
         cloth);
}
// Draws three flames with a common foot, from the largest to the smallest, so that the brighter
// ones remain visible inside the others. For a size of 58 they are 58, about 38 and about 20 units
// high.
void flame(const Pen& pen, double x, double ground, double size)
{
    for (const auto& [scale, color] :
         {std::pair(1.0, vermilion), std::pair(0.66, mix(vermilion, gold, 0.5f)), std::pair(0.34, gold)})
    {
        const double s = size * scale;
        cairo_move_to(*pen, x, ground);
        cairo_curve_to(*pen, x - s * 0.5, ground - s * 0.1, x - s * 0.3, ground - s * 0.5, x - s * 0.05, ground - s);
        cairo_curve_to(*pen, x + s * 0.02, ground - s * 0.7, x + s * 0.6, ground - s * 0.4, x, ground);
        pen.color(color);
        pen.fill();
    }
}
/// Draws stairs towards the viewer.
void stairs(const Pen& pen, double x, double top, double bottom, double topWidth, double bottomWidth, Color light,
            Color dark)
{
    constexpr int steps = 9;
    for (int i = 0; i < steps; ++i) {
        // The square makes the steps higher towards the viewer. Between 436 and 590, the first is
        // about 3 units high and the last about 31. For the last one t1 is 9.4 / 9.4 = 1, so the
        // stairs end exactly at `bottom`.
        const auto at = [&](double t) { return top + (bottom - top) * t * t; };
        const double t0 = (i + 0.4) / (steps + 0.4), t1 = (i + 1.4) / (steps + 0.4);
        const double half = (topWidth + (bottomWidth - topWidth) * t1) / 2, y0 = at(t0), y1 = at(t1);
        box(pen, x - half, y0, x + half, y1, dark);
        // The upper 45 % of the step is its lit tread, drawn over the dark box of which the rest
        // remains as the riser.
        box(pen, x - half, y0, x + half, y0 + (y1 - y0) * 0.45, light);
    }
}
// The bird is described in units of its size, with its feet at y = 0 and negative y upwards. It
// looks to the right; a negative horizontal scale mirrors it.
void crane(const Pen& pen, double x, double ground, double size, bool looksLeft)
{
    cairo_save(*pen);
    cairo_translate(*pen, x, ground);
    cairo_scale(*pen, looksLeft ? -size : size, size);
    line(pen, {{-0.02, 0}, {0, -0.42}}, 0.02, ink);
    line(pen, {{0.08, 0}, {0.04, -0.2}, {0.06, -0.42}}, 0.02, ink);
    // Body, neck and head are one outline that returns to its first point. It comes after the legs
    // to cover their upper ends, and before the dark tail, the beak and the crown, which lie on
    // top.
    cairo_move_to(*pen, -0.34, -0.36);
    cairo_curve_to(*pen, -0.2, -0.62, 0.1, -0.62, 0.2, -0.52);
    cairo_curve_to(*pen, 0.34, -0.6, 0.16, -0.84, 0.28, -0.94);
    cairo_line_to(*pen, 0.33, -0.9);
    cairo_curve_to(*pen, 0.26, -0.8, 0.44, -0.56, 0.22, -0.44);
    cairo_curve_to(*pen, 0.08, -0.34, -0.12, -0.36, -0.34, -0.36);
    pen.color(paper);
    pen.fill();
    area(pen, {{-0.42, -0.3}, {-0.1, -0.5}, {-0.16, -0.36}}, ink);
    disc(pen, 0.3, -0.92, 0.045, paper);
    area(pen, {{0.32, -0.95}, {0.47, -0.89}, {0.32, -0.89}}, brass);
    area(pen, {{0.26, -0.95}, {0.34, -0.97}, {0.32, -0.93}}, vermilion);
    cairo_restore(*pen);
}
// Draws five birds, 34 units apart, with the first at `x`. The third one is highest, at `y`; its
// neighbours are 12 and the outer ones 24 units lower, which forms a wedge.
void birds(const Pen& pen, double x, double y, Color color)
{
    for (int i = 0; i < 5; ++i) {
        const double at = x + 34 * i, h = y + 12 * std::abs(i - 2);
        cairo_move_to(*pen, at - 9, h - 3);
        cairo_curve_to(*pen, at - 5, h - 6, at - 2, h - 3, at, h);
        cairo_curve_to(*pen, at + 2, h - 3, at + 5, h - 6, at + 9, h - 3);
        pen.color(color);
        pen.stroke(2);
    }
}
// Draws a dark strip of ground up to the lower edge. Scenes that use it call it last, so that it
// hides the feet of what stands behind. With the default values its outline lies between 563 and
// 537, and treetops add at most half of `rough`, thus 11 units.
void foreground(const Pen& pen, unsigned seed, double top = 545, double rough = 22)
{
    ridge(pen, width, height, top + 18, top - 8, rough, seed, mix(night, ink, 0.5f));
}

// ---- Dungeons

void goldMine(const Pen& pen)
{
    // No ground is given, so it is 470.
    const Air air{Color::rgb(0x4A2E26), Color::rgb(0xC98A4B), Color::rgb(0x5A3626), 21};
    const Color rock = Color::rgb(0x57392A), dark = Color::rgb(0x3A261D);
    paint(pen, air);
    disc(pen, 520, 150, 62, Color::rgb(0xF0C27A));
    hills(pen, air, 2);
    area(pen,
         {{40, 590},
          {90, 420},
          {150, 300},
          {214, 250},
          {262, 158},
          {330, 92},
          {392, 140},
          {440, 236},
          {516, 292},
          {580, 430},
          {650, 590}},
         rock);
    // The first six points repeat the right side of the rock from its peak, so that the shadow
    // ends at the outline. A change to one of the lists needs the same change in the other.
    area(pen,
         {{330, 92}, {392, 140}, {440, 236}, {516, 292}, {580, 430}, {650, 590}, {440, 590}, {410, 380}, {372, 250}},
         dark);
    std::mt19937 random(5);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 34; ++i) { // veins of gold
        const double x = 200 + any(random) * 280, y = 190 + any(random) * 170, s = 2 + any(random) * 5;
        // Leaves out veins beside the mountain, which gets wider downwards: at y = 190 they may be
        // 50 units from the middle, at y = 360 they may be 135. A vein that is left out takes no
        // number for its colour, so changing this condition also changes the veins after it.
        if (std::abs(x - middle) > (y - 90) * 0.5) continue;
        area(pen, {{x - s, y}, {x, y - s * 0.8}, {x + s, y}, {x, y + s * 0.8}},
             mix(brass, gold, static_cast<float>(any(random))));
    }
    area(pen, {{250, 500}, {262, 372}, {300, 336}, {380, 336}, {418, 372}, {430, 500}}, night);
    // A faint light deep inside the dark entrance.
    area(pen, {{292, 500}, {300, 420}, {380, 420}, {388, 500}}, mix(night, brass, 0.22f));
    // The props lean inwards, from 96 units beside the middle at the foot to 84 at the top. The
    // beam drawn next reaches down to 362 and covers their upper ends at 356.
    for (const double side : {-1.0, 1.0})
        area(pen,
             {{middle + side * 96, 506},
              {middle + side * 84, 356},
              {middle + side * 66, 356},
              {middle + side * 76, 506}},
             bark);
    area(pen, {{238, 336}, {442, 336}, {436, 362}, {244, 362}}, mix(bark, brass, 0.2f));
    for (const double x : {272.0, 408.0}) lantern(pen, x, 392, 17);
    // The floor rises to at most 496 and hides the lower edge of the entrance. Rails, sleepers and
    // cart follow, since they lie on it.
    ridge(pen, width, height, 520, 496, 0, 4, mix(dark, ink, 0.5f));
    for (const double side : {-1.0, 1.0}) line(pen, {{middle + side * 16, 486}, {middle + side * 74, 590}}, 4, brass);
    for (int i = 0; i < 6; ++i) {
        // Sleepers get longer, thicker and farther apart towards the viewer, in step with the
        // spreading rails. The first has t = 0.02, so it is at y = 492 and 47 units long; the last
        // has t = 0.88 and is at 576 with a length of 160.
        const double t = std::pow((i + 0.5) / 6, 1.5), half = 22 + 66 * t, y = 490 + 98 * t;
        line(pen, {{middle - half, y}, {middle + half, y}}, 3 + 5 * t, bark);
    }
    // The heap of gold is a flat arc of eleven discs, highest at the sixth. The cart is drawn
    // after it and hides the lower halves, so the gold seems to lie inside.
    for (int i = 0; i < 11; ++i)
        disc(pen, 312 + 5.6 * i, 470 - 8 * std::sin((i + 1) * pi / 12) - (i % 2) * 4, 7.5, i % 3 ? brass : gold);
    area(pen, {{298, 470}, {382, 470}, {372, 514}, {308, 514}}, Color::rgb(0x6B5340));
    area(pen, {{298, 470}, {382, 470}, {380, 479}, {300, 479}}, brass);
    for (const double x : {322.0, 358.0}) {
        disc(pen, x, 516, 10, ink);
        disc(pen, x, 516, 4, brass);
    }
}

void trainingGround(const Pen& pen)
{
    // The ground at 440 is hidden by the wall, which stands in front of the hills.
    const Air air{Color::rgb(0x3B2A3E), Color::rgb(0xD59A7C), Color::rgb(0x4C3340), 31, 440};
    const Color wood = Color::rgb(0x7A573B), wall = Color::rgb(0x4A3434);
    paint(pen, air);
    disc(pen, middle, 236, 96, Color::rgb(0xF5CFA0));
    birds(pen, 420, 110, wall);
    hills(pen, air, 2);
    box(pen, 0, 392, width, 470, wall);
    box(pen, 0, 384, width, 394, mix(wall, night, 0.5f));
    // A row of round tiles along the wall, 22 units apart and 14 wide. Starting at 8, they cover
    // the whole width.
    for (int x = 8; x < width; x += 22) disc(pen, x, 394, 7, mix(wall, night, 0.5f));
    for (const double side : {-1.0, 1.0})
        box(pen, middle + side * 62 - 9, 286, middle + side * 62 + 9, 470, mix(lacquer, ink, 0.35f));
    box(pen, 284, 330, 396, 470, mix(air.low, ink, 0.35f));
    box(pen, 262, 306, 418, 330, mix(lacquer, ink, 0.45f));
    box(pen, 306, 309, 374, 327, mix(brass, ink, 0.15f));
    // Drawn after the posts of the gate, whose upper ends at 286 disappear behind the roof between
    // 306 and 260.
    roof(pen, middle, 306, 232, 130, 46, mix(ink, air.hills, 0.3f));
    // The sand starts at 465 and so covers the lower edge of wall and gate at 470.
    pen.gradient(465, height, {{0, Color::rgb(0xA8785A)}, {1, Color::rgb(0x5A3C33)}});
    cairo_rectangle(*pen, 0, 465, width, height - 465);
    pen.fill();
    banner(pen, 120, 490, 230, lacquer);
    banner(pen, 536, 490, 230, lacquer);
    // Draws a training dummy in units of its height, with its foot at the origin and y = -1 at the
    // top.
    const auto dummy = [&](double x, double ground, double size) {
        cairo_save(*pen);
        cairo_translate(*pen, x, ground);
        cairo_scale(*pen, size, size);
        // Flattens the shadow to a fifth of its width. The scale by 5 after it restores the
        // proportions, as 0.2 * 5 = 1, without another pair of save and restore.
        cairo_scale(*pen, 1, 0.2);
        disc(pen, 0.06, 0, 0.3, black(0.3f));
        cairo_scale(*pen, 1, 5);
        cairo_set_line_cap(*pen, CAIRO_LINE_CAP_ROUND);
        // The arms start at the centre line. They come before the post, which then hides their
        // inner ends.
        for (const auto& [from, to] :
             {std::pair(Point{0, -0.74}, Point{0.36, -0.82}), std::pair(Point{0, -0.66}, Point{-0.36, -0.74}),
              std::pair(Point{0, -0.46}, Point{0.3, -0.44}), std::pair(Point{0, -0.26}, Point{-0.26, -0.1})})
            line(pen, {from, to}, 0.055, mix(wood, gold, 0.15f));
        cairo_set_line_cap(*pen, CAIRO_LINE_CAP_BUTT);
        box(pen, -0.1, -1, 0.1, 0, wood);
        box(pen, 0.03, -1, 0.1, 0, mix(wood, ink, 0.35f));
        for (const double y : {-0.92, -0.56, -0.14}) box(pen, -0.11, y, 0.11, y + 0.05, mix(lacquer, ink, 0.1f));
        cairo_restore(*pen);
    };
    dummy(236, 512, 96);
    dummy(452, 512, 96);
    // The nearest dummy is the largest and has the lowest foot, so it is drawn last.
    dummy(middle, 558, 168);
}

void hallOfMasters(const Pen& pen)
{
    const Air air{Color::rgb(0x2B1618), Color::rgb(0xB4573C), Color::rgb(0x3A1D1C), 41, 430};
    const Color tiles = Color::rgb(0x2C1B1A), pillar = Color::rgb(0x8E3527), back = Color::rgb(0x4A2620);
    paint(pen, air);
    disc(pen, middle, 150, 120, Color::rgb(0xE89A5B));
    hills(pen, air, 2);
    // The building is drawn from the back to the front, with the upper storey first. The lower
    // roof reaches from 306 up to 236 and so covers the foot of this storey at 250.
    box(pen, 226, 196, 454, 250, back);
    for (int i = 0; i < 7; ++i) box(pen, 236 + i * 33, 200, 246 + i * 33, 250, pillar);
    roof(pen, middle, 204, 330, 150, 78, tiles);
    // Lies on the ridge of the roof: 204 - 78 = 126, and a ridge 150 wide goes from 265 to 415. If
    // the roof moves, this line and the two knobs have to follow.
    line(pen, {{264, 126}, {416, 126}}, 6, brass);
    for (const double side : {-1.0, 1.0}) disc(pen, middle + side * 78, 122, 8, brass);
    box(pen, 150, 300, 530, 436, back);
    box(pen, 300, 318, 380, 436, mix(gold, brass, 0.3f));
    line(pen, {{340, 318}, {340, 436}}, 3, back);
    // The pillars leave out the door between 300 and 380: the inner two end at 296 and begin at
    // 384.
    for (const double x : {162.0, 226.0, 288.0, 392.0, 454.0, 518.0}) {
        box(pen, x - 8, 300, x + 8, 436, pillar);
        box(pen, x - 11, 424, x + 11, 438, mix(brass, ink, 0.3f));
    }
    roof(pen, middle, 306, 500, 268, 70, tiles);
    box(pen, 296, 262, 384, 296, mix(brass, ink, 0.2f));
    box(pen, 301, 267, 379, 291, lacquer);
    for (const double x : {257.0, 423.0, 194.0, 486.0}) lantern(pen, x, 342, 17);
    box(pen, 110, 436, 570, 456, Color::rgb(0x6D4A3D));
    area(pen, {{0, 456}, {680, 456}, {680, 590}, {0, 590}}, Color::rgb(0x3A2622));
    // Starts at the upper edge of the terrace and is drawn over terrace and courtyard.
    stairs(pen, middle, 436, 590, 130, 330, Color::rgb(0x93664F), Color::rgb(0x5C3D33));
    // Two fire bowls beside the stairs. The flame starts at 501, just below the rim of the bowl at
    // 500, and so seems to burn in it.
    for (const double side : {-1.0, 1.0}) {
        const double x = middle + side * 196;
        box(pen, x - 26, 508, x + 26, 560, Color::rgb(0x55392F));
        box(pen, x - 32, 500, x + 32, 510, Color::rgb(0x7A5443));
        flame(pen, x, 501, 58);
    }
}

void herbGarden(const Pen& pen)
{
    // The ground at 420 lets the three rows of hills end above the meadow, which starts at 452.
    const Air air{Color::rgb(0x33504C), Color::rgb(0xE3C793), Color::rgb(0x3A5A48), 51, 420};
    paint(pen, air);
    disc(pen, 236, 180, 60, Color::rgb(0xFBEBC4));
    // Steep rocks, given by centre, top and half width, with a foot one and a half times as wide.
    // They are drawn before the mist and the hills, so their straight lower edge at 440 does not
    // show.
    for (const auto& [x, top, half] :
         {std::tuple(90.0, 150.0, 74.0), std::tuple(428.0, 84.0, 92.0), std::tuple(600.0, 190.0, 66.0)})
    {
        cairo_move_to(*pen, x - half * 1.5, 440);
        cairo_curve_to(*pen, x - half * 0.7, 380, x - half * 0.8, top, x, top);
        cairo_curve_to(*pen, x + half * 0.8, top, x + half * 0.6, 370, x + half * 1.5, 440);
        pen.color(mix(air.low, air.hills, 0.55f));
        pen.fill();
    }
    mist(pen, 300, air.low.withAlpha(0.55f), 3);
    hills(pen, air);
    pen.gradient(440, height, {{0, Color::rgb(0x5E7F55)}, {1, Color::rgb(0x2B3F30)}});
    cairo_rectangle(*pen, 0, 452, width, height - 452);
    pen.fill();
    // The stream is 20 units wide at the far end and 200 at the lower edge, with opposite curves
    // on both banks.
    cairo_move_to(*pen, 372, 452);
    cairo_curve_to(*pen, 300, 480, 470, 500, 300, 590);
    cairo_line_to(*pen, 500, 590);
    cairo_curve_to(*pen, 560, 510, 380, 490, 392, 452);
    pen.color(Color::rgb(0xC6D3B8));
    pen.fill();
    std::mt19937 random(9);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 60; ++i) {
        // The root puts more plants near the viewer, and t grows with i, so near plants are drawn
        // over distant ones. At i = 30, t is at least 0.71, which means y of about 550 and a
        // height of about 19.
        const double t = std::sqrt((i + any(random)) / 60), y = 462 + 124 * t, x = any(random) * width, s = 6 + 18 * t;
        const double stream = 372 + 60 * std::sin((y - 452) * 0.02);
        // Leaves the stream free of plants. A sine replaces its curves, and the margin is wide
        // enough for the difference: at t = 1 the centre is about 399 and the free range 275 to
        // 523, while the water goes from 300 to 500.
        if (std::abs(x - stream) < 34 + 90 * t) continue;
        for (const double lean : {-0.5, 0.0, 0.5})
            line(pen, {{x, y}, {x + lean * s, y - s}}, 1.5 + t * 1.5, mix(Color::rgb(0x86A86A), ink, 0.2f));
        // Plants with an odd number bloom, alternating between pink (1, 5, 9) and gold (3, 7, 11).
        if (i % 2) disc(pen, x, y - s * 1.1, 2 + 3.5 * t, i % 4 == 1 ? Color::rgb(0xE7B7C4) : gold);
    }
    crane(pen, 300, 548, 160, false);
    crane(pen, 440, 516, 112, true);
}

void endlessTower(const Pen& pen)
{
    const Air air{Color::rgb(0x141B30), Color::rgb(0x6E6A8C), Color::rgb(0x262A40), 61, 520};
    paint(pen, air);
    std::mt19937 random(7);
    std::uniform_real_distribution<double> any(0, 1);
    // The stars come before the moon and the hills, which cover those behind them.
    for (int i = 0; i < 90; ++i)
        disc(pen, any(random) * width, any(random) * 330, 0.6 + any(random), paper.withAlpha(0.7f));
    disc(pen, middle, 150, 104, Color::rgb(0xEFE3C8));
    disc(pen, 372, 122, 16, Color::rgb(0xDDCDAE));
    disc(pen, 306, 184, 22, Color::rgb(0xDDCDAE));
    hills(pen, air, 2);
    const Color stone = Color::rgb(0x1E2036);
    // The tower grows upwards from 560: `y` is the foot of the next storey and `half` its half
    // width. The storeys are 40 to 25.6 units high, together 328, and each adds 9 units for its
    // roof, so `y` ends at 560 - 328 - 90 = 142, where the spire starts.
    double y = 560, half = 62;
    for (int storey = 0; storey < 10; ++storey, half *= 0.9) {
        const double h = 40 - 1.6 * storey;
        box(pen, middle - half, y - h, middle + half, y, stone);
        // Three windows per storey. In the storeys 1, 4 and 7 the outer two have the colour of the
        // wall and cannot be seen.
        for (const double x : {-0.55, 0.0, 0.55})
            box(pen, middle + x * half - half * 0.1, y - h * 0.66, middle + x * half + half * 0.1, y - h * 0.14,
                storey % 3 == 1 && x != 0 ? stone : mix(gold, brass, 0.3f));
        y -= h;
        // The roof starts 5 units below the top of its storey and is 19 high, so its ridge is 14
        // above it. The next storey begins 9 above, 5 units within the roof, which leaves no gap.
        roof(pen, middle, y + 5, half * 3, half * 1.7, 19, mix(stone, night, 0.4f));
        y -= 9;
    }
    line(pen, {{middle, y}, {middle, y - 52}}, 4, stone);
    for (int i = 0; i < 3; ++i) disc(pen, middle, y - 10 - 13 * i, 6 - i, stone);
    // Both bands of mist are drawn over the tower, so that its lower part seems to rise out of
    // clouds.
    mist(pen, 300, Color::rgb(0x9A97B4).withAlpha(0.75f), 12);
    mist(pen, 430, Color::rgb(0x7F7C9C).withAlpha(0.9f), 15);
    foreground(pen, 6);
}

void bosses(const Pen& pen)
{
    const Air air{Color::rgb(0x1C0E12), Color::rgb(0x9C3328), Color::rgb(0x2A1214), 71, 540};
    const Color shape = Color::rgb(0x1A0D0F);
    paint(pen, air);
    disc(pen, middle, 216, 150, Color::rgb(0xD9603C));
    hills(pen, air, 1);
    cairo_move_to(*pen, 60, 590); // shoulders, head and horns of the boss
    // The outline is symmetric to x = 340: the points of the second half mirror those of the
    // first, such as 60 and 620, both 280 units from the middle. A change on one side needs its
    // counterpart on the other.
    cairo_curve_to(*pen, 90, 420, 190, 372, 276, 350);
    cairo_curve_to(*pen, 268, 320, 262, 284, 276, 250);
    cairo_curve_to(*pen, 226, 240, 206, 180, 226, 120);
    cairo_curve_to(*pen, 240, 176, 268, 200, 306, 206);
    cairo_curve_to(*pen, 326, 196, 354, 196, 374, 206);
    cairo_curve_to(*pen, 412, 200, 440, 176, 454, 120);
    cairo_curve_to(*pen, 474, 180, 454, 240, 404, 250);
    cairo_curve_to(*pen, 418, 284, 412, 320, 404, 350);
    cairo_curve_to(*pen, 490, 372, 590, 420, 620, 590);
    pen.color(shape);
    pen.fill();
    for (const double side : {-1.0, 1.0}) {
        area(pen,
             {{middle + side * 14, 290},
              {middle + side * 48, 270},
              {middle + side * 42, 288},
              {middle + side * 22, 296}},
             gold);
        area(pen, {{middle + side * 18, 340}, {middle + side * 30, 334}, {middle + side * 25, 366}},
             Color::rgb(0xC9A882));
        // Four spikes per shoulder, each 40 units farther out and 13 lower than the previous one,
        // following the slope of the outline.
        for (int i = 0; i < 4; ++i) {
            const double x = 84 + 40 * i, y = 366 + 13 * i;
            area(pen, {{middle + side * x, y}, {middle + side * (x + 32), y - 44}, {middle + side * (x + 34), y + 40}},
                 shape);
        }
    }
    mist(pen, 430, Color::rgb(0x7A2A24).withAlpha(0.7f), 22);
    ridge(pen, width, height, 540, 500, 18, 8, Color::rgb(0x241113));
    disc(pen, middle, 508, 46, Color::rgb(0x8E3A2A)); // challenger
    // The same seed as for the ridge before gives the same waves, only lower and without trees. It
    // hides the lower part of the glow, so the disc seems to rise behind the hill on which the
    // challenger stands.
    ridge(pen, width, height, 548, 522, 0, 8, Color::rgb(0x241113));
    area(pen, {{329, 540}, {334, 500}, {347, 500}, {353, 540}, {343, 540}, {341, 516}, {338, 540}}, night);
    area(pen, {{324, 516}, {333, 478}, {348, 478}, {356, 516}}, night);
    disc(pen, middle, 471, 8, night);
    line(pen, {{346, 488}, {366, 478}}, 5, night);
    // The blade starts close to the hand, where the arm ends at (366, 478).
    line(pen, {{362, 482}, {392, 446}}, 3, paper);
    ridge(pen, width, height, 560, 516, 10, 33, night);
}

/// Draws the image of the dungeon "Giant's Grave", with room for the boss's model in the middle.
void giantsGrave(const Pen& pen)
{
    const Air air{Color::rgb(0x151A33), Color::rgb(0x5D5C86), Color::rgb(0x23233C), 91, 500};
    const Color stone = Color::rgb(0x2C2B42), edge = Color::rgb(0x44435F), earth = Color::rgb(0x191827);
    paint(pen, air);
    disc(pen, middle, 230, 176, Color::rgb(0xE9E4D2));
    disc(pen, middle - 70, 170, 26, Color::rgb(0xD6D0BD));
    disc(pen, middle + 84, 292, 38, Color::rgb(0xD6D0BD));
    hills(pen, air);
    mist(pen, 420, Color::rgb(0x8C8CB4).withAlpha(0.5f), 41);
    // Ground behind the columns. A second ridge, drawn after them, hides their feet.
    ridge(pen, width, height, 486, 452, 0, 15, earth);
    // `lean` moves only the top, while the foot stays at `x`. The three upper points have
    // different heights, which makes the column look broken off.
    const auto column = [&](double x, double top, double wide, double lean) {
        area(pen,
             {{x - wide, 520},
              {x - wide * 0.8 + lean, top + 14},
              {x + lean, top},
              {x + wide * 0.8 + lean, top + 24},
              {x + wide, 520}},
             stone);
        // The lit left side shares its first three points with the column, so both have the same
        // edge.
        area(pen, {{x - wide, 520}, {x - wide * 0.8 + lean, top + 14}, {x + lean, top}, {x - wide * 0.3, 520}}, edge);
    };
    // Multiplying the lean by `side` mirrors it as well. The innermost columns stand 172 units
    // from the middle and are 19 wide to each side, which leaves 306 units for the model. They are
    // also outside a card of 208 units, which shows x from 236 to 444.
    for (const double side : {-1.0, 1.0}) {
        column(middle + side * 300, 214, 30, side * -8);
        column(middle + side * 232, 300, 25, side * 6);
        column(middle + side * 172, 356, 19, side * -4);
        flame(pen, middle + side * 262, 492, 34);
    }
    ridge(pen, width, height, 512, 500, 0, 64, Color::rgb(0x2A283E));
    foreground(pen, 77, 572, 10);
}

void huntingGround(const Pen& pen)
{
    const Air air{Color::rgb(0x2F3A2A), Color::rgb(0xD8A257), Color::rgb(0x2E3B28), 81, 470};
    paint(pen, air);
    disc(pen, middle, 300, 118, Color::rgb(0xF7D795));
    hills(pen, air, 2);
    std::mt19937 random(3);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 26; ++i) {
        // Odd numbers go to the left edge, up to 230, and even ones to the right, from 450. The
        // middle stays free for the sun and the boars.
        const double x = i % 2 ? any(random) * 230 : 450 + any(random) * 230;
        pine(pen, x, 490 + any(random) * 20, 150 + any(random) * 110,
             mix(Color::rgb(0x33432C), night, static_cast<float>(any(random)) * 0.5f));
    }
    // Covers the feet of the trees and is the ground for the animals.
    ridge(pen, width, height, 500, 470, 0, 17, Color::rgb(0x1F281B));
    // Draws a boar that looks to the right, in units of its size, with its feet at y = 0. Legs,
    // ear and bristles overlap the body in the same colour and merge with it; tusk and eye have to
    // follow in a lighter one.
    const auto boar = [&](double x, double ground, double size) {
        cairo_save(*pen);
        cairo_translate(*pen, x, ground);
        cairo_scale(*pen, size, size);
        cairo_move_to(*pen, -0.5, -0.4);
        cairo_curve_to(*pen, -0.46, -0.7, -0.1, -0.86, 0.12, -0.72);
        cairo_curve_to(*pen, 0.3, -0.66, 0.42, -0.5, 0.6, -0.34);
        cairo_line_to(*pen, 0.58, -0.24);
        cairo_curve_to(*pen, 0.4, -0.16, 0.2, -0.2, -0.1, -0.2);
        cairo_curve_to(*pen, -0.3, -0.2, -0.46, -0.2, -0.5, -0.4);
        pen.color(night);
        pen.fill();
        for (const double leg : {-0.4, -0.26, 0.08, 0.22})
            area(pen, {{leg - 0.06, -0.3}, {leg + 0.07, -0.3}, {leg + 0.03, 0}, {leg - 0.03, 0}}, night);
        area(pen, {{0.16, -0.7}, {0.2, -0.86}, {0.28, -0.62}}, night);
        area(pen, {{0.46, -0.28}, {0.56, -0.44}, {0.52, -0.28}}, paper);
        for (int i = 0; i < 7; ++i)
            area(pen, {{-0.36 + 0.08 * i, -0.66}, {-0.36 + 0.08 * i, -0.84}, {-0.26 + 0.08 * i, -0.66}}, night);
        disc(pen, 0.34, -0.47, 0.02, gold);
        cairo_restore(*pen);
    };
    boar(340, 492, 150);
    boar(486, 500, 84);
    foreground(pen, 26, 540, 30);
}

/// Draws the lair of a boss. In the list of bosses, the lights are on (`isLit`) if the boss can be fought.
void lair(const Pen& pen, bool isLit)
{
    // Both versions have the same shapes and differ in colours and flames, so that switching
    // between them does not move anything in the picture.
    const Color rock = isLit ? Color::rgb(0x4A2A24) : Color::rgb(0x2B2A32), dark = mix(rock, night, 0.55f);
    const Color light = isLit ? Color::rgb(0xB8643A) : Color::rgb(0x4A4A58);
    pen.gradient(0, height, {{0, dark}, {0.6, mix(rock, light, 0.35f)}, {1, dark}});
    cairo_paint(*pen);
    for (int ring = 0; ring < 4; ++ring) { // vaults, one behind the other
        // The half widths are 330, 268, 206 and 144 and the tops 10, 54, 98 and 142. Each vault
        // lies inside the previous one and is lighter, which gives the impression of depth; in the
        // opposite order the first would hide the others.
        const double half = 330 - 62 * ring, top = 10 + 44 * ring;
        cairo_move_to(*pen, middle - half, height);
        cairo_curve_to(*pen, middle - half * 1.06, top + 130, middle - half * 0.6, top, middle, top);
        cairo_curve_to(*pen, middle + half * 0.6, top, middle + half * 1.06, top + 130, middle + half, height);
        pen.color(mix(dark, light, 0.12f + 0.17f * static_cast<float>(ring)));
        pen.fill();
    }
    disc(pen, middle, 300, 92, mix(light, isLit ? gold : paper, isLit ? 0.35f : 0.1f));
    // Three flat ellipses, from the largest and lowest to the smallest and highest, form a stepped
    // platform. Their height is a fifth of their width.
    for (const auto& [y, half, color] : {std::tuple(548.0, 270.0, dark), std::tuple(528.0, 210.0, rock),
                                         std::tuple(510.0, 152.0, mix(rock, light, 0.5f))})
    {
        cairo_save(*pen);
        cairo_translate(*pen, middle, y);
        cairo_scale(*pen, half, half * 0.2);
        disc(pen, 0, 0, 1, color);
        cairo_restore(*pen);
    }
    for (const double side : {-1.0, 1.0})
        for (const double x : {84.0, 214.0}) {
            // The inner two fire bowls stand on the uppermost step, the outer two lower and closer
            // to the viewer.
            const double ground = x < 100 ? 506 : 548;
            box(pen, middle + side * x - 5, ground - 92, middle + side * x + 5, ground, dark);
            box(pen, middle + side * x - 14, ground - 100, middle + side * x + 14, ground - 90,
                mix(brass, night, isLit ? 0.1f : 0.6f));
            // Starts 1 unit below the rim at `ground - 100`, so that the flame touches the bowl.
            if (isLit) flame(pen, middle + side * x, ground - 99, 44);
        }
    foreground(pen, 91, 570, 4);
}

// ---- Dungeons of the weekdays, which show what the days are named after

void moonLake(const Pen& pen)
{
    const Air air{Color::rgb(0x16203A), Color::rgb(0x6C86A6), Color::rgb(0x24324C), 91, 400};
    const Color moon = Color::rgb(0xF3EBD2);
    paint(pen, air);
    disc(pen, middle, 176, 92, moon);
    disc(pen, 318, 150, 14, mix(moon, air.low, 0.3f));
    disc(pen, 370, 204, 20, mix(moon, air.low, 0.3f));
    hills(pen, air, 2);
    // The water covers everything from 388 down, so the moon's reflection, the boat and the reeds
    // have to be drawn after it.
    pen.gradient(388, height, {{0, Color::rgb(0x56708F)}, {1, Color::rgb(0x18223A)}});
    cairo_rectangle(*pen, 0, 388, width, height - 388);
    pen.fill();
    std::mt19937 random(4);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 22; ++i) {
        // The stripes of the reflection get shorter downwards: at most 82 units to each side for
        // the first and about 36 for the last, each shortened at random to no less than 35 %.
        // Their opacity falls from 0.85 to 0.325.
        const double y = 396 + 8.4 * i, half = (82 - i * 2.2) * (0.35 + 0.65 * any(random)),
                     x = middle + (any(random) - 0.5) * 24;
        box(pen, x - half, y, x + half, y + 3, moon.withAlpha(0.85f - 0.025f * static_cast<float>(i)));
    }
    area(pen, {{270, 478}, {418, 478}, {398, 500}, {292, 500}}, night);
    // The base of the roof is at 452, so it covers the upper ends of the poles at 450, which are
    // drawn next and have the same colour.
    roof(pen, 344, 452, 96, 56, 22, night);
    for (const double x : {310.0, 378.0}) line(pen, {{x, 450}, {x, 480}}, 4, night);
    lantern(pen, 402, 466, 9);
    for (int i = 0; i < 24; ++i) {
        // Twelve reeds at each side, within 150 units of the edges. The upper fifth gets a thick
        // line as its head.
        const double x = i < 12 ? any(random) * 150 : 530 + any(random) * 150, h = 60 + any(random) * 90;
        line(pen, {{x, 590}, {x + 8, 590 - h}}, 3, night);
        line(pen, {{x + 6, 590 - h * 0.8}, {x + 8, 590 - h}}, 7, night);
    }
}

void beaconRidge(const Pen& pen)
{
    const Air air{Color::rgb(0x2A1714), Color::rgb(0xC75A34), Color::rgb(0x3B1B16), 101, 500};
    const Color stone = Color::rgb(0x2B1816);
    paint(pen, air);
    hills(pen, air, 2);
    // Draws a watchtower with a fire. `size` is the height of the tapering wall; platform,
    // battlements and flame add to it.
    const auto tower = [&](double x, double ground, double size) {
        area(pen,
             {{x - size * 0.3, ground},
              {x - size * 0.2, ground - size},
              {x + size * 0.2, ground - size},
              {x + size * 0.3, ground}},
             stone);
        box(pen, x - size * 0.27, ground - size * 1.08, x + size * 0.27, ground - size, stone);
        // Four merlons, each 0.08 wide with gaps of 0.074, from -0.27 to about 0.27, so they end
        // with the platform.
        for (int i = 0; i < 4; ++i)
            box(pen, x - size * (0.27 - 0.154 * i), ground - size * 1.17, x - size * (0.19 - 0.154 * i),
                ground - size * 1.08, stone);
        box(pen, x - size * 0.05, ground - size * 0.7, x + size * 0.05, ground - size * 0.5, brass);
        flame(pen, x, ground - size * 1.08, size * 0.9);
    };
    // Distant towers first, then a ridge, and then the large tower in front of both.
    for (const auto& [x, y, size] :
         {std::tuple(92.0, 372.0, 42.0), std::tuple(188.0, 380.0, 60.0), std::tuple(560.0, 376.0, 52.0)})
        tower(x, y, size);
    ridge(pen, width, height, 430, 372, 0, 61, mix(stone, air.low, 0.14f));
    // The flame starts 1.08 * 170 above 500, at about 316, and is 153 high, so it ends at about
    // 163.
    tower(middle, 500, 170);
    ridge(pen, width, height, 510, 470, 8, 14, stone);
    std::mt19937 random(8);
    std::uniform_real_distribution<double> any(0, 1);
    // The sparks are spread from x = 220 to 480 above the large tower, with radii from 1 to 3.2.
    for (int i = 0; i < 46; ++i)
        disc(pen, 220 + any(random) * 260, 30 + any(random) * 250, 1 + any(random) * 2.2,
             mix(vermilion, gold, static_cast<float>(any(random))));
    foreground(pen, 44);
}

void thunderFalls(const Pen& pen)
{
    const Air air{Color::rgb(0x24404A), Color::rgb(0xB9CDBF), Color::rgb(0x2D4A4E), 111, 400};
    const Color rock = Color::rgb(0x2C4347), dark = Color::rgb(0x1D2E33), foam = Color::rgb(0xEAF2EA);
    paint(pen, air);
    hills(pen, air, 2);
    // The light cliffs leave a gap for the water. The dark ones follow, as they are closer and
    // cover the lower outer parts.
    area(pen, {{0, 120}, {120, 96}, {214, 132}, {270, 118}, {284, 470}, {0, 500}}, rock);
    area(pen, {{680, 70}, {560, 86}, {470, 128}, {410, 116}, {396, 470}, {680, 500}}, rock);
    area(pen, {{0, 260}, {110, 230}, {180, 300}, {236, 480}, {0, 500}}, dark);
    area(pen, {{680, 220}, {590, 240}, {500, 310}, {450, 480}, {680, 500}}, dark);
    // The fall is wider than the gap: at the top it goes from 262 to 418, while the cliffs end at
    // 270 and 410. The overlap keeps the sky from showing between water and rock.
    cairo_move_to(*pen, 262, 122);
    cairo_curve_to(*pen, 300, 106, 380, 106, 418, 120);
    cairo_curve_to(*pen, 410, 240, 416, 360, 424, 490);
    cairo_line_to(*pen, 256, 490);
    cairo_curve_to(*pen, 264, 360, 270, 240, 262, 122);
    pen.gradient(110, 490, {{0, Color::rgb(0x9FC3C2)}, {1, foam}});
    pen.fill();
    std::mt19937 random(2);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 30; ++i) {
        const double x = 272 + any(random) * 136, y = 130 + any(random) * 250, h = 40 + any(random) * 120;
        // Streaks lean outwards with their distance from the middle, by 3.4 units at x = 272. They
        // end at 480 at the latest, 6 units below the edge of the pool, which is drawn afterwards
        // and hides the ends.
        line(pen, {{x, y}, {x + (x - middle) * 0.05, std::min(y + h, 480.0)}}, 2 + any(random) * 3,
             i % 2 ? foam : Color::rgb(0x84ACAE));
    }
    pen.gradient(470, height, {{0, Color::rgb(0x7FA9A8)}, {1, Color::rgb(0x243B42)}});
    cairo_rectangle(*pen, 0, 474, width, height - 474);
    pen.fill();
    // Spray over the line where the fall meets the pool.
    mist(pen, 452, foam.withAlpha(0.8f), 5);
    for (const auto& [x, y, s] :
         {std::tuple(206.0, 520.0, 46.0), std::tuple(470.0, 530.0, 60.0), std::tuple(330.0, 560.0, 34.0)})
        area(pen, {{x - s, y}, {x - s * 0.6, y - s * 0.5}, {x + s * 0.2, y - s * 0.66}, {x + s, y}}, dark);
    pine(pen, 92, 124, 110, dark);
    pine(pen, 150, 118, 80, dark);
    pine(pen, 576, 96, 120, dark);
    foreground(pen, 57, 562, 18);
}

void oldGrove(const Pen& pen)
{
    const Air air{Color::rgb(0x2B3A2C), Color::rgb(0xC9B87A), Color::rgb(0x34452E), 121, 430};
    const Color trunk = Color::rgb(0x2A211A);
    paint(pen, air);
    disc(pen, 440, 250, 70, Color::rgb(0xF3E3A6));
    hills(pen, air);
    // Trunk and three boughs are one outline, from the left root over the tips at (160, 240),
    // (300, 150) and (530, 226) to the right root. Filling closes it along the ground.
    cairo_move_to(*pen, 226, 540);
    cairo_curve_to(*pen, 300, 500, 306, 420, 300, 330);
    cairo_curve_to(*pen, 270, 280, 220, 250, 160, 240);
    cairo_curve_to(*pen, 240, 228, 300, 250, 326, 290);
    cairo_curve_to(*pen, 330, 240, 324, 200, 300, 150);
    cairo_curve_to(*pen, 350, 190, 356, 250, 358, 296);
    cairo_curve_to(*pen, 400, 240, 460, 220, 530, 226);
    cairo_curve_to(*pen, 460, 250, 400, 300, 384, 350);
    cairo_curve_to(*pen, 380, 430, 396, 500, 462, 540);
    pen.color(trunk);
    pen.fill();
    // A cluster of five overlapping discs around the given point. Calls with different colours and
    // sizes make up a treetop.
    const auto leaves = [&](double x, double y, double size, Color color) {
        for (const auto& [dx, dy, r] :
             {std::tuple(-0.8, 0.1, 0.5), std::tuple(-0.3, -0.2, 0.62), std::tuple(0.34, -0.16, 0.6),
              std::tuple(0.84, 0.12, 0.48), std::tuple(0.0, 0.2, 0.6)})
            disc(pen, x + dx * size, y + dy * size * 0.8, r * size * 0.8, color);
    };
    const Color dark = Color::rgb(0x2F4029), mid = Color::rgb(0x4B6138), light = Color::rgb(0x6F8448);
    for (const auto& [x, y, s] : {std::tuple(156.0, 216.0, 92.0), std::tuple(300.0, 130.0, 110.0),
                                  std::tuple(440.0, 150.0, 100.0), std::tuple(536.0, 216.0, 84.0)})
    {
        // Each treetop has a dark layer shifted down, a middle one, and a small light one shifted
        // up and to the left, as if lit from there. They cover the tips of the boughs, so they
        // come after the trunk.
        leaves(x, y + 12, s, dark);
        leaves(x, y, s * 0.92, mid);
        leaves(x - 8, y - 18, s * 0.56, light);
    }
    line(pen, {{298, 396}, {386, 396}}, 7, lacquer); // ribbons with wishes
    for (int i = 0; i < 6; ++i) {
        // The remainder gives lengths that look irregular without random numbers: the ends are at
        // 432, 471, 458, 445, 432 and 471.
        const double x = 304 + 15 * i, end = 432 + 13 * (i * 3 % 4);
        area(pen, {{x - 4, 396}, {x + 4, 396}, {x + 6, end}, {x, end - 7}, {x - 6, end}}, i % 2 ? vermilion : lacquer);
    }
    ridge(pen, width, height, 540, 516, 8, 19, Color::rgb(0x1E251A));
    for (const auto& [x, y] : {std::pair(236.0, 520.0), std::pair(452.0, 522.0)}) {
        box(pen, x - 7, y - 34, x + 7, y, Color::rgb(0x6B6354));
        box(pen, x - 12, y - 52, x + 12, y - 34, Color::rgb(0x6B6354));
        box(pen, x - 6, y - 48, x + 6, y - 38, gold);
        // The small roof is drawn last and covers the upper edge of the lamp's housing.
        roof(pen, x, y - 50, 42, 12, 14, Color::rgb(0x4F493E));
    }
    foreground(pen, 72);
}

void bellGorge(const Pen& pen)
{
    const Air air{Color::rgb(0x33303A), Color::rgb(0xC9B7A2), Color::rgb(0x45414A), 131, 470};
    const Color rock = Color::rgb(0x37333B), dark = Color::rgb(0x25222A), bronze = Color::rgb(0x8F7444);
    paint(pen, air);
    hills(pen, air, 2);
    // The light walls on both sides come first and the dark, closer ones at the edges after them.
    area(pen, {{0, 0}, {130, 0}, {160, 90}, {140, 190}, {190, 300}, {170, 420}, {226, 590}, {0, 590}}, rock);
    area(pen, {{680, 0}, {560, 0}, {522, 110}, {544, 210}, {494, 320}, {520, 430}, {458, 590}, {680, 590}}, rock);
    area(pen, {{0, 0}, {60, 0}, {90, 160}, {70, 300}, {120, 590}, {0, 590}}, dark);
    area(pen, {{680, 0}, {630, 0}, {596, 180}, {620, 330}, {560, 590}, {680, 590}}, dark);
    // The beam reaches about 21 units into the rock on both sides, so it seems to be held by the
    // walls.
    line(pen, {{130, 62}, {560, 62}}, 16, Color::rgb(0x3B2A20));
    line(pen, {{130, 57}, {560, 57}}, 4, Color::rgb(0x6A4C36));
    for (const double x : {320.0, 360.0}) line(pen, {{x, 62}, {middle, 128}}, 5, Color::rgb(0xB9A27A));
    // A ring between the ropes, which end at 128, and the bell, which starts at 152 and is drawn
    // over it.
    cairo_arc(*pen, middle, 136, 14, 0, 2 * pi);
    pen.color(bronze);
    pen.stroke(8);
    // Draws a vertical strip of the bell. `from` and `to` are shares of its half width, from -1 at
    // the left edge to 1 at the right, so strips follow the curve of the outline. The highlight
    // from -0.8 to -0.55 lies between 257 and 283 at the lower edge, where the half width is 104.
    const auto bell = [&](double from, double to, Color color) {
        cairo_move_to(*pen, middle + from * 46, 152);
        cairo_curve_to(*pen, middle + from * 84, 170, middle + from * 86, 260, middle + from * 104, 352);
        cairo_line_to(*pen, middle + to * 104, 352);
        cairo_curve_to(*pen, middle + to * 86, 260, middle + to * 84, 170, middle + to * 46, 152);
        cairo_close_path(*pen);
        pen.color(color);
        pen.fill();
    };
    bell(-1, 1, bronze);
    bell(0.35, 1, mix(bronze, ink, 0.35f));
    bell(-0.8, -0.55, mix(bronze, gold, 0.5f));
    for (const auto& [y, half] : {std::pair(196.0, 80.0), std::pair(276.0, 90.0), std::pair(330.0, 100.0)})
        line(pen, {{middle - half, y}, {middle + half, y}}, 4, mix(bronze, gold, 0.45f));
    // Three rows of eight knobs from 277 to 403, placed symmetrically between the bands at 196 and
    // 276.
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 8; ++i) disc(pen, middle - 63 + 18 * i, 214 + 18 * row, 4.4, mix(bronze, gold, 0.55f));
    box(pen, middle - 108, 346, middle + 108, 360, mix(bronze, ink, 0.2f));
    mist(pen, 430, air.low.withAlpha(0.5f), 31);
    for (const auto& [x, lean, h] : {std::tuple(276.0, -12.0, 96.0), std::tuple(318.0, 6.0, 120.0),
                                     std::tuple(368.0, -4.0, 108.0), std::tuple(414.0, 14.0, 88.0)})
    {
        line(pen, {{x, 560}, {x + lean, 560 - h}}, 7, Color::rgb(0xCFD3D6)); // abandoned swords
        line(pen, {{x + lean - 15, 560 - h}, {x + lean + 15, 560 - h + 2}}, 6, brass);
        // The hilt continues the blade beyond the guard by 0.3 of its length. The first sword has
        // its guard at (264, 464) and the end of its hilt at about (260, 435). The blades end at
        // 560, where the foreground covers them.
        line(pen, {{x + lean, 560 - h}, {x + lean * 1.3, 560 - h * 1.3}}, 6, lacquer);
    }
    foreground(pen, 83, 540, 6);
}

void clayCaves(const Pen& pen)
{
    const Air air{Color::rgb(0x5A3A2A), Color::rgb(0xE3B077), Color::rgb(0x7A4B30), 141, 330};
    const std::array layers{Color::rgb(0xB5753F), Color::rgb(0xA0643A), Color::rgb(0x8B5433), Color::rgb(0x74452C),
                            Color::rgb(0x5E3726)};
    paint(pen, air);
    disc(pen, 540, 84, 46, Color::rgb(0xF9DDA5));
    hills(pen, air, 2);
    // Each layer is filled down to the lower edge and the next covers all but its upper 84 units,
    // so the order from top to bottom matters. The second ridge adds a slightly darker stripe
    // within the layer, with a seed of its own to make its waves differ.
    for (size_t i = 0; i < layers.size(); ++i) {
        const double y = 150 + 84 * static_cast<double>(i);
        ridge(pen, width, height, y + 14, y - 16, 0, 150 + static_cast<unsigned>(i), layers[i]);
        ridge(pen, width, height, y + 50, y + 34, 0, 160 + static_cast<unsigned>(i), mix(layers[i], ink, 0.14f));
    }
    const auto cave = [&](double x, double ground, double size, bool lit) {
        // Outline with straight sides up to half of `high` and a curve above. The control points
        // at 1.15 let the curve reach 0.25 * 0.5 + 0.75 * 1.15 = 0.99 of `high`, thus almost
        // exactly the given height.
        const auto arch = [&](double half, double high, Color color) {
            cairo_move_to(*pen, x - half, ground);
            cairo_line_to(*pen, x - half, ground - high * 0.5);
            cairo_curve_to(*pen, x - half, ground - high * 1.15, x + half, ground - high * 1.15, x + half,
                           ground - high * 0.5);
            cairo_line_to(*pen, x + half, ground);
            cairo_close_path(*pen);
            pen.color(color);
            pen.fill();
        };
        // The larger arch remains visible as a frame around the opening drawn over it.
        arch(size * 0.46, size * 1.12, Color::rgb(0xD39A5E));
        arch(size * 0.38, size, lit ? mix(gold, brass, 0.35f) : night);
        // Only lit openings get window bars; dark ones are finished here.
        if (!lit) return;
        line(pen, {{x, ground}, {x, ground - size * 0.9}}, size * 0.04, bark);
        line(pen, {{x - size * 0.38, ground - size * 0.5}, {x + size * 0.38, ground - size * 0.5}}, size * 0.04, bark);
    };
    // The upper row is smaller than the lower one, which looks closer. The large cave in the
    // middle comes afterwards.
    for (const auto& [x, y, s, lit] : {std::tuple(120.0, 270.0, 52.0, false), std::tuple(236.0, 262.0, 52.0, true),
                                       std::tuple(438.0, 266.0, 52.0, false), std::tuple(572.0, 276.0, 52.0, true),
                                       std::tuple(76.0, 396.0, 70.0, true), std::tuple(206.0, 392.0, 70.0, false),
                                       std::tuple(486.0, 392.0, 70.0, true), std::tuple(610.0, 400.0, 70.0, false)})
        cave(x, y, s, lit);
    cave(middle, 520, 190, false);
    for (const double x : {284.0, 396.0}) lantern(pen, x, 356, 15);
    // The ground starts at 516 and covers the lower edge of the large cave at 520. The pots stand
    // on it and follow.
    pen.gradient(508, height, {{0, Color::rgb(0x6E432C)}, {1, Color::rgb(0x2E1C14)}});
    cairo_rectangle(*pen, 0, 516, width, height - 516);
    pen.fill();
    // `size` is the height of the body, which is widest about halfway. The lighter rim overlaps
    // its top and ends at 1.08 times the size.
    const auto pot = [&](double x, double ground, double size, Color color) {
        cairo_move_to(*pen, x - size * 0.24, ground);
        cairo_curve_to(*pen, x - size * 0.7, ground - size * 0.6, x - size * 0.4, ground - size * 0.9, x - size * 0.22,
                       ground - size);
        cairo_line_to(*pen, x + size * 0.22, ground - size);
        cairo_curve_to(*pen, x + size * 0.4, ground - size * 0.9, x + size * 0.7, ground - size * 0.6, x + size * 0.24,
                       ground);
        pen.color(color);
        pen.fill();
        box(pen, x - size * 0.28, ground - size * 1.08, x + size * 0.28, ground - size * 0.98, mix(color, gold, 0.25f));
    };
    pot(258, 552, 64, Color::rgb(0xA65F38));
    pot(426, 548, 54, Color::rgb(0x8E5334));
    pot(466, 560, 70, Color::rgb(0xB96E42));
    pot(214, 562, 44, Color::rgb(0x7E4A30));
}

void sunGate(const Pen& pen)
{
    const Air air{Color::rgb(0x7A3A2A), Color::rgb(0xF3B765), Color::rgb(0x8A4630), 171, 540};
    const Color post = Color::rgb(0x8C2F22), beam = Color::rgb(0x5E211B), tiles = Color::rgb(0x3B1A17);
    paint(pen, air);
    for (int i = 0; i < 24; ++i) {
        // 24 rays at intervals of 15 degrees, each 7.5 degrees wide, so rays and gaps are equal.
        // Their length of 620 is more than the 453 units to the farthest corner; the clip set by
        // `write` cuts off the rest.
        const double a = i * pi / 12, b = a + pi / 24;
        area(pen,
             {{middle, 300},
              {middle + 620 * std::cos(a), 300 + 620 * std::sin(a)},
              {middle + 620 * std::cos(b), 300 + 620 * std::sin(b)}},
             gold.withAlpha(0.16f));
    }
    // Covers the point where the rays meet.
    disc(pen, middle, 300, 104, Color::rgb(0xFFEBB4));
    hills(pen, air, 1);
    pen.gradient(440, height, {{0, Color::rgb(0xB96B42)}, {1, Color::rgb(0x3E1F1A)}});
    cairo_rectangle(*pen, 0, 452, width, height - 452);
    pen.fill();
    stairs(pen, middle, 452, 590, 150, 300, Color::rgb(0xE0A062), Color::rgb(0x9A5A3A));
    // The middle window is as wide as a card.
    for (const double side : {-1.0, 1.0}) {
        box(pen, middle + side * 76 - 10, 190, middle + side * 76 + 10, 478, post);
        box(pen, middle + side * 186 - 9, 258, middle + side * 186 + 9, 478, post);
        for (const auto& [x, w] : {std::pair(76.0, 17.0), std::pair(186.0, 15.0)})
            box(pen, middle + side * x - w, 458, middle + side * x + w, 482, Color::rgb(0xA9805A));
        // For the left side, -76 is greater than -186, so minimum and maximum put the corners in
        // order for both sides.
        box(pen, middle + std::min(side * 76, side * 186), 276, middle + std::max(side * 76, side * 186), 306, beam);
        // The side roofs are drawn before the middle one, which overlaps them.
        roof(pen, middle + side * 146, 268, 138, 78, 34, tiles);
        // 131 is halfway between the posts at 76 and 186, so the lantern hangs in the middle of
        // the side passage.
        lantern(pen, middle + side * 131, 334, 16);
    }
    box(pen, middle - 76, 190, middle + 76, 250, beam);
    box(pen, middle - 76, 244, middle + 76, 252, brass);
    box(pen, middle - 27, 176, middle + 27, 258, brass);
    box(pen, middle - 22, 181, middle + 22, 253, lacquer);
    disc(pen, middle, 217, 14, gold);
    roof(pen, middle, 180, 204, 128, 64, tiles);
    // The ridge of the main roof is at 180 - 64 = 116 and 128 wide, so this line follows it 2
    // units short of each end.
    line(pen, {{middle - 62, 117}, {middle + 62, 117}}, 5, brass);
    pine(pen, 50, 500, 190, Color::rgb(0x40201A));
    pine(pen, 634, 506, 210, Color::rgb(0x40201A));
    birds(pen, 420, 70, beam);
}

// ---- Party dungeons

/// Draws a person from behind, with a weapon over the shoulder.
void traveller(const Pen& pen, double x, double ground, double size, Color color, double weapon)
{
    // The figure is described in units of its size, with its feet at y = 0 and the tip of its hat
    // at -1.04.
    cairo_save(*pen);
    cairo_translate(*pen, x, ground);
    cairo_scale(*pen, size, size);
    for (const double side : {-1.0, 1.0})
        area(pen, {{side * 0.02, -0.4}, {side * 0.13, -0.4}, {side * 0.11, 0}, {side * 0.04, 0}}, color);
    area(pen, {{-0.12, -0.8}, {0.12, -0.8}, {0.16, -0.56}, {0.2, -0.26}, {-0.2, -0.26}, {-0.16, -0.56}}, color);
    disc(pen, 0, -0.89, 0.09, color);
    area(pen, {{-0.19, -0.9}, {0, -1.04}, {0.19, -0.9}}, color);
    // The sign of `weapon` selects the shoulder: 1 leads from the lower right to the upper left,
    // -1 the other way round.
    line(pen, {{weapon * 0.3, -0.3}, {-weapon * 0.26, -1.1}}, 0.035, color);
    cairo_restore(*pen);
}
/// Draws a palisade with posts of different heights.
void palisade(const Pen& pen, double from, double to, double ground, double high, Color wood)
{
    // Posts are 14 wide and start every 15 units as long as they begin before `to`, so the last
    // may extend beyond it. From 150 to 306 there are 11 posts, and the last one ends at 314.
    for (int i = 0; from + 15 * i < to; ++i) {
        // The tops are lowered by 0, 5 and 10 units in turn, as i * 7 % 3 yields 0, 1, 2 and
        // starts again.
        const double x = from + 15 * i, top = ground - high + 5 * (i * 7 % 3);
        area(pen, {{x, ground}, {x, top + 10}, {x + 7, top}, {x + 14, top + 10}, {x + 14, ground}},
             i % 2 ? wood : mix(wood, ink, 0.22f));
    }
}

void walledUpGallery(const Pen& pen)
{
    const Air air{Color::rgb(0x1C2A33), Color::rgb(0x6F8F8C), Color::rgb(0x2A3D42), 181, 440};
    const Color rock = Color::rgb(0x2B3B3F), dark = Color::rgb(0x1C282C), brick = Color::rgb(0x5B5148);
    paint(pen, air);
    disc(pen, 556, 116, 44, Color::rgb(0xDDE6D2));
    hills(pen, air, 1);
    area(pen,
         {{0, 590},
          {0, 300},
          {96, 214},
          {180, 196},
          {236, 96},
          {352, 44},
          {470, 92},
          {520, 190},
          {616, 226},
          {680, 330},
          {680, 590}},
         rock);
    // Shares the right side of the rock from its peak at (352, 44), so both lists have to be
    // changed together.
    area(pen,
         {{352, 44}, {470, 92}, {520, 190}, {616, 226}, {680, 330}, {680, 590}, {500, 590}, {452, 300}, {404, 150}},
         dark);
    // With y pointing downwards, the angles from pi to 2 * pi give the upper half of the circle.
    // The two lines add the sides, and filling closes the lower edge.
    cairo_arc(*pen, middle, 318, 128, pi, 2 * pi);
    cairo_line_to(*pen, middle + 128, 496);
    cairo_line_to(*pen, middle - 128, 496);
    pen.color(mix(brick, ink, 0.5f));
    pen.fill();
    for (int row = 0; row < 11; ++row)
        for (int i = 0; i < 8; ++i) {
            // Odd rows are shifted by 17, half the distance between bricks. `arch` is the height
            // of the row above the centre of the round part, and negative below it.
            const double y = 210 + 26 * row, x = middle - 128 + 34 * i - row % 2 * 17, arch = 318 - y;
            // Half the width of the wall at the upper edge of the row, within a circle of radius
            // 118, which leaves a margin of 10 in the arch. The top row at y = 210 has arch = 108
            // and thus sqrt(13924 - 11664) = 47.5. The maximum with 0 keeps the root defined for a
            // row above the circle.
            const double half = arch > 0 ? std::sqrt(std::max(0.0, 118.0 * 118 - arch * arch)) : 118;
            const double x0 = std::max(x, middle - half), x1 = std::min(x + 30, middle + half);
            // Bricks are cut at the arch. Those that lie outside have a negative width and are
            // dropped together with slivers of up to 6 units.
            if (x1 - x0 > 6)
                box(pen, x0, y, x1, y + 22, mix(brick, gold, 0.06f * static_cast<float>((row + i * 3) % 4)));
        }
    area(pen, // breach in the palisade
         {{292, 496},
          {282, 430},
          {304, 400},
          {296, 356},
          {330, 330},
          {362, 342},
          {388, 326},
          {396, 380},
          {384, 410},
          {402, 452},
          {394, 496}},
         mix(vermilion, gold, 0.45f));
    // The same eleven corners moved inwards, so that the darker area remains visible as a glowing
    // edge. Both shapes lie over the bricks.
    area(pen,
         {{306, 496},
          {298, 434},
          {318, 404},
          {314, 364},
          {338, 346},
          {364, 356},
          {380, 346},
          {384, 384},
          {372, 412},
          {388, 456},
          {382, 496}},
         gold);
    // The floor starts at 492 and hides the lower edge of the wall and the breach at 496.
    pen.gradient(486, height, {{0, mix(brass, dark, 0.4f)}, {1, dark}});
    cairo_rectangle(*pen, 0, 492, width, height - 492);
    pen.fill();
    for (const double x : {176.0, 504.0}) {
        box(pen, x - 4, 400, x + 4, 500, bark);
        flame(pen, x, 404, 44);
    }
    for (const auto& [x, y, size, weapon] :
         {std::tuple(236.0, 548.0, 104.0, 1.0), std::tuple(296.0, 556.0, 116.0, -1.0),
          std::tuple(356.0, 552.0, 110.0, 1.0), std::tuple(414.0, 556.0, 118.0, 1.0),
          std::tuple(468.0, 546.0, 100.0, -1.0)})
        traveller(pen, x, y, size, night, weapon);
    foreground(pen, 91, 560, 12);
}

void oldGate(const Pen& pen)
{
    const Air air{Color::rgb(0x1B1C30), Color::rgb(0xB8604A), Color::rgb(0x2C2334), 191, 420};
    const Color stone = Color::rgb(0x4A3A40), dark = Color::rgb(0x34282F), tiles = Color::rgb(0x1F1820);
    paint(pen, air);
    disc(pen, 540, 120, 56, Color::rgb(0xF4D3A0));
    hills(pen, air, 2);
    box(pen, 0, 300, width, 500, stone);
    // Merlons 26 wide with gaps of 18. They reach 2 units into the wall, so no seam shows between
    // them.
    for (int x = -6; x < width; x += 44) box(pen, x, 280, x + 26, 302, stone);
    for (int row = 0; row < 7; ++row) line(pen, {{0, 326.0 + 26 * row}, {680, 326.0 + 26 * row}}, 2, dark);
    box(pen, 206, 250, 474, 500, mix(stone, paper, 0.08f));
    // The last merlon starts at 446 and ends at 472, just within the tower's edge at 474.
    for (int x = 206; x < 474; x += 40) box(pen, x, 232, x + 26, 252, mix(stone, paper, 0.08f));
    // The lower storey comes first. Its roof has the base at 236 - 44 = 192 and the ridge at 152,
    // and the upper storey starts at 158, so it stands in that roof without a gap.
    for (const auto& [y, half, eaves] : {std::tuple(236.0, 104.0, 300.0), std::tuple(158.0, 76.0, 228.0)}) {
        box(pen, middle - half, y - 50, middle + half, y, mix(lacquer, ink, 0.4f));
        for (int i = 0; i < 5; ++i)
            box(pen, middle - half * 0.84 + half * 0.39 * i, y - 40, middle - half * 0.7 + half * 0.39 * i, y - 12,
                mix(gold, brass, 0.3f));
        roof(pen, middle, y - 44, eaves, eaves * 0.56, 40, tiles);
    }
    cairo_arc(*pen, middle, 376, 66, pi, 2 * pi);
    cairo_line_to(*pen, middle + 66, 500);
    cairo_line_to(*pen, middle - 66, 500);
    pen.color(mix(bark, ink, 0.3f));
    pen.fill();
    line(pen, {{middle, 312}, {middle, 500}}, 4, night);
    // Four columns of nails, two on each wing of the gate, leaving the slit in the middle free.
    for (int row = 0; row < 5; ++row)
        for (const double x : {-46.0, -26.0, 26.0, 46.0}) disc(pen, middle + x, 364 + 28 * row, 5, brass);
    box(pen, middle - 62, 430, middle + 62, 444, mix(bark, brass, 0.3f));
    for (const double x : {236.0, 444.0}) lantern(pen, x, 350, 17);
    banner(pen, 96, 300, 140, lacquer);
    banner(pen, 566, 300, 140, lacquer);
    ridge(pen, width, height, 512, 492, 0, 23, tiles);
    std::mt19937 random(9);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 30; ++i) { // spears and torches of the attackers
        // Thirty figures at intervals of 23 fill the width from 12 to 679. Small random
        // differences in position and weapon length keep the row from looking regular.
        const double x = 12 + 23 * i, y = 560 + any(random) * 10, h = 50 + any(random) * 44;
        disc(pen, x, y - 24, 9, night);
        area(pen, {{x - 14, y + 30}, {x - 11, y - 12}, {x + 11, y - 12}, {x + 14, y + 30}}, night);
        line(pen, {{x + 13, y}, {x + 15, y - h}}, 3, night);
        // Six of the thirty, numbers 2, 7, 12 and so on, carry a torch; the others get the tip of
        // a spear.
        if (i % 5 == 2)
            flame(pen, x + 15, y - h + 4, 26);
        else
            area(pen, {{x + 11, y - h}, {x + 15, y - h - 16}, {x + 19, y - h}}, night);
    }
    // Joins the lower parts of the figures to one dark mass.
    box(pen, 0, 574, width, height, night);
}

void redFort(const Pen& pen)
{
    const Air air{Color::rgb(0x39424C), Color::rgb(0xE0B98C), Color::rgb(0x4C5350), 201, 430};
    const Color wood = Color::rgb(0x6E4E37), hill = Color::rgb(0x4A4A38), tiles = Color::rgb(0x3A2A26);
    paint(pen, air);
    disc(pen, 154, 150, 54, Color::rgb(0xFBE7BC));
    hills(pen, air, 2);
    area(pen, {{60, 590}, {130, 440}, {220, 360}, {300, 330}, {400, 330}, {480, 366}, {570, 440}, {650, 590}}, hill);
    // Two watchtowers whose legs are 30 units from the centre at the foot and 20 at the top. The
    // roof has its base 16 units above the platform, which leaves an opening for the guards.
    for (const auto& [x, ground, size] : {std::tuple(268.0, 350.0, 150.0), std::tuple(424.0, 352.0, 176.0)}) {
        for (const double side : {-1.0, 1.0})
            line(pen, {{x + side * 30, ground}, {x + side * 20, ground - size}}, 8, wood);
        for (const double t : {0.25, 0.55})
            line(pen, {{x - 26, ground - size * t}, {x + 26, ground - size * (t + 0.18)}}, 5, mix(wood, ink, 0.25f));
        box(pen, x - 34, ground - size - 6, x + 34, ground - size + 18, wood);
        roof(pen, x, ground - size - 22, 100, 36, 30, tiles);
    }
    roof(pen, middle + 4, 300, 150, 80, 44, tiles);
    box(pen, middle - 46, 296, middle + 54, 350, mix(wood, ink, 0.3f));
    for (const auto& [x, ground, size] :
         {std::tuple(176.0, 404.0, 150.0), std::tuple(330.0, 300.0, 170.0), std::tuple(508.0, 404.0, 158.0)})
        banner(pen, x, ground, size, mix(vermilion, lacquer, 0.4f));
    // The rear palisades come before the front ones, which stand lower in the picture. Both pairs
    // leave the middle open for the way, drawn after them.
    palisade(pen, 150, 306, 424, 70, wood);
    palisade(pen, 386, 540, 424, 70, wood);
    palisade(pen, 92, 210, 486, 78, mix(wood, ink, 0.1f));
    palisade(pen, 476, 600, 486, 78, mix(wood, ink, 0.1f));
    area(pen, {{312, 424}, {378, 424}, {430, 540}, {250, 540}}, mix(gold, hill, 0.55f));
    // The gate posts stand at the ends of the rear palisades and cover the uneven edges there.
    for (const double x : {306.0, 380.0}) box(pen, x - 7, 330, x + 7, 430, mix(wood, night, 0.3f));
    box(pen, 290, 326, 396, 342, mix(wood, night, 0.3f));
    pen.gradient(520, height, {{0, Color::rgb(0x8FA5A0)}, {1, Color::rgb(0x2E4148)}});
    cairo_rectangle(*pen, 0, 528, width, height - 528);
    pen.fill();
    // The remainder spreads the ripples over six heights, from 542 to 567, and repeats them once
    // across the width.
    for (int i = 0; i < 12; ++i)
        line(pen, {{20.0 + 57 * i, 542.0 + i * 5 % 30}, {60.0 + 57 * i, 542.0 + i * 5 % 30}}, 2, paper.withAlpha(0.4f));
    area(pen, {{262, 528}, {418, 528}, {462, 590}, {218, 590}}, bark);
    // Each plank is 8 units longer on both sides than the one before. The bridge widens by 44
    // units per side over 62 units of height, thus by about 7.8 for every 11.
    for (int i = 0; i < 5; ++i) line(pen, {{254.0 - 8 * i, 538.0 + 11 * i}, {426.0 + 8 * i, 538.0 + 11 * i}}, 3, ink);
}

void hallOfTrials(const Pen& pen)
{
    const Color wall = Color::rgb(0x2A2026), post = Color::rgb(0x6E2A22);
    // An interior, so there is no Air; the gradient over the full height replaces sky and hills.
    pen.gradient(0, height, {{0, night}, {0.55, wall}, {1, Color::rgb(0x4A3430)}});
    cairo_paint(*pen);
    area(pen, {{270, 150}, {410, 150}, {410, 420}, {270, 420}}, mix(gold, brass, 0.25f));
    disc(pen, middle, 270, 46, Color::rgb(0xFFF0C4));
    // Light from the doorway falls on the floor. It starts with the width of the door and spreads
    // towards the viewer.
    area(pen, {{270, 420}, {410, 420}, {600, 590}, {80, 590}}, mix(brass, wall, 0.45f));
    for (int i = 3; i >= 0; --i)
        for (const double side : {-1.0, 1.0}) {
            // Pairs of pillars from far to near. `near` is 1, 1.5, 2.25 and 3.375, and distance
            // from the middle, thickness and height grow with it. The nearest pair is 283 units
            // from the middle and starts above the upper edge, where the clip cuts it off.
            const double near = std::pow(1.5, 3 - i), x = middle + side * 84 * near, half = 8 * near;
            box(pen, x - half, 300 - 92 * near, x + half, 400 + 38 * near,
                mix(post, wall, 0.18f * static_cast<float>(i)));
            box(pen, x - half * 1.5, 392 + 38 * near, x + half * 1.5, 406 + 38 * near, mix(brass, wall, 0.4f));
            // The lanterns hang on the inner side of the pillars. The nearest pair has none.
            if (i > 0) lantern(pen, x - side * half * 2.6, 300 - 30 * near, 8 * near);
        }
    traveller(pen, 302, 540, 130, night, -1);
    traveller(pen, 382, 540, 124, night, 1);
}

void raidCamp(const Pen& pen)
{
    const Air air{Color::rgb(0x141A2C), Color::rgb(0x4F5A7C), Color::rgb(0x222A42), 211, 440};
    const Color cloth = Color::rgb(0x8A5A42), dark = Color::rgb(0x171A28);
    paint(pen, air);
    std::mt19937 random(12);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 80; ++i)
        disc(pen, any(random) * width, any(random) * 280, 0.6 + any(random), paper.withAlpha(0.7f));
    disc(pen, middle, 138, 66, Color::rgb(0xEFE3C8));
    hills(pen, air, 2);
    // Trees at both edges only, which leaves 190 to 490 free for tents, fire and moon.
    for (int i = 0; i < 18; ++i)
        pine(pen, i % 2 ? any(random) * 190 : 490 + any(random) * 190, 470, 130 + any(random) * 110, dark);
    ridge(pen, width, height, 468, 446, 0, 29, Color::rgb(0x2A2733));
    for (const auto& [x, y, size] : {std::tuple(176.0, 486.0, 120.0), std::tuple(506.0, 486.0, 130.0),
                                     std::tuple(268.0, 462.0, 84.0), std::tuple(420.0, 462.0, 88.0)})
    {
        // Each tent consists of a triangle, a darker part on its right side and a dark opening,
        // which have to follow in this order.
        area(pen, {{x - size * 0.6, y}, {x, y - size * 0.8}, {x + size * 0.6, y}}, cloth);
        area(pen, {{x, y - size * 0.8}, {x + size * 0.6, y}, {x + size * 0.24, y}}, mix(cloth, ink, 0.4f));
        area(pen, {{x - size * 0.14, y}, {x - size * 0.02, y - size * 0.5}, {x + size * 0.12, y}}, night);
    }
    // The glow on the ground, with the flame above it. The crossed logs come last and cover the
    // foot of the flame.
    disc(pen, middle, 510, 118, mix(brass, Color::rgb(0x2A2733), 0.62f));
    flame(pen, middle, 512, 104);
    line(pen, {{306, 514}, {378, 500}}, 9, bark);
    line(pen, {{306, 500}, {378, 514}}, 9, bark);
    for (const auto& [x, y, size, weapon] :
         {std::tuple(216.0, 556.0, 112.0, 1.0), std::tuple(278.0, 574.0, 122.0, -1.0),
          std::tuple(404.0, 574.0, 120.0, 1.0), std::tuple(464.0, 556.0, 114.0, -1.0)})
        traveller(pen, x, y, size, night, weapon);
    foreground(pen, 97, 572, 8);
}

/// Draws a landscape with a huge skull and ribs.
void skull(const Pen& pen)
{
    const Air air{Color::rgb(0x16211F), Color::rgb(0x7F9A7A), Color::rgb(0x26352F), 221, 460};
    const Color bone = Color::rgb(0xD8D2B4), shade = Color::rgb(0x8F917A), hole = Color::rgb(0x121B19);
    paint(pen, air);
    disc(pen, middle, 150, 84, Color::rgb(0xE4EBCB));
    hills(pen, air, 2);
    for (const double side : {-1.0, 1.0})
        for (int i = 0; i < 4; ++i) { // ribs
            // Outer ribs are lower, 112 instead of 190 units, and thinner, 7 instead of 13. They
            // bend outwards first and end 30 units inside their foot.
            const double x = middle + side * (150 + 46 * i), high = 190 - 26 * i;
            cairo_move_to(*pen, x, 520);
            cairo_curve_to(*pen, x + side * 46, 520 - high * 0.6, x + side * 20, 520 - high, x - side * 30, 510 - high);
            pen.color(i % 2 ? shade : mix(bone, shade, 0.4f));
            pen.stroke(13 - 2 * i);
        }
    // The skull is drawn over the ribs. Its outline goes from the left cheek over the top to the
    // right one and back along the jaw, with matching distances from the middle on both sides.
    cairo_move_to(*pen, middle - 96, 420);
    cairo_curve_to(*pen, middle - 128, 250, middle - 60, 214, middle, 214);
    cairo_curve_to(*pen, middle + 60, 214, middle + 128, 250, middle + 96, 420);
    cairo_line_to(*pen, middle + 62, 440);
    cairo_line_to(*pen, middle + 54, 510);
    cairo_line_to(*pen, middle - 54, 510);
    cairo_line_to(*pen, middle - 62, 440);
    pen.color(bone);
    pen.fill();
    for (const double side : {-1.0, 1.0}) {
        area(pen,
             {{middle + side * 20, 352},
              {middle + side * 70, 330},
              {middle + side * 78, 372},
              {middle + side * 34, 392}},
             hole);
        disc(pen, middle + side * 50, 364, 8, Color::rgb(0x9BF0C0));
    }
    area(pen, {{middle, 396}, {middle + 14, 428}, {middle - 14, 428}}, hole);
    // Fields of 13 units with gaps of 4, within the jaw's 54 units on each side. Those in the
    // colour of the bone merge with it, so three darker ones are seen.
    for (int i = 0; i < 6; ++i) box(pen, middle - 50 + 17 * i, 462, middle - 37 + 17 * i, 500, i % 2 ? bone : shade);
    mist(pen, 452, Color::rgb(0xB4C8A8).withAlpha(0.45f), 41);
    ridge(pen, width, height, 524, 500, 8, 37, Color::rgb(0x1B2622));
    for (const auto& [x, lean] : {std::pair(206.0, -8.0), std::pair(474.0, 10.0), std::pair(240.0, 6.0)}) {
        line(pen, {{x, 540}, {x + lean, 470}}, 5, Color::rgb(0x9AA4A0));
        line(pen, {{x + lean - 10, 482}, {x + lean + 12, 482}}, 4, brass);
    }
    foreground(pen, 98, 548, 16);
}

// ---- Atlases

struct Place
{
    std::string name;
    // A plain function pointer, so a lambda fits only if it captures nothing, as those for the two
    // versions of `lair`.
    void (*draw)(const Pen&);
    // Applies if an entry has just two values. It is built from `name`, which therefore has to be
    // declared before it.
    std::string card = name + ".card";
};

/// Writes an atlas with three images per row. Each image has a second entry for its middle part, such as "map_007.card".
void write(const std::filesystem::path& folder, const std::string& atlas, int cardWidth,
           const std::vector<Place>& places)
{
    constexpr int columns = 3, gap = 2;
    // Rounds up: 8 images need (8 + 2) / 3 = 3 rows, 7 also 3, and 2 need one.
    const int rows = (static_cast<int>(places.size()) + columns - 1) / columns;
    // The gap is only between images, so the one after the last column and row is subtracted: 3 *
    // 682 - 2 = 2044 units of width. The format has no transparency, and cells without an image
    // stay black.
    cairo_surface_t* const surface =
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, columns * (width + gap) - gap, rows * (height + gap) - gap);
    cairo_t* const cairo = cairo_create(surface);
    std::ofstream list(folder / (atlas + ".json"));
    // Writes one entry without a separator, which the caller adds. Names go into the JSON as they
    // are, so they must not contain quotes or backslashes.
    const auto entry = [&](const std::string& name, int x, int y, int w, int h) {
        list << "    \"" << name << "\": {\"x\":" << x << ",\"y\":" << y << ",\"width\":" << w << ",\"height\":" << h
             << "}";
    };
    list << "{\n";
    // The brace that ends the list is written after the last image, so `places` must not be empty.
    for (size_t i = 0; i < places.size(); ++i) {
        // Images fill the rows from left to right: number 4 is in column 1 of row 1, at (682,
        // 592).
        const int x = static_cast<int>(i) % columns * (width + gap), y = static_cast<int>(i) / columns * (height + gap);
        cairo_save(cairo);
        cairo_rectangle(cairo, x, y, width, height);
        // Scenes draw beyond their edges, and the clip protects the neighbours. It is set in
        // coordinates of the atlas, before the translation that gives each scene its origin at (0,
        // 0). The restore must follow for each image, since clips intersect and the next one would
        // otherwise be empty.
        cairo_clip(cairo);
        cairo_translate(cairo, x, y);
        places[i].draw(Pen(cairo));
        cairo_restore(cairo);
        entry(places[i].name, x, y, width, height);
        list << ",\n";
        // The card is cut from the centre of the same image without drawing it again. For a width
        // of 208 it starts 236 units from the left and 12 from the top, for 228 it starts 226 from
        // the left.
        entry(places[i].card, x + (width - cardWidth) / 2, y + (height - cardHeight) / 2, cardWidth, cardHeight);
        list << (i + 1 < places.size() ? ",\n" : "\n}\n");
    }
    const std::string picture = folder / (atlas + ".png");
    // A list that could not be opened or written shows up here at the latest, as the stream
    // remembers the failure. In that case the picture is not written.
    const bool written = list.flush() && cairo_surface_write_to_png(surface, picture.c_str()) == CAIRO_STATUS_SUCCESS;
    // Both are released before the exception, which would otherwise skip this.
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    if (!written) throw std::runtime_error("Cannot write to " + folder.string());
}
} // namespace

int main(int count, char** arguments)
{
    // Wrong usage ends with 2, a failure to write with 1.
    if (count != 2) {
        std::cerr << "make_dungeons FOLDER\n  FOLDER  where the pictures go: content/UI/Parts\n";
        return 2;
    }
    try {
        // The atlases are written one after the other, and the first failure ends the run; those
        // finished before it remain in the folder.
        write(arguments[1], "Dungeons", 208,
              {{"map_004", trainingGround},
               {"map_005", hallOfMasters},
               {"map_007", goldMine},
               {"garden", herbGarden},
               {"tower", endlessTower},
               {"bosses", bosses},
               {"hunting", huntingGround},
               {"grave", giantsGrave}});
        write(arguments[1], "Bosses", 208,
              {{"lair", [](const Pen& pen) { lair(pen, true); }, "con_bossdengeon_02"},
               {"lair_dark", [](const Pen& pen) { lair(pen, false); }, "con_bossdengeon_01"}});
        write(arguments[1], "DungeonDays", 208,
              {{"day_0", moonLake},
               {"day_1", beaconRidge},
               {"day_2", thunderFalls},
               {"day_3", oldGrove},
               {"day_4", bellGorge},
               {"day_5", clayCaves},
               {"day_6", sunGate}});
        // These cards are 228 units wide instead of 208, so they show 10 more units on each side.
        write(arguments[1], "PartyDungeons", 228,
              {{"map_009", walledUpGallery},
               {"map_011", oldGate},
               {"map_012", redFort},
               {"map_013", hallOfTrials},
               {"raid", raidCamp},
               {"skull", skull}});
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
