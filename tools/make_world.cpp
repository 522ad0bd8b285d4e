// Draws the world map, in ink on old paper:
//
//     make_world content/UI/Parts/World.png
//
// Layout of the zone markers: content/UI/ScriptPrefab/Window/InterMap.json.

#include "engine/Theme.h"
#include "Pen.h"

#include <iostream>
#include <random>
#include <span>
#include <vector>

namespace
{
using Point = std::pair<double, double>;
// Everything is drawn in units; the file gets 1600 by 1200 pixels.
constexpr double width = 1200, height = 900, pixels = 4.0 / 3; // `pixels` per unit

// Paints the map from back to front, each step over the earlier ones. The steps share one random
// generator, so an added, removed or moved call of between changes the random shapes and places of
// everything drawn after it.
class World
{
public:
    explicit World(cairo_t* cairo) : pen(cairo) {}
    void paint()
    {
        pen.gradient(0, height, {{0, mix(ground, ink, 0.12f)}, {0.35, ground}, {1, mix(ground, brass, 0.15f)}});
        cairo_paint(*pen);
        // The fibres alternate between ink and paper at 6 percent opacity, so they roughen the
        // ground without changing its overall tone much.
        for (int i = 0; i < 900; ++i) { // paper fibres
            const double x = between(0, width), y = between(0, height);
            cairo_move_to(*pen, x, y);
            cairo_line_to(*pen, x + between(-14, 14), y + between(-3, 3));
            pen.color((i % 2 ? paper : ink).withAlpha(0.06f));
            pen.stroke(1);
        }
        // The wider, darker line goes first and shows as a bank of 2 units on both sides of the
        // water. The river ends at {1060, 720}, beyond the coast, so the sea drawn next covers its
        // mouth.
        line(river, 24, mix(ink, ground, 0.55f));
        line(river, 20, water);
        sea();
        // Three ranges with feet at 190, 252 and 314, the nearer ones with smaller mountains. The
        // last range leaves out x from 450 to 830, where the bamboo forest goes. Starting at -20
        // and running past the width lets the page edges cut through mountains.
        for (int row = 0; row < 3; ++row)
            for (double x = -20 + row * 45; x < width + 60; x += between(95, 150))
                if (row < 2 || std::abs(x - 640) > 190) mountain(x, 190 + row * 62, between(110, 165) - row * 14);
        // In each group, left, right and bottom, the feet go down the page, so nearer mountains
        // cover farther ones.
        for (const auto& [x, y, size] : {std::array{70.0, 420.0, 130.0},
                                         {150, 500, 110},
                                         {60, 590, 140},
                                         {1120, 420, 120},
                                         {1040, 470, 90},
                                         {170, 840, 120},
                                         {60, 870, 110},
                                         {420, 880, 80}})
            mountain(x, y, size);
        roads();

        // Stalks fill an ellipse around {650, 372}, 150 by 68, but keep out of a clearing of 46 by
        // 30 in its middle. At {650, 378} the second distance is 6 / 30 = 0.2, so nothing grows
        // there. Rows run downwards, so the front stalks overlap those behind.
        for (double y = 300; y < 440; y += 13) // bamboo forest
            for (double x = 500; x < 800; x += between(15, 26))
                if (std::hypot((x - 650) / 150, (y - 372) / 68) < 1 && std::hypot((x - 650) / 46, (y - 372) / 30) > 1)
                    bamboo(x, y, between(40, 58));
        mist(600, 425, 260);
        mist(730, 330, 180);

        for (int i = 0; i < 60; ++i) { // groves
            const double x = between(120, 1000), y = between(480, 860);
            // Keeps trees out of the village and away from the sea. The points of the coast have
            // sums x + 0.95 y of 1634 and more, so the limit of 1560 stays inland. Rejected places
            // are not replaced, so 60 is only the upper limit.
            const bool isTaken = std::hypot(x - 590, y - 650) < 130 || x + y * 0.95 > 1560;
            if (!isTaken && !isAtRiver(x, y)) tree(x, y, between(20, 32), i % 5 ? leaf : mix(lacquer, brass, 0.35f));
        }
        for (const auto& [x, y] : {Point{520, 680}, {552, 706}, {640, 700}, {668, 676}, {612, 722}, {500, 650}})
            house(x, y, 34);
        for (const auto& [x, y] : {Point{480, 630}, {700, 650}, {690, 700}, {540, 640}}) tree(x, y, 34, leaf);
        // Crosses the river at its point {600, 610}. The narrower lacquer line leaves 2.5 units of
        // ink on each side as railings.
        for (const auto& [wide, color] : {std::pair(14.0, ink), {9.0, lacquer}}) // bridge
            line(std::vector<Point>{{600, 580}, {603, 606}, {600, 636}}, wide, color);
        mist(1010, 330, 170);
        mist(240, 640, 200);

        // The frame comes last, so that no mountain, sea or mist covers it.
        pen.box(width, height, 10);
        pen.color(ink);
        pen.stroke(3);
        pen.box(width, height, 17);
        pen.stroke(1);
    }

private:
    const Pen pen;
    const Color night = Theme::color("night"), paper = Theme::color("paper"), brass = Theme::color("brass");
    const Color jade = Theme::color("jade"), lacquer = Theme::color("lacquer"), bark = Theme::color("bark");
    // Members are initialized in the order of their declaration: ground and ink need the theme
    // colours above, and water and leaf need ground.
    const Color ground = mix(mix(paper, brass, 0.32f), night, 0.24f), ink = mix(night, bark, 0.35f);
    const Color water = mix(mix(Color::rgb(0x4F8A96), ground, 0.35f), night, 0.12f);
    const Color leaf = mix(mix(jade, ground, 0.25f), night, 0.35f);

    // Used both for drawing and by isAtRiver, so the trees follow any change of the course.
    const std::vector<Point> river{{235, 150}, {250, 240}, {290, 350}, {250, 440}, {330, 530}, {470, 560},
                                   {600, 610}, {740, 600}, {850, 660}, {960, 690}, {1060, 720}};

    // The fixed seed makes each run of the program draw the same map.
    std::mt19937 chance{7};
    double between(double low, double high) { return std::uniform_real_distribution<double>(low, high)(chance); }

    /// Adds to the path a smooth curve that passes through all `points`.
    void curve(std::span<const Point> points)
    {
        // Repeats the last point beyond the end, so the final piece has an `after`. There has to
        // be at least one point, as size() - 1 would wrap around for none.
        auto at = [&](size_t i) { return points[std::min(i, points.size() - 1)]; };
        cairo_move_to(*pen, at(0).first, at(0).second);
        for (size_t i = 0; i + 1 < points.size(); ++i) {
            // Makes each piece a Bezier curve whose direction at a point is parallel to the line
            // between its neighbours, so pieces join without a kink. For the first piece of the
            // river, `before` equals `from`, and the control points are {237.5, 165} and about
            // {240.8, 206.7}.
            const Point before = at(i == 0 ? 0 : i - 1), from = at(i), to = at(i + 1), after = at(i + 2);
            cairo_curve_to(*pen, from.first + (to.first - before.first) / 6,
                           from.second + (to.second - before.second) / 6, to.first - (after.first - from.first) / 6,
                           to.second - (after.second - from.second) / 6, to.first, to.second);
        }
    }

    void line(std::span<const Point> points, double wide, Color color)
    {
        curve(points);
        pen.color(color);
        pen.stroke(wide);
    }

    /// Draws a mountain, dark at the top and fading into mist at its foot.
    void mountain(double x, double foot, double size)
    {
        std::vector<Point> outline{{x - size * 0.75, foot}};
        // Shares of the size, from left to right, each shifted a little at random so that no two
        // mountains look stamped.
        for (const auto& [across, up] : {Point{-0.5, 0.28},
                                         {-0.3, 0.62},
                                         {-0.14, 0.8},
                                         {0, 1},
                                         {0.1, 0.9},
                                         {0.26, 0.58},
                                         {0.42, 0.36},
                                         {0.56, 0.16}})
            outline.emplace_back(x + size * (across + between(-0.03, 0.03)), foot - size * (up + between(-0.05, 0.05)));
        outline.emplace_back(x + size * 0.75, foot);
        for (const auto& [px, py] : outline) cairo_line_to(*pen, px, py);
        cairo_close_path(*pen);
        // The ground colour with no opacity at the foot avoids a hard lower edge over whatever
        // lies behind.
        pen.gradient(foot - size, foot,
                     {{0, mix(ink, leaf, 0.25f)}, {0.45, mix(ink, ground, 0.55f)}, {1, ground.withAlpha(0)}});
        pen.fill();
        // Shaded side.
        const Point top = outline[4];
        for (const auto& [across, up] :
             {Point{0, 0}, {0.1, -0.1}, {0.26, -0.42}, {0.4, -0.66}, {0.12, -0.6}, {0.05, -0.3}})
            cairo_line_to(*pen, top.first + size * across, top.second - size * up);
        cairo_close_path(*pen);
        pen.gradient(top.second, top.second + size * 0.66, {{0, ink.withAlpha(0.5f)}, {1, ink.withAlpha(0)}});
        pen.fill();
    }

    // Lets Cairo test the place against a stroke 70 wide, which means within 35 units of the
    // middle of the river. The test point is 8 above the foot of the tree. The path has to be
    // cleared, or the tree would be drawn with the river in it.
    bool isAtRiver(double x, double y)
    {
        curve(river);
        cairo_set_line_width(*pen, 70);
        const bool isNear = cairo_in_stroke(*pen, x, y - 8);
        cairo_new_path(*pen);
        return isNear;
    }

    void tree(double x, double y, double size, Color color)
    {
        pen.color(ink);
        cairo_rectangle(*pen, x - 1, y - size * 0.4, 2, size * 0.4);
        pen.fill();
        // The crown reaches from 0.27 to 1.08 of the size and hides the top of the trunk, which
        // ends at 0.4.
        for (const auto& [across, up, radius] : {std::array{-0.2, 0.55, 0.28}, {0.2, 0.55, 0.28}, {0.0, 0.78, 0.3}}) {
            cairo_arc(*pen, x + across * size, y - up * size, radius * size, 0, 2 * pi);
            pen.color(color);
            pen.fill();
        }
    }

    void bamboo(double x, double y, double size)
    {
        const double lean = between(-0.12, 0.12) * size;
        cairo_move_to(*pen, x, y);
        cairo_line_to(*pen, x + lean, y - size);
        pen.color(mix(leaf, ink, 0.4f));
        pen.stroke(2.4);
        // Leaves at 0.45, 0.59, 0.73, 0.87 and 1.01 of the height. The limit of 1.02 keeps the
        // last one despite rounding. Multiplying lean by the same share keeps each leaf on the
        // slanting stalk.
        for (double up = 0.45; up < 1.02; up += 0.14) {
            const double side = between(0, 1) < 0.5 ? -1 : 1, fromX = x + lean * up, fromY = y - size * up;
            cairo_move_to(*pen, fromX, fromY);
            cairo_curve_to(*pen, fromX + side * 8, fromY - 6, fromX + side * 16, fromY - 2, fromX + side * 20,
                           fromY + 6);
            cairo_curve_to(*pen, fromX + side * 12, fromY + 2, fromX + side * 6, fromY + 2, fromX, fromY);
            pen.color(leaf);
            pen.fill();
        }
    }

    void house(double x, double y, double size)
    {
        cairo_rectangle(*pen, x - size * 0.36, y - size * 0.4, size * 0.72, size * 0.4);
        pen.color(mix(paper, brass, 0.2f));
        pen.fill();
        // The roof starts at 0.34, below the top of the walls at 0.4, so no gap shows between
        // them, and it overhangs them by 0.26 of the size on each side.
        cairo_move_to(*pen, x - size * 0.62, y - size * 0.34);
        cairo_curve_to(*pen, x - size * 0.3, y - size * 0.42, x - size * 0.2, y - size * 0.7, x, y - size * 0.78);
        cairo_curve_to(*pen, x + size * 0.2, y - size * 0.7, x + size * 0.3, y - size * 0.42, x + size * 0.62,
                       y - size * 0.34);
        cairo_close_path(*pen);
        pen.color(mix(ink, lacquer, 0.3f));
        pen.fill();
    }

    void mist(double x, double y, double wide)
    {
        for (int i = 0; i < 7; ++i) {
            const double w = wide * between(0.3, 0.6), high = between(7, 13);
            // The scale turns a unit circle into a flat ellipse. Cairo transforms points when they
            // join the path, and restoring does not touch the path, so the ellipse stays. Patches
            // are half opaque and grow denser where they overlap.
            cairo_save(*pen);
            cairo_translate(*pen, x + between(-0.5, 0.5) * wide, y + between(-16, 16));
            cairo_scale(*pen, w / 2, high);
            cairo_arc(*pen, 0, 0, 1, 0, 2 * pi);
            cairo_restore(*pen);
            pen.color(mix(ground, paper, 0.5f).withAlpha(0.5f));
            pen.fill();
        }
    }

    void sea()
    {
        // Starts right of the page and ends below it, so the shore runs to both edges.
        const std::vector<Point> coast{{1210, 560}, {1130, 590}, {1075, 650}, {1010, 690},
                                       {960, 760},  {880, 800},  {850, 860},  {770, 910}};
        // Paints the palest shallows first, shifted 15.6 units up and left, then a band shifted
        // 7.8, then the sea itself. The opposite order would hide the shallows.
        for (const double shallow : {26.0, 13.0, 0.0}) {
            cairo_save(*pen);
            cairo_translate(*pen, shallow > 0 ? -shallow * 0.6 : 0, shallow > 0 ? -shallow * 0.6 : 0);
            curve(coast);
            cairo_restore(*pen);
            cairo_line_to(*pen, width + 40, height + 40);
            cairo_line_to(*pen, width + 40, 500);
            pen.color(mix(water, ground, static_cast<float>(shallow) / 40));
            pen.fill();
        }
        for (int i = 0; i < 46; ++i) { // waves
            const double x = between(880, 1190), y = between(640, 890);
            // The coast's points have sums of at most 1742, so waves stay off the shore. Skipped
            // ones are not replaced.
            if (x + y * 0.95 < 1760) continue;
            // The first arc ends near x + 8 and the second starts near x + 7 at the same height,
            // so the line Cairo adds between them does not show.
            cairo_arc(*pen, x, y, 9, pi * 1.15, pi * 1.85);
            cairo_arc(*pen, x + 15, y, 9, pi * 1.15, pi * 1.85);
            pen.color(mix(water, paper, 0.35f));
            pen.stroke(1.5);
        }
    }

    void roads()
    {
        for (const auto& road :
             std::vector<std::vector<Point>>{{{590, 640}, {610, 560}, {590, 470}, {640, 380}, {650, 330}},
                                             {{650, 330}, {740, 300}, {830, 330}, {900, 300}},
                                             {{590, 640}, {480, 690}, {360, 680}, {260, 730}},
                                             {{590, 640}, {680, 740}, {720, 820}}})
        {
            const double dashes[] = {10, 8};
            cairo_set_dash(*pen, dashes, 2, 0);
            line(road, 4, mix(lacquer, ink, 0.35f).withAlpha(0.8f));
            // The dashes stay set in the context until removed. Otherwise they would break up
            // later strokes, and isAtRiver would take the gaps for dry land.
            cairo_set_dash(*pen, nullptr, 0, 0);
        }
    }
};
} // namespace

int main(int count, char** arguments)
{
    // The exit code is 2 for wrong arguments and 1 for a picture that cannot be written.
    if (count != 2) {
        std::cerr << "make_world FILE\n  FILE  the picture: content/UI/Parts/World.png\n";
        return 2;
    }
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_RGB24, static_cast<int>(width * pixels),
                                                          static_cast<int>(height * pixels));
    cairo_t* cairo = cairo_create(surface);
    // From here on coordinates are units, as World expects; only the surface is measured in
    // pixels.
    cairo_scale(cairo, pixels, pixels);
    World(cairo).paint();
    const bool written = cairo_surface_write_to_png(surface, arguments[1]) == CAIRO_STATUS_SUCCESS;
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    if (!written) std::cerr << "Cannot write " << arguments[1] << '\n';
    return written ? 0 : 1;
}
