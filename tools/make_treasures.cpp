// Draws the treasures and their backgrounds: make_treasures content/UI

#include "Pen.h"

#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <stdexcept>
#include <vector>

namespace
{
const Color brass = Color::rgb(0xC08F45), gold = Color::rgb(0xF2D69B), lacquer = Color::rgb(0xA83A2C),
            jade = Color::rgb(0x7FC08A), bark = Color::rgb(0x4B3A2C), ink = Color::rgb(0x211915),
            paper = Color::rgb(0xF4EADA);

// Creates missing parent folders, lets draw paint on a transparent surface, then saves it. Cairo's
// status is kept while both objects are released, so the exception for a failed save leaves
// neither behind.
void write(const std::filesystem::path& file, int width, int height, const std::function<void(const Pen&)>& draw)
{
    create_directories(file.parent_path());
    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* const cairo = cairo_create(surface);
    draw(Pen(cairo));
    const cairo_status_t status = cairo_surface_write_to_png(surface, file.c_str());
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error("Cannot write " + file.string());
}

// ---- Shapes, in a square of 100 units

/// Fills the path, with a thin outline.
void shape(const Pen& pen, Color color, Color line = brass)
{
    pen.color(color);
    // Keeps the path, because the stroke below outlines the same one.
    cairo_fill_preserve(*pen);
    pen.color(line);
    pen.stroke(1.2);
}
// Needs an empty path: cairo_arc would join an unfinished one to the circle with a straight line.
void disc(const Pen& pen, double x, double y, double radius, Color color, Color line = brass)
{
    cairo_arc(*pen, x, y, radius, 0, 2 * pi);
    shape(pen, color, line);
}
using Points = std::initializer_list<std::pair<double, double>>;
// On an empty path the first cairo_line_to only sets the starting point, so no separate move is
// needed.
void line(const Pen& pen, Points points, double width, Color color)
{
    for (const auto& [x, y] : points) cairo_line_to(*pen, x, y);
    pen.color(color);
    pen.stroke(width);
}
void area(const Pen& pen, Points points, Color color)
{
    for (const auto& [x, y] : points) cairo_line_to(*pen, x, y);
    cairo_close_path(*pen);
    shape(pen, color);
}
/// A point on the right side of a vessel's outline; the left side mirrors the right one. The greater `bulge` is, the farther
/// the line from the previous point curves outwards.
struct Side
{
    double x, y, bulge;
};
// Expects the right side from top to bottom, with at least one point; the bulge of the first is
// not used. In the gourd, the line from {55, 13} to {55, 42, 10} gets out = 55 + 10 = 65, with
// control points at heights 21.7 and 33.3. The curve itself gets three quarters of the way there,
// to x = 62.5.
void vessel(const Pen& pen, std::vector<Side> side, Color color)
{
    cairo_move_to(*pen, 100 - side[0].x, side[0].y);
    cairo_line_to(*pen, side[0].x, side[0].y);
    for (size_t i = 1; i < side.size(); ++i) {
        const Side &from = side[i - 1], &to = side[i];
        const double out = std::max(from.x, to.x) + to.bulge;
        cairo_curve_to(*pen, out, from.y + (to.y - from.y) * 0.3, out, from.y + (to.y - from.y) * 0.7, to.x, to.y);
    }
    // Returns up the left side. The bulge now comes from `from`, the lower point, since it belongs
    // to the line above that point. Heights at 0.3 and 0.7 simply swap when the direction turns,
    // so the sides mirror exactly. The first cairo_line_to draws the bottom; later ones have no
    // length.
    for (size_t i = side.size() - 1; i > 0; --i) {
        const Side &from = side[i], &to = side[i - 1];
        const double out = 100 - std::max(from.x, to.x) - from.bulge;
        cairo_line_to(*pen, 100 - from.x, from.y);
        cairo_curve_to(*pen, out, from.y + (to.y - from.y) * 0.3, out, from.y + (to.y - from.y) * 0.7, 100 - to.x,
                       to.y);
    }
    shape(pen, color);
}
void tassel(const Pen& pen, double x, double y)
{
    line(pen, {{x, y}, {x, y + 6}}, 1.2, gold);
    disc(pen, x, y + 8, 2, lacquer);
    for (const double dx : {-2.0, 0.0, 2.0}) line(pen, {{x, y + 10}, {x + dx, y + 20}}, 1.2, lacquer);
}

// ---- Treasures by type

void gourd(const Pen& pen)
{
    // The stem comes first, so that the body covers its lower end.
    line(pen, {{50, 14}, {54, 6}, {62, 8}}, 2.4, bark);
    vessel(pen, {{55, 13, 0}, {55, 42, 10}, {58, 46, -2}, {60, 90, 18}}, mix(jade, ink, 0.25f));
    line(pen, {{41, 44}, {59, 44}}, 3, lacquer);
    tassel(pen, 60, 45);
    // Cairo's angles turn clockwise on the picture: pi points left and 1.5 pi up. This gleam
    // therefore lies at the upper left of the lower bulb.
    cairo_arc(*pen, 40, 68, 9, pi * 0.9, pi * 1.4);
    pen.color(paper);
    pen.stroke(1.6);
}

void mirror(const Pen& pen)
{
    area(pen, {{46, 70}, {54, 70}, {53, 94}, {47, 94}}, bark);
    disc(pen, 50, 40, 30, mix(brass, ink, 0.35f), gold);
    disc(pen, 50, 40, 22, mix(jade, ink, 0.55f));
    // Radius 26 is the middle of the rim, between the discs of 22 and 30.
    for (int i = 0; i < 12; ++i) {
        const double angle = i * pi / 6;
        disc(pen, 50 + 26 * std::cos(angle), 40 + 26 * std::sin(angle), 1.4, gold, gold);
    }
    line(pen, {{38, 48}, {58, 28}}, 2, mix(paper, jade, 0.4f));
    line(pen, {{45, 50}, {60, 35}}, 1.2, mix(paper, jade, 0.4f));
}

void fan(const Pen& pen)
{
    const double from = pi * 1.1, to = pi * 1.9;
    cairo_arc(*pen, 50, 78, 48, from, to);
    // Runs back along the inner radius, so that the path encloses a band and not two crossing
    // arcs. Cairo adds the straight edge between the arcs.
    cairo_arc_negative(*pen, 50, 78, 20, to, from);
    cairo_close_path(*pen);
    shape(pen, mix(lacquer, ink, 0.25f));
    cairo_arc(*pen, 50, 78, 39, from, to);
    pen.color(gold);
    pen.stroke(1);
    // Eleven ribs, 14.4 degrees apart. Only 0 and 10 leave no remainder, so the two outer ribs are
    // thick.
    for (int i = 0; i <= 10; ++i) {
        const double angle = from + (to - from) * i / 10;
        line(pen, {{50, 78}, {50 + 48 * std::cos(angle), 78 + 48 * std::sin(angle)}}, i % 10 == 0 ? 3 : 1.2, brass);
    }
    disc(pen, 50, 78, 3, gold);
}

void pearl(const Pen& pen)
{
    disc(pen, 50, 40, 24, mix(paper, jade, 0.25f), paper);
    cairo_arc(*pen, 50, 40, 17, pi * 1.0, pi * 1.5);
    pen.color(Color{1, 1, 1, 0.9f});
    pen.stroke(3);
    // The middle row has four waves instead of five and is shifted by 8, half the distance of 16,
    // so its waves stand between those of its neighbours. Lower rows come later and overlap the
    // upper ones.
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 5 - row % 2; ++i) {
            const double x = 18 + 16 * i + (row % 2) * 8, y = 70 + 7 * row;
            // The largest comes first, or it would cover the smaller ones.
            for (const double radius : {9.0, 5.5, 2.0}) {
                cairo_arc(*pen, x, y, radius, pi, 2 * pi);
                shape(pen, mix(Color::rgb(0x3F5478), ink, 0.2f * static_cast<float>(row)));
            }
        }
}

void burner(const Pen& pen)
{
    // The legs begin at 74, but the bowl drawn next reaches down to 80 and hides their tops.
    for (const double x : {34.0, 50.0, 66.0}) area(pen, {{x - 4, 74}, {x + 4, 74}, {x + 2, 92}, {x - 2, 92}}, bark);
    vessel(pen, {{78, 56, 0}, {66, 80, 4}}, mix(brass, ink, 0.4f));
    area(pen, {{18, 50}, {82, 50}, {80, 57}, {20, 57}}, brass);
    vessel(pen, {{54, 34, 0}, {74, 50, 2}}, mix(brass, ink, 0.3f));
    disc(pen, 50, 32, 4, gold);
    for (const double x : {40.0, 50.0, 60.0}) disc(pen, x, 43, 1.8, lacquer);
    cairo_move_to(*pen, 50, 26);
    cairo_curve_to(*pen, 62, 20, 40, 14, 52, 4);
    pen.color(mix(paper, ink, 0.3f));
    pen.stroke(2);
}

void bell(const Pen& pen)
{
    // Only stroked, unlike a disc, so the loop stays open in the middle.
    cairo_arc(*pen, 50, 14, 7, 0, 2 * pi);
    pen.color(brass);
    pen.stroke(3);
    vessel(pen, {{58, 20, 0}, {70, 40, 0}, {78, 82, -4}}, mix(jade, bark, 0.6f));
    // The bands follow the widening body: 31 to 69 at height 40, and 25 to 75 at height 72.
    for (const double y : {40.0, 72.0}) line(pen, {{y < 50 ? 31 : 25, y}, {y < 50 ? 69 : 75, y}}, 2, brass);
    for (const double y : {49.0, 57.0, 65.0})
        for (const double x : {36.0, 43.0, 57.0, 64.0}) disc(pen, x, y, 2.2, gold);
    area(pen, {{20, 80}, {80, 80}, {80, 86}, {20, 86}}, brass);
}

void compass(const Pen& pen)
{
    area(pen, {{14, 14}, {86, 14}, {86, 86}, {14, 86}}, mix(bark, ink, 0.3f));
    disc(pen, 50, 50, 32, mix(brass, ink, 0.4f), gold);
    disc(pen, 50, 50, 20, ink);
    // A mark every 15 degrees; each third one starts at 23 instead of 27 and is longer.
    for (int i = 0; i < 24; ++i) {
        const double angle = i * pi / 12, x = std::cos(angle), y = std::sin(angle), inner = i % 3 == 0 ? 23 : 27;
        line(pen, {{50 + inner * x, 50 + inner * y}, {50 + 30 * x, 50 + 30 * y}}, 1.2, gold);
    }
    Points stars{{40, 60}, {44, 55}, {50, 53}, {54, 48}, {60, 50}, {62, 42}, {55, 39}};
    line(pen, stars, 0.8, brass);
    for (const auto& [x, y] : stars) disc(pen, x, y, 1.6, paper, paper);
}

void casket(const Pen& pen)
{
    area(pen, {{16, 44}, {84, 44}, {84, 84}, {16, 84}}, mix(lacquer, ink, 0.35f));
    // The lid overlaps the box by two units, from 44 to 46, and covers its upper edge.
    area(pen, {{22, 26}, {78, 26}, {88, 46}, {12, 46}}, mix(lacquer, ink, 0.15f));
    for (const double x : {24.0, 76.0}) line(pen, {{x, 46}, {x, 84}}, 3, brass);
    area(pen, {{44, 42}, {56, 42}, {56, 60}, {44, 60}}, gold);
    disc(pen, 50, 50, 2.2, ink, ink);
    line(pen, {{50, 50}, {50, 56}}, 1.6, ink);
}

/// Draws evening hills, seamless at the left and right.
void hills(const Pen& pen, double top, Color sky, Color far)
{
    constexpr double width = 640, height = 360;
    cairo_rectangle(*pen, 0, top, width, height);
    pen.gradient(top, top + height, {{0, mix(sky, ink, 0.5f)}, {0.6, mix(sky, far, 0.45f)}, {1, mix(sky, ink, 0.7f)}});
    pen.fill();
    // Each row lies 45 lower and is darker, and covers the foot of the one behind it.
    for (int row = 0; row < 3; ++row) {
        cairo_move_to(*pen, 0, top + height);
        for (int x = 0; x <= 640; x += 4) {
            // One full turn across the picture. The sines below multiply it by whole numbers, so
            // both edges get the same height: in row 0, top + 210 at x = 0 and at x = 640. A
            // fractional factor would show a seam.
            const double turn = x * 2 * pi / width;
            cairo_line_to(*pen, x,
                          top + 210 + 45 * row - 26 * std::sin(turn * (row + 1) + row) - 10 * std::sin(turn * 5 + row));
        }
        cairo_line_to(*pen, width, top + height);
        cairo_close_path(*pen);
        pen.color(mix(mix(sky, far, 0.3f), ink, 0.35f + 0.25f * static_cast<float>(row)));
        pen.fill();
    }
}
} // namespace

int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "make_treasures FOLDER\n  FOLDER  where the pictures go: content/UI\n";
        return 1;
    }
    const std::filesystem::path folder = arguments[1];
    constexpr int size = 384;
    int type = 0;
    // The order of this list gives the file names: gourd becomes Treasure_01 and casket
    // Treasure_08. The fixed "0" before the number suits at most nine types.
    for (const auto draw : {gourd, mirror, fan, pearl, burner, bell, compass, casket})
        write(folder / "Img/Treasure" / ("Treasure_0" + std::to_string(++type) + ".png"), size, size,
              [&](const Pen& pen) {
                  // Maps the square of 100 units to 384 pixels, so an outline of 1.2 units is
                  // about 4.6 pixels wide.
                  cairo_scale(*pen, size / 100.0, size / 100.0);
                  cairo_set_line_join(*pen, CAIRO_LINE_JOIN_ROUND);
                  cairo_set_line_cap(*pen, CAIRO_LINE_CAP_ROUND);
                  draw(pen);
              });
    // Two pictures of 360 rows with 4 transparent rows between them make 724.
    write(folder / "Parts/TreasureBackgrounds.png", 640, 724, [](const Pen& pen) {
        hills(pen, 0, Color::rgb(0x141D36), Color::rgb(0x3F5478));
        hills(pen, 364, Color::rgb(0x3A1A1C), Color::rgb(0x8A4A3A));
    });
    // These rectangles have to match the tops 0 and 364 above and the size in hills. The file
    // comes after the picture because write creates the folder Parts, which std::ofstream would
    // not.
    std::ofstream(folder / "Parts/TreasureBackgrounds.json")
        << "{\n    \"Treasure_bg_01\": {\"x\":0,\"y\":0,\"width\":640,\"height\":360},\n"
           "    \"Treasure_bg_02\": {\"x\":0,\"y\":364,\"width\":640,\"height\":360}\n}\n";
}
