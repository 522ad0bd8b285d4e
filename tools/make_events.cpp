// Draws the event banners and the roulette wheel: make_events content

#include "Scenery.h"

#include <fstream>
#include <functional>
#include <iostream>
#include <string>
#include <vector>

namespace
{
// The scenes below are drawn in pixels of a banner of this size. save() has a width, height and
// columns of its own, which hide these.
constexpr int width = 444, height = 296, columns = 3;
const Color gold = Color::rgb(0xF2D69B), brass = Color::rgb(0xC08F45), lacquer = Color::rgb(0xA83A2C),
            night = Color::rgb(0x120E0C), paper = Color::rgb(0xF4EADA), jade = Color::rgb(0x7FC08A);

// cairo_arc draws a line from the current point, if there is one, to the start of the circle, so
// the path must be empty here.
void disc(const Pen& pen, Point at, double radius, Color color)
{
    cairo_arc(*pen, at.x, at.y, radius, 0, 2 * pi);
    pen.color(color);
    pen.fill();
}

/// Draws an evening landscape with hills, in these colours.
void evening(const Pen& pen, Color top, Color bottom, unsigned seed)
{
    pen.gradient(0, height, {{0, top}, {1, bottom}});
    cairo_rectangle(*pen, 0, 0, width, height);
    pen.fill();
    // For i = 0, 1, 2 the ridges get 170, 208, 246, then 110, 150, 190, and mix shares of 0.3,
    // 0.54, 0.78. The seeds passed in below are ten apart, so the scenes share none.
    for (int i = 0; i < 3; ++i)
        ridge(pen, width, height, 170 + 38 * i, 110 + 40 * i, 5, seed + static_cast<unsigned>(i),
              mix(bottom, night, 0.3f + 0.24f * static_cast<float>(i)));
}

// The cord hangs from the top edge and is drawn first, so that the body covers its end. With size
// 15 the glow reaches 25.5 and the core 7.5.
void lantern(const Pen& pen, Point at, double size)
{
    pen.color(night);
    cairo_move_to(*pen, at.x, 0);
    cairo_line_to(*pen, at.x, at.y);
    pen.stroke(2);
    disc(pen, at, size * 1.7, lacquer.withAlpha(0.25f));
    disc(pen, at, size, lacquer);
    disc(pen, at, size * 0.5, gold);
}

void road(const Pen& pen)
{
    evening(pen, Color::rgb(0x2A3550), Color::rgb(0xC98A5A), 11);
    disc(pen, {310, 92}, 26, gold);
    pen.color(mix(paper, brass, 0.5f));
    // An outline that starts and ends on the lower edge, 110 pixels apart: two curves climb to
    // 300, 138 and two come back down, so the road narrows to a point.
    cairo_move_to(*pen, 120, height);
    cairo_curve_to(*pen, 240, 240, 60, 214, 250, 176);
    cairo_curve_to(*pen, 320, 160, 250, 150, 300, 138);
    cairo_curve_to(*pen, 262, 152, 350, 166, 270, 190);
    cairo_curve_to(*pen, 130, 224, 330, 240, 230, height);
    pen.fill();
}
void lanterns(const Pen& pen)
{
    evening(pen, Color::rgb(0x3A1A1C), Color::rgb(0x9A5A40), 21);
    pen.color(night);
    pagoda(pen, 330, 270, 250, night, 5);
    // The last lantern, at x = 406 with size 19, glows as far as 438.3, still within the 444 of
    // the banner.
    for (int i = 0; i < 6; ++i) lantern(pen, {36.0 + 74 * i, 62 + 24 * std::sin(i * 1.7)}, 15 + 4 * (i % 2));
}
void moon(const Pen& pen)
{
    evening(pen, Color::rgb(0x0E1830), Color::rgb(0x4A6A8A), 31);
    disc(pen, {130, 90}, 54, paper);
    // Hides most of the first disc and leaves a crescent at the lower left. It also reaches out
    // over the sky, so its colour has to stay close to the sky's there.
    disc(pen, {150, 78}, 50, Color::rgb(0x17233F));
}
void kitchen(const Pen& pen)
{
    evening(pen, Color::rgb(0x20302A), Color::rgb(0x8A9A5A), 41);
    roof(pen, 222, 150, 330, 150, 74, night);
    pen.color(mix(brass, night, 0.6f));
    cairo_rectangle(*pen, 110, 150, 224, 110);
    pen.fill();
    for (int i = 0; i < 3; ++i) disc(pen, {160.0 + 62 * i, 214}, 24, i == 1 ? jade : paper);
    lantern(pen, {84, 176}, 15);
    lantern(pen, {360, 176}, 15);
}
void wheel(const Pen& pen)
{
    evening(pen, Color::rgb(0x321A38), Color::rgb(0xA85A5A), 51);
    const Point middle{222, 152};
    disc(pen, middle, 118, brass);
    // Each wedge spans 60 degrees, and the arc joins itself to the middle, where the path starts.
    // An even count keeps neighbours in different colours.
    for (int i = 0; i < 6; ++i) {
        cairo_move_to(*pen, middle.x, middle.y);
        cairo_arc(*pen, middle.x, middle.y, 108, i * pi / 3, (i + 1) * pi / 3);
        pen.color(i % 2 ? lacquer : paper);
        pen.fill();
    }
    disc(pen, middle, 20, gold);
}
void tower(const Pen& pen)
{
    evening(pen, Color::rgb(0x16303A), Color::rgb(0x7FA08A), 61);
    pagoda(pen, 222, 280, 330, night);
}
void festival(const Pen& pen)
{
    // Draws the background too, so the lanterns must follow it.
    moon(pen);
    for (int i = 0; i < 4; ++i) lantern(pen, {200.0 + 66 * i, 120 + 30 * std::sin(i * 2.1)}, 16);
}

// ---- The roulette wheel: six fields, the first one on top

void plate(const Pen& pen)
{
    // size must match the 480 by 480 that main() passes for this picture, since save() clips to
    // that.
    constexpr double size = 480, radius = 238;
    const Point middle{size / 2, size / 2};
    disc(pen, middle, radius, brass);
    disc(pen, middle, radius - 5, night);
    for (int i = 0; i < 6; ++i) {
        cairo_move_to(*pen, middle.x, middle.y);
        // Angles run clockwise from the right, so field 0 spans -120 to -60 degrees and has its
        // middle at the top.
        cairo_arc(*pen, middle.x, middle.y, radius - 22, (i - 2) * pi / 3, (i - 1) * pi / 3);
        cairo_close_path(*pen);
        pen.color(i % 2 ? mix(lacquer, night, 0.35f) : Color::rgb(0x4B3A2C));
        cairo_fill_preserve(*pen);
        pen.color(brass);
        pen.stroke(2);
    }
    // A stud every 15 degrees. Those with i % 4 == 2 are large and stand at 30, 90, 150 degrees
    // and so on, the middles of the fields.
    for (int i = 0; i < 24; ++i) {
        const double angle = i * pi / 12;
        disc(pen, {middle.x + std::cos(angle) * (radius - 13), middle.y + std::sin(angle) * (radius - 13)},
             i % 4 == 2 ? 6 : 3, i % 4 == 2 ? gold : brass);
    }
    disc(pen, middle, 46, brass);
    disc(pen, middle, 42, night);
    for (int i = 0; i < 6; ++i) {
        // Without saving and restoring, each petal would start from the shift and turn of the one
        // before.
        cairo_save(*pen);
        cairo_translate(*pen, middle.x, middle.y);
        cairo_rotate(*pen, i * pi / 3);
        cairo_move_to(*pen, 0, 0);
        cairo_curve_to(*pen, -12, -14, -8, -28, 0, -34);
        cairo_curve_to(*pen, 8, -28, 12, -14, 0, 0);
        pen.color(gold);
        pen.fill();
        cairo_restore(*pen);
    }
    disc(pen, middle, 8, lacquer);
}
void pointer(const Pen& pen)
{
    cairo_move_to(*pen, 4, 10);
    cairo_line_to(*pen, 44, 10);
    cairo_line_to(*pen, 24, 56);
    cairo_close_path(*pen);
    pen.color(lacquer);
    cairo_fill_preserve(*pen);
    pen.color(gold);
    pen.stroke(3);
    disc(pen, {24, 12}, 10, gold);
}

// draw works from 0, 0 at the top left of its own picture, and save() moves it into place. name
// goes into the JSON as it is, so it must hold no quotes or backslashes.
struct Picture
{
    std::string name;
    int width, height;
    std::function<void(const Pen&)> draw;
};

/// Writes all images into one atlas, with `columns` images per row, and their positions into a JSON file. Returns false if the
/// atlas cannot be written.
bool save(const std::string& file, const std::vector<Picture>& pictures, int columns)
{
    // Two pixels of gap belong to each cell. The list must hold at least one picture.
    const int width = pictures[0].width + 2, height = pictures[0].height + 2; // the first image is the largest
    // Rounds up: 7 banners in 3 columns give (7 + 2) / 3 = 3 rows.
    const int lines = (static_cast<int>(pictures.size()) + columns - 1) / columns;
    cairo_surface_t* const surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, columns * width, lines * height);
    cairo_t* const cairo = cairo_create(surface);
    std::ofstream places(file + ".json");
    for (int i = 0; const Picture& picture : pictures) {
        // For the banners, i = 4 gives 446, 298: second column, second row.
        const int x = i % columns * width, y = i / columns * height;
        cairo_save(cairo);
        cairo_translate(cairo, x, y);
        // Keeps a scene that draws past its edge out of its neighbours. cairo_restore lifts the
        // clip again, together with the shift.
        cairo_rectangle(cairo, 0, 0, picture.width, picture.height);
        cairo_clip(cairo);
        picture.draw(Pen(cairo));
        cairo_restore(cairo);
        // i moves on here, after x and y were taken from it. Its old value picks the opening brace
        // or a comma.
        places << (i++ == 0 ? "{\n" : ",\n") << "    \"" << picture.name << "\": {\"x\":" << x << ",\"y\":" << y
               << ",\"width\":" << picture.width << ",\"height\":" << picture.height << "}";
    }
    places << "\n}\n";
    // Cairo ignores drawing on a failed surface and returns its error here, so this check also
    // covers a surface that could not be made.
    const cairo_status_t status = cairo_surface_write_to_png(surface, (file + ".png").c_str());
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    return status == CAIRO_STATUS_SUCCESS;
}
} // namespace

int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "make_events FOLDER\n  FOLDER  where the pictures go: content\n";
        return 1;
    }
    // Neither cairo nor the stream creates folders, so UI/Parts must exist. make_icons creates it
    // when given content/UI.
    const std::string folder = std::string(arguments[1]) + "/UI/Parts/";
    std::vector<Picture> banners;
    // The order fixes the names: road becomes UI_event_banner01, festival UI_event_banner07. The
    // zero is part of the text, so it suits up to nine banners.
    for (const auto& draw : {road, lanterns, moon, kitchen, wheel, tower, festival})
        banners.push_back({"UI_event_banner0" + std::to_string(banners.size() + 1), width, height, draw});
    // The wheel is skipped if the banners fail. Its plate stands before the pointer because save()
    // takes the cell size from the first picture.
    const bool saved = save(folder + "EventBanners", banners, columns) &&
                       save(folder + "Wheel", {{"wheel", 480, 480, plate}, {"wheel_pointer", 48, 60, pointer}}, 2);
    return saved ? 0 : 1;
}
