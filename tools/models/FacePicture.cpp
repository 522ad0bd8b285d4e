/*
 * Paints one square image with four faces, each in its own tile. `paintFaces` owns the cairo
 * objects and creates one `Painter` after the other; the constructor clips to a tile and switches
 * to head coordinates, and the destructor undoes both. `paint` fills the tile with skin, draws the
 * two halves of the face as mirror images, and then adds the nose and mouth over the middle. The
 * order of drawing matters throughout, since later strokes cover earlier ones.
 */
#include "models/People.h"

#include <cairo.h>
#include <memory>
#include <stdexcept>

// Face textures for close-ups: men above, women below; open eyes left, closed eyes right. Coordinates in metres, as on the
// head.

namespace
{
constexpr int size = 512; // pixels per face

// Holds the drawing state for one face. All painters share one context, so one must be destroyed
// before the next is created; otherwise the tiles and transformations would pile up.
class Painter
{
public:
    Painter(cairo_t* cairo, bool isWoman, bool isAwake) : c_(cairo), isWoman_(isWoman), isAwake_(isAwake)
    {
        cairo_save(c_);
        // Moves in pixels, because the scale is not set yet: closed eyes go 512 pixels to the
        // right, women 512 pixels down.
        cairo_translate(c_, isAwake ? 0 : size, isWoman ? size : 0);
        cairo_rectangle(c_, 0, 0, size, size);
        // Without the clip, the cairo_paint() call in paint() would cover the other faces as well.
        cairo_clip(c_);
        // The negative height turns the y axis around: it points up on the head but down in the
        // image. After the next line, the corner (x0, y1) of `facePicture` falls on the upper left
        // corner of the tile.
        cairo_scale(c_, size / (facePicture.width()), -size / (facePicture.height()));
        cairo_translate(c_, -facePicture.x0, -facePicture.y1);
    }
    ~Painter() { cairo_restore(c_); }

    void paint()
    {
        const Color skin = isWoman_ ? womanFlesh : flesh;
        use(skin);
        cairo_paint(c_);
        for (const double side : {-1.0, 1.0}) {
            cairo_save(c_);
            // A scale of -1 mirrors the left half, so half() can work with positive x for both.
            cairo_scale(c_, side, 1);
            half(side);
            cairo_restore(c_);
        }
        // Nose, and a mouth with a slight smile.
        glow({0, 1.462}, 0.016, 0.009, hex(0xD98F74), 0.7);
        // The highlight sits slightly off the centre line, so it is drawn here and not in the
        // mirrored halves.
        glow({0.002, 1.486}, 0.007, 0.02, hex(0xFFF0E0), 0.5);
        // The height of the mouth and half its width.
        const double y = 1.431, wide = isWoman_ ? 0.0165 : 0.0215;
        if (isWoman_) {
            curve({{-wide, y},
                   {-0.006, y + 0.0065},
                   {0, y + 0.0032},
                   {0.006, y + 0.0065},
                   {wide, y},
                   {0.008, y - 0.009},
                   {-0.008, y - 0.009}},
                  hex(0xD9615F));
            glow({0.002, y - 0.0035}, 0.006, 0.0022, hex(0xFFC9BE), 0.8);
        }
        // The corners lie above the middle, 0.0006 against -0.003, which makes the smile. For a
        // woman this line separates the lips painted above; for a man it is the whole mouth.
        line({{-wide, y + 0.0006}, {-wide * 0.4, y - 0.003}, {wide * 0.4, y - 0.003}, {wide, y + 0.0006}},
             isWoman_ ? 0.0014 : 0.0024, isWoman_ ? hex(0x9C3A40) : hex(0x8E4A3E));
        if (!isWoman_) glow({0, y - 0.011}, 0.012, 0.003, hex(0xD08E72), 0.6);
    }

private:
    using Dots = std::vector<std::array<double, 2>>;

    void use(Color color, double alpha = 1) { cairo_set_source_rgba(c_, color.r, color.g, color.b, alpha); }

    /// Draws a spot with soft edges.
    void glow(std::array<double, 2> at, double wide, double high, Color color, double alpha)
    {
        // Draws a unit circle in a stretched coordinate system, which turns both the circle and
        // its gradient into an ellipse. `wide` and `high` are therefore radii and must not be 0.
        cairo_save(c_);
        cairo_translate(c_, at[0], at[1]);
        cairo_scale(c_, wide, high);
        const std::unique_ptr<cairo_pattern_t, void (*)(cairo_pattern_t*)> shade(
            cairo_pattern_create_radial(0, 0, 0, 0, 0, 1), cairo_pattern_destroy);
        cairo_pattern_add_color_stop_rgba(shade.get(), 0, color.r, color.g, color.b, alpha);
        // The same colour with an alpha of 0, so that the spot fades out without changing its hue.
        cairo_pattern_add_color_stop_rgba(shade.get(), 1, color.r, color.g, color.b, 0);
        cairo_set_source(c_, shade.get());
        // An end angle of 7 is a little more than a full turn, so the circle is surely closed.
        cairo_arc(c_, 0, 0, 1, 0, 7);
        cairo_fill(c_);
        cairo_restore(c_);
    }
    void oval(std::array<double, 2> at, double wide, double high)
    {
        cairo_save(c_);
        cairo_translate(c_, at[0], at[1]);
        cairo_scale(c_, wide, high);
        // Prevents a connecting line from the end of an earlier path to the start of the oval.
        cairo_new_sub_path(c_);
        cairo_arc(c_, 0, 0, 1, 0, 6.2831853);
        // Restores the coordinates but keeps the path, which is not part of cairo's saved state.
        // The caller fills it afterwards.
        cairo_restore(c_);
    }
    /// Adds to the path a smooth curve that passes through all `dots`.
    void path(const Dots& dots, bool isClosed)
    {
        // Signed, because the lookup below is also asked for index -1. `dots` must not be empty.
        const auto count = static_cast<long>(dots.size());
        auto at = [&](long i) {
            // A closed curve wraps around, an open one repeats its end points. With four dots,
            // index -1 means dot 3 when closed and dot 0 when open.
            return dots[static_cast<size_t>(isClosed ? (i + count) % count : std::clamp(i, 0L, count - 1))];
        };
        cairo_move_to(c_, at(0)[0], at(0)[1]);
        // A closed curve needs one more piece, which leads back to the first dot.
        for (long i = 0; i < (isClosed ? count : count - 1); ++i) {
            const auto a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
            // The control points lie a sixth of the distance between the neighbours away from `b`
            // and `c`. Adjoining pieces thus have the same direction at their common dot, and the
            // curve has no corner there.
            cairo_curve_to(c_, b[0] + (c[0] - a[0]) / 6, b[1] + (c[1] - a[1]) / 6, c[0] - (d[0] - b[0]) / 6,
                           c[1] - (d[1] - b[1]) / 6, c[0], c[1]);
        }
    }
    void curve(const Dots& dots, Color color)
    {
        path(dots, true);
        use(color);
        cairo_fill(c_);
    }
    void line(const Dots& dots, double width, Color color)
    {
        path(dots, false);
        use(color);
        // In metres, like the coordinates, since the transformation scales the pen too.
        cairo_set_line_width(c_, width);
        cairo_set_line_cap(c_, CAIRO_LINE_CAP_ROUND);
        cairo_stroke(c_);
    }

    /// Draws one half of the face: the right one for a `side` of 1, the left one for -1. For the left half, the caller mirrors
    /// the coordinates; `side` keeps the highlights in the eye from being mirrored.
    void half(double side)
    {
        const Color ink = hex(0x2C1A1A), iris = isWoman_ ? hex(0x7A4630) : hex(0x5A3A2C);
        // The centre of the eye and its half width and half height. Most sizes below are multiples
        // of these, so the eye can be resized here.
        const double x = 0.0515, y = 1.507, wide = isWoman_ ? 0.0275 : 0.025, high = isWoman_ ? 0.0265 : 0.0185;
        glow({0.075, 1.464}, 0.03, 0.017, hex(0xF28C7A), isWoman_ ? 0.55 : 0.22);
        glow({x, y + high * 1.1}, wide * 1.5, high * 0.9, hex(0xC98468), 0.4); // shadow below the brow

        const double lid = y + high * 0.8;
        if (isAwake_) {
            const Dots white{{x - wide, y - high * 0.1},        {x - wide * 0.55, y + high * 0.72},
                             {x + wide * 0.25, y + high * 0.9}, {x + wide, y + high * 0.2},
                             {x + wide * 0.6, y - high * 0.72}, {x - wide * 0.4, y - high * 0.8}};
            cairo_save(c_);
            path(white, true);
            use(hex(0xFFFBF6));
            // Keeps the path, so the outline of the white becomes the clip as well. The iris is
            // taller than the opening allows and relies on being cut off at the lids.
            cairo_fill_preserve(c_);
            cairo_clip(c_);
            const double round = high * (isWoman_ ? 0.93 : 1.02), narrow = round * (isWoman_ ? 0.8 : 0.86),
                         ix = x - 0.0015;
            // From back to front: a dark rim, the iris at 86 % of its size, a lighter lower part,
            // and the pupil.
            oval({ix, y + high * 0.06}, narrow, round);
            use(hex(0x38201C));
            cairo_fill(c_);
            oval({ix, y}, narrow * 0.86, round * 0.86);
            use(iris);
            cairo_fill(c_);
            glow({ix, y - round * 0.55}, narrow * 0.85, round * 0.55, isWoman_ ? hex(0xE59A5E) : hex(0xB57A50), 0.95);
            oval({ix, y + high * 0.1}, narrow * 0.42, round * 0.46);
            use(hex(0x1C0F10));
            cairo_fill(c_);
            glow({x, lid + 0.002}, wide * 1.2, high * 0.55, hex(0x3A2430), 0.65); // shadow of the lid
            use(hex(0xFFFFFF));
            // In the left half, the mirroring and the factor `side` cancel out, so the large
            // highlight lies to the right of the centre in both eyes. The small one lies opposite,
            // below on the left.
            oval({ix + side * narrow * 0.34, y + round * 0.42}, narrow * 0.3, round * 0.27);
            cairo_fill(c_);
            oval({ix - side * narrow * 0.36, y - round * 0.42}, narrow * 0.15, round * 0.13);
            cairo_fill(c_);
            // Ends the clip, since the lashes reach beyond the white of the eye.
            cairo_restore(c_);
            // Lashes: thick above, longest at the outer end.
            const double tip = isWoman_ ? 0.007 : 0.0025;
            // The dots follow the lower border outwards to the raised tip and then the upper
            // border back.
            curve({{x - wide * 1.04, y - high * 0.06},
                   {x - wide * 0.55, lid - high * 0.02},
                   {x + wide * 0.25, lid + high * 0.12},
                   {x + wide * 1.02, y + high * 0.24},
                   {x + wide + tip, y + high * 0.3 + tip * 0.7},
                   {x + wide * 0.62, lid + high * 0.12},
                   {x + wide * 0.1, lid + high * 0.32},
                   {x - wide * 0.6, lid + high * 0.14}},
                  ink);
            line({{x - wide * 0.4, y - high * 0.82},
                  {x + wide * 0.3, y - high * 0.84},
                  {x + wide * 0.85, y - high * 0.3}},
                 0.0011, hex(0x8A5648));
            line({{x - wide * 0.6, lid + high * 0.42},
                  {x + wide * 0.2, lid + high * 0.56},
                  {x + wide * 0.95, lid + high * 0.2}},
                 0.001, hex(0xB0745C));
        } else {
            // The middle lies lower than the ends, so the closed lid curves downwards.
            line({{x - wide, y + high * 0.05},
                  {x - wide * 0.4, y - high * 0.42},
                  {x + wide * 0.4, y - high * 0.42},
                  {x + wide * 1.05, y + high * 0.1}},
                 isWoman_ ? 0.0042 : 0.0036, ink);
            if (isWoman_)
                for (const double t : {0.55, 0.85, 1.1})
                    line({{x + wide * t, y - high * (0.35 - 0.35 * (t - 0.55))},
                          {x + wide * t + 0.0045, y - high * 0.6}},
                         0.0016, ink);
        }
        // Drawn for open and closed eyes alike, at the same place, so the brows do not move
        // between the two pictures.
        const double brow = y + (isWoman_ ? 0.052 : 0.0385), thick = isWoman_ ? 0.0048 : 0.0098;
        curve({{x - 0.03, brow - 0.0035},
               {x - 0.005, brow + 0.004},
               {x + 0.02, brow + 0.0045},
               {x + 0.038, brow - 0.003},
               {x + 0.018, brow + 0.0045 + thick * 0.75},
               {x - 0.006, brow + 0.004 + thick},
               {x - 0.028, brow - 0.0035 + thick}},
              isWoman_ ? hex(0x4A2C28) : ink);
    }

    // Borrowed from paintFaces(), which keeps it alive longer than any painter.
    cairo_t* const c_;
    const bool isWoman_, isAwake_;
};
} // namespace

void paintFaces(const std::filesystem::path& file)
{
    // RGB24 has no transparency; the four tiles together cover the whole surface with skin.
    const std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)> picture(
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, size * 2, size * 2), cairo_surface_destroy);
    const std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(picture.get()), cairo_destroy);
    // The painter is a temporary that is destroyed at the end of its statement, so its
    // cairo_restore() runs before the next painter is set up.
    for (const bool isWoman : {false, true})
        for (const bool isAwake : {true, false}) Painter(cairo.get(), isWoman, isAwake).paint();
    // The file is written after the last painter has finished; a failure ends in an exception that
    // names the file.
    if (cairo_surface_write_to_png(picture.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("cannot write " + file.string());
}
