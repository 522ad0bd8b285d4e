// Draws the sprites of the interface theme: frames, buttons, bars, the round buttons of the field view, and the background of
// full-screen windows:
//
//     make_theme content/UI/Parts
//
// The colours are those of content/UI/Theme.json, which also says where each sprite is used.

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Theme.h"
#include "Scenery.h"

#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <map>
#include <random>

namespace
{
// ---- The sprites

struct Sprite
{
    // Key of the sprite in the atlas's list. Only the pointer is kept, so the text must outlive
    // the sprite: the names are literals, except in constellations(), where they point into a
    // static document.
    const char* name;
    int width, height;
    // In units, like the size. A button of 48 by 56 with 16 and 16 keeps corners of 16 by 16, and
    // the 16 by 24 in the middle stretches. Where both are 0, the atlas entry gets no border.
    int side, end; // border of the sprite (nine-slice): left and right, top and bottom
    // Called with the origin at the sprite's top left corner and already scaled, so it draws in
    // units; `w` and `h` are the sprite's own size. Whatever lies outside that size is clipped.
    std::function<void(const Pen&, double w, double h)> draw;
};

/// Draws a border line with a small square in each corner.
void corners(const Pen& pen, double w, double h, double inset, double line)
{
    // The notch has to stay inside the nine-slice border, or the corner would be stretched: with
    // an inset of 5 and a line of 1.5 it ends at 5.75 + 11 = 16.75, within the window's border of
    // 24.
    constexpr double step = 11, square = 7;
    cairo_t* cairo = *pen;
    // Cairo centres a stroke on its path, so half the line width is added to put the line's outer
    // edge exactly at `inset`. For the window, x0 is 5.75 and x1 is 64 - 5.75 = 58.25. `x0` serves
    // as the top coordinate too.
    const double x0 = inset + line / 2, x1 = w - x0, y1 = h - x0;
    cairo_new_path(cairo);
    // Goes clockwise from the top edge, just right of the upper left notch. Closing the path draws
    // the last side of that notch.
    cairo_move_to(cairo, x0 + step, x0);
    for (const auto& [x, y] : {std::pair(x1 - step, x0),
                               {x1 - step, x0 + step},
                               {x1, x0 + step},
                               {x1, y1 - step},
                               {x1 - step, y1 - step},
                               {x1 - step, y1},
                               {x0 + step, y1},
                               {x0 + step, y1 - step},
                               {x0, y1 - step},
                               {x0, x0 + step},
                               {x0 + step, x0 + step}})
        cairo_line_to(cairo, x, y);
    cairo_close_path(cairo);
    // The path of a square is its outer size without the line, 7 - 1.5 = 5.5, so the right and
    // lower squares start at x1 - 5.5 and end exactly at x1. They join the border's path, and the
    // single stroke below draws everything in the colour that the caller has set.
    for (double x : {x0, x1 - square + line}) {
        for (double y : {x0, y1 - square + line}) cairo_rectangle(cairo, x, y, square - line, square - line);
    }
    pen.stroke(line);
}

// Paints a button from back to front: the gradient, the edge over its rim, then a thin line
// further in. In another order, the gradient would cover the lines.
void drawButton(const Pen& pen, double w, double h, Color top, Color bottom, Color edge, Color inner)
{
    pen.notched(w, h, 0.5, 6);
    pen.gradient(0, h, {{0, top}, {1, bottom}});
    pen.fill();
    pen.notched(w, h, 1, 6);
    pen.color(edge);
    pen.stroke(1.5);
    pen.notched(w, h, 4, 5.5);
    pen.color(inner);
    pen.stroke(1);
}

// Looks the colours up once and lets the drawing functions keep copies of them. The functions run
// later, in drawSprites(), when the locals here are gone, so a capture by reference would dangle.
std::vector<Sprite> sprites()
{
    const Color night = Theme::color("night"), ink = Theme::color("ink"), wood = Theme::color("wood");
    const Color bark = Theme::color("bark"), brass = Theme::color("brass"), gold = Theme::color("gold");
    const Color lacquer = Theme::color("lacquer"), vermilion = Theme::color("vermilion");
    const Color paper = Theme::color("paper");
    return {
        {"window", 64, 64, 24, 24,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 4);
             pen.color(ink.withAlpha(0.93f));
             pen.fill();
             // An inset of half the line width keeps the whole line inside the sprite: a line of 1
             // at 0.5 covers 0 to 1. At 0, its outer half would be clipped. The popup's line of
             // 1.5 has 0.75 for the same reason.
             pen.round(w, h, 0.5, 4);
             pen.color(night.withAlpha(0.8f));
             pen.stroke(1);
             pen.color(brass.withAlpha(0.62f));
             corners(pen, w, h, 5, 1.5);
         }},
        {"popup", 64, 64, 24, 24,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 4);
             pen.color(ink);
             pen.fill();
             pen.round(w, h, 0.75, 4);
             pen.color(brass);
             pen.stroke(1.5);
             corners(pen, w, h, 6, 1);
         }},
        {"tip", 32, 32, 8, 8,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 4);
             pen.color(ink.withAlpha(0.97f));
             pen.fill();
             pen.round(w, h, 0.75, 4);
             pen.color(brass);
             pen.stroke(1.5);
         }},
        {"panel", 32, 32, 8, 8,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.color(night.withAlpha(0.55f));
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(brass.withAlpha(0.3f));
             pen.stroke(1);
         }},
        {"row", 32, 64, 8, 8,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.gradient(0, h, {{0, mix(wood, bark, 0.3f)}, {1, wood}});
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(mix(bark, brass, 0.12f));
             pen.stroke(1);
         }},
        {"field", 32, 32, 8, 8,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.color(night);
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(mix(bark, brass, 0.35f));
             pen.stroke(1);
         }},
        {"slot", 32, 32, 8, 8,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.gradient(
                 0, h, {{0, mix(night, black(1), 0.2f).withAlpha(0.85f)}, {1, mix(night, ink, 0.7f).withAlpha(0.85f)}});
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(bark);
             pen.stroke(1);
         }},
        {"button", 48, 56, 16, 16,
         [=](const Pen& pen, double w, double h) {
             drawButton(pen, w, h, mix(bark, paper, 0.07f), mix(bark, night, 0.08f), mix(bark, gold, 0.25f),
                        mix(bark, gold, 0.16f));
         }},
        {"main", 48, 56, 16, 16,
         [=](const Pen& pen, double w, double h) {
             drawButton(pen, w, h, mix(lacquer, vermilion, 0.28f), mix(lacquer, night, 0.14f), mix(brass, gold, 0.35f),
                        mix(lacquer, gold, 0.45f));
         }},
        {"danger", 48, 56, 16, 16,
         [=](const Pen& pen, double w, double h) {
             drawButton(pen, w, h, mix(lacquer, night, 0.72f), mix(lacquer, night, 0.85f),
                        mix(lacquer, vermilion, 0.6f), mix(lacquer, night, 0.35f));
         }},
        {"tab", 48, 52, 12, 12,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.gradient(0, h, {{0, mix(wood, ink, 0.25f)}, {1, mix(wood, ink, 0.5f)}});
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(bark);
             pen.stroke(1);
         }},
        {"tab_on", 48, 52, 12, 12,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.gradient(0, h, {{0, mix(brass, night, 0.36f)}, {1, mix(brass, night, 0.5f)}});
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(mix(brass, gold, 0.3f));
             pen.stroke(1);
             // The bar ends 2 units above the bottom, within the border of 12, so a taller tab
             // doesn't make it thicker. It crosses the middle part, so a wider tab lengthens it.
             cairo_rectangle(*pen, 8, h - 4, w - 16, 2);
             pen.color(gold);
             pen.fill();
         }},
        {"sign", 46, 46, 12, 12,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.color(mix(wood, ink, 0.35f));
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(mix(bark, brass, 0.2f));
             pen.stroke(1);
         }},
        {"plus", 34, 34, 10, 10,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.gradient(0, h, {{0, mix(brass, night, 0.4f)}, {1, mix(brass, night, 0.55f)}});
             pen.fill();
             pen.round(w, h, 0.5, 5);
             pen.color(brass);
             pen.stroke(1);
         }},
        {"selection", 32, 32, 8, 8,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, 5);
             pen.color(brass.withAlpha(0.16f));
             pen.fill();
             pen.round(w, h, 1, 5);
             pen.color(mix(brass, gold, 0.3f));
             pen.stroke(2);
         }},
        {"scroll", 8, 32, 4, 6,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 0, w / 2);
             pen.color(night);
             pen.fill();
             pen.round(w, h, 0.5, w / 2);
             pen.color(bark);
             pen.stroke(1);
         }},
        {"scroll_full", 8, 32, 4, 6,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 1, w / 2);
             pen.color({1, 1, 1, 1});
             pen.fill();
         }},
        {"bar", 32, 18, 9, 4,
         [=](const Pen& pen, double w, double h) {
             // The radius of 9 equals the border at the left and right, so the round ends keep
             // their shape and only the straight 14 units between them grow with the bar.
             pen.round(w, h, 0, h / 2);
             pen.color(night);
             pen.fill();
             pen.round(w, h, 0.5, h / 2);
             pen.color(mix(bark, brass, 0.35f));
             pen.stroke(1);
         }},
        {"bar_full", 32, 18, 9, 4, // tinted by the bar
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 1.5, h / 2);
             pen.gradient(0, h, {{0, {1, 1, 1, 1}}, {1, {0.72f, 0.72f, 0.72f, 1}}});
             pen.fill();
         }},
        {"thumb", 30, 30, 0, 0,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 1, w / 2);
             pen.gradient(0, h, {{0, gold}, {1, brass}});
             pen.fill();
             pen.round(w, h, 1, w / 2);
             pen.color(night);
             pen.stroke(2);
         }},
        {"badge", 18, 18, 0, 0,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 1, w / 2);
             pen.color(vermilion);
             pen.fill();
             pen.round(w, h, 1, w / 2);
             pen.color(paper);
             pen.stroke(1.5);
         }},
        {"line", 8, 1, 2, 0,
         [=](const Pen& pen, double w, double h) {
             pen.box(w, h, 0);
             pen.color(mix(bark, brass, 0.1f));
             pen.fill();
         }},
        {"underline", 96, 2, 40, 0, // fades at both ends
         [=](const Pen& pen, double w, double h) {
             // Opaque from 0.4 to 0.6 of 96 units, which is 38.4 to 57.6. The part between the
             // borders runs from 40 to 56 and is therefore solid: stretching lengthens the solid
             // line, and the fades keep their length.
             cairo_pattern_t* fade = cairo_pattern_create_linear(0, 0, w, 0);
             for (const auto& [at, alpha] : {std::pair(0.0, 0.0), {0.4, 1.0}, {0.6, 1.0}, {1.0, 0.0}})
                 cairo_pattern_add_color_stop_rgba(fade, at, brass.r, brass.g, brass.b, alpha);
             // The context holds its own reference to the pattern from here on, so the one from
             // its creation can be released before the fill.
             cairo_set_source(*pen, fade);
             cairo_pattern_destroy(fade);
             pen.box(w, h, 0);
             pen.fill();
         }},
        {"titlebar", 16, 60, 4, 4,
         [=](const Pen& pen, double w, double h) {
             pen.box(w, h, 0);
             pen.color(mix(night, black(1), 0.1f));
             pen.fill();
             cairo_rectangle(*pen, 0, h - 2, w, 2);
             pen.color(brass);
             pen.fill();
         }},
    };
}

/// Additional names of sprites, which earlier clients use.
constexpr std::pair<const char*, const char*> others[] = {
    {"UI_popup07", "button"}, {"UI_popup08", "main"}, {"UI_popup09", "button"}, {"UI_popup10", "main"}};

// ---- Field view: round buttons, which are easy to hit with the thumbs

void disc(const Pen& pen, double size, double inset, Color color)
{
    pen.round(size, size, inset, size / 2);
    pen.color(color);
    pen.fill();
}
// `inset` is the distance of the ring's outer edge from the sprite's edge; the line grows inwards
// from it. With an inset of 2 and a line of 2, the path runs at 3 and the ring covers 2 to 4.
void ring(const Pen& pen, double size, double inset, double line, Color color)
{
    pen.round(size, size, inset + line / 2, size / 2);
    pen.color(color);
    pen.stroke(line);
}

std::vector<Sprite> fieldSprites()
{
    const Color night = Theme::color("night"), wood = Theme::color("wood"), bark = Theme::color("bark");
    const Color brass = Theme::color("brass"), gold = Theme::color("gold"), jade = Theme::color("jade");
    const Color lacquer = Theme::color("lacquer"), vermilion = Theme::color("vermilion");
    // Makes a drawing function for a colour. The inner function captures by value, because it
    // outlives the call that makes it.
    const auto outlined = [=](Color color) {
        return [=](const Pen& pen, double w, double) {
            disc(pen, w, 1, night.withAlpha(0.8f));
            ring(pen, w, 1, 3, color);
        };
    };
    return {
        {"stick", 220, 220, 0, 0,
         [=](const Pen& pen, double w, double h) {
             disc(pen, w, 1, night.withAlpha(0.4f));
             ring(pen, w, 2, 2, brass.withAlpha(0.75f));
             ring(pen, w, 44, 1, brass.withAlpha(0.3f));
             pen.color(gold.withAlpha(0.7f));
             // Draws one arrowhead four times, in quarter turns about the middle. Its tip is 14
             // units from the edge, at 14 - 110 = -96 in the turned coordinates. Saving and
             // restoring in each round keeps the turns from adding up.
             for (int side = 0; side < 4; ++side) {
                 cairo_save(*pen);
                 cairo_translate(*pen, w / 2, h / 2);
                 cairo_rotate(*pen, side * pi / 2);
                 cairo_move_to(*pen, 0, 14 - h / 2);
                 cairo_line_to(*pen, 9, 25 - h / 2);
                 cairo_line_to(*pen, -9, 25 - h / 2);
                 cairo_close_path(*pen);
                 pen.fill();
                 cairo_restore(*pen);
             }
         }},
        {"attack", 140, 140, 0, 0,
         [=](const Pen& pen, double w, double h) {
             disc(pen, w, 0.5, night.withAlpha(0.75f));
             pen.round(w, h, 7, w / 2);
             pen.gradient(0, h, {{0, mix(lacquer, vermilion, 0.25f)}, {1, mix(lacquer, night, 0.35f)}});
             pen.fill();
             ring(pen, w, 1.5, 3, brass);
             ring(pen, w, 10, 1, mix(lacquer, gold, 0.55f));
         }},
        {"knob", 96, 96, 0, 0,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 1, w / 2);
             pen.gradient(0, h, {{0, mix(bark, gold, 0.2f)}, {1, wood}});
             pen.fill();
             ring(pen, w, 1, 3, brass);
             ring(pen, w, 12, 1, mix(bark, gold, 0.4f));
         }},
        {"disc", 80, 80, 0, 0,
         [=](const Pen& pen, double w, double) {
             disc(pen, w, 0.5, night.withAlpha(0.7f));
             ring(pen, w, 1.5, 2, mix(brass, night, 0.15f));
         }},
        {"disc_on", 80, 80, 0, 0, // ring around a disc
         [=](const Pen& pen, double w, double) { ring(pen, w, 0.5, 3.5, gold); }},
        {"disc_full", 80, 80, 0, 0, // tinted by its widget
         [=](const Pen& pen, double w, double) {
             disc(pen, w, 3.5, {1, 1, 1, 1});
         }},
        {"UI_CollectBtn_slide", 80, 80, 0, 0, outlined(vermilion)},
        {"UI_CollectBtn_slide_02", 80, 80, 0, 0, outlined(Color::rgb(0x5B9BD0))},
        {"collect", 100, 100, 0, 0,
         [=](const Pen& pen, double w, double) {
             disc(pen, w, 0.5, night.withAlpha(0.8f));
             ring(pen, w, 1.5, 3, jade);
         }},
    };
}

/// Returns the sprites for speech bubbles.
std::vector<Sprite> overheadSprites()
{
    const Color paper = Theme::color("paper"), brass = Theme::color("brass"), lacquer = Theme::color("lacquer"),
                ash = Theme::color("ash");
    // Fill and outline use the same path, so no background shows between them. The border has to
    // suit the radius: the quiet bubble with a radius of 20 has a border of 20, the others have
    // 16.
    const auto balloon = [=](double radius, double line, Color color) {
        return [=](const Pen& pen, double w, double h) {
            pen.round(w, h, line / 2, radius);
            pen.color(paper.withAlpha(0.96f));
            pen.fill();
            pen.round(w, h, line / 2, radius);
            pen.color(color);
            pen.stroke(line);
        };
    };
    return {
        {"balloon", 44, 44, 16, 16, balloon(12, 1.5, brass)},
        {"balloon_loud", 44, 44, 16, 16, balloon(4, 3.5, lacquer)},
        {"balloon_quiet", 44, 44, 20, 20, balloon(20, 1.5, ash)},
        {"balloon_tail", 20, 14, 0, 0, // tail below the bubble's outline
         [=](const Pen& pen, double w, double h) {
             // The top stays open. A fill closes the shape by itself, but the stroke follows only
             // the two slanted sides, so no line separates the tail from the bubble above it.
             cairo_move_to(*pen, 1, 0);
             cairo_line_to(*pen, w / 2, h - 1);
             cairo_line_to(*pen, w - 1, 0);
             pen.color(paper);
             cairo_fill_preserve(*pen);
             pen.color(brass);
             pen.stroke(1.5);
         }},
    };
}

/// Returns the sprites for gift wrapping: ribbons, a bow, and the stamp for collected gifts.
std::vector<Sprite> giftSprites()
{
    const Color lacquer = Theme::color("lacquer"), brass = Theme::color("brass"), gold = Theme::color("gold"),
                night = Theme::color("night"), paper = Theme::color("paper");
    const Color dark = mix(lacquer, night, 0.4f), light = mix(lacquer, paper, 0.14f);
    // Fills the current path and outlines it in brass, so the caller must have built the path
    // first. The fill preserves the path for the stroke.
    const auto filled = [=](const Pen& pen, Color color) {
        pen.color(color);
        cairo_fill_preserve(*pen);
        pen.color(brass);
        cairo_set_line_join(*pen, CAIRO_LINE_JOIN_ROUND);
        pen.stroke(1.5);
    };
    // `hangs` only swaps the axes: the stripes are measured across the ribbon, over its width when
    // it hangs and over its height otherwise. They end 5.5 units from the edge, inside the border
    // of 8, so a broader ribbon stretches only the plain middle.
    const auto ribbon = [=](bool hangs) {
        return [=](const Pen& pen, double w, double h) {
            const double across = hangs ? w : h;
            const auto band = [&](double from, double to, Color color) {
                cairo_rectangle(*pen, hangs ? from : 0, hangs ? 0 : from, hangs ? to - from : w, hangs ? h : to - from);
                pen.color(color);
                pen.fill();
            };
            band(0, across, lacquer);
            band(0, 1.5, brass);
            band(across - 1.5, across, brass);
            band(4.5, 5.5, gold.withAlpha(0.4f));
            band(across - 5.5, across - 4.5, gold.withAlpha(0.4f));
        };
    };
    return {
        {"ribbon", 16, 52, 4, 8, ribbon(false)},
        {"ribbon_down", 40, 16, 8, 4, ribbon(true)},
        {"bow", 176, 128, 0, 0,
         [=](const Pen& pen, double w, double) {
             // Builds one half of the bow twice, mirrored about the middle: with w = 176, x(82) is
             // 170 on the right and 6 on the left. The loose end comes first, so that the loop
             // covers its upper part, and the dark inside of the loop comes last.
             for (const double side : {-1.0, 1.0}) {
                 cairo_t* const cairo = *pen;
                 const auto x = [&](double from) { return w / 2 + side * from; };
                 cairo_move_to(cairo, x(4), 52); // loose end
                 cairo_curve_to(cairo, x(18), 74, x(30), 92, x(38), 122);
                 cairo_line_to(cairo, x(50), 108);
                 cairo_line_to(cairo, x(66), 112);
                 cairo_curve_to(cairo, x(54), 84, x(36), 62, x(10), 44);
                 cairo_close_path(cairo);
                 filled(pen, dark);
                 cairo_move_to(cairo, x(6), 46); // loop
                 cairo_curve_to(cairo, x(28), 10, x(66), -6, x(82), 14);
                 cairo_curve_to(cairo, x(92), 34, x(84), 68, x(66), 74);
                 cairo_curve_to(cairo, x(46), 78, x(22), 64, x(6), 54);
                 cairo_close_path(cairo);
                 filled(pen, light);
                 cairo_move_to(cairo, x(12), 48); // inside of the loop
                 cairo_curve_to(cairo, x(34), 30, x(58), 22, x(68), 32);
                 cairo_curve_to(cairo, x(74), 44, x(66), 58, x(54), 60);
                 cairo_curve_to(cairo, x(38), 60, x(24), 56, x(12), 52);
                 cairo_close_path(cairo);
                 pen.color(dark);
                 pen.fill();
             }
             cairo_save(*pen);
             // The knot is 28 wide, so 14 to the left of the middle centres it. It is drawn after
             // both halves to hide their inner ends, which start 4 to 12 units from the middle.
             cairo_translate(*pen, w / 2 - 14, 34);
             pen.round(28, 32, 1, 9);
             filled(pen, lacquer);
             cairo_restore(*pen);
         }},
        {"seal", 72, 72, 0, 0,
         [=](const Pen& pen, double w, double h) {
             // Turns about the sprite's middle instead of its corner. A negative angle is
             // anticlockwise here, about 9 degrees. Nothing undoes the turn in this function,
             // because drawSprites() restores the state after each sprite.
             cairo_translate(*pen, w / 2, h / 2);
             cairo_rotate(*pen, -0.16);
             cairo_translate(*pen, -w / 2, -h / 2);
             pen.round(w, h, 7, 20);
             pen.color(lacquer);
             pen.fill();
             pen.round(w, h, 11, 18);
             pen.color(paper);
             pen.stroke(2);
             cairo_move_to(*pen, 23, 37);
             cairo_line_to(*pen, 32, 47);
             cairo_line_to(*pen, 50, 25);
             cairo_set_line_cap(*pen, CAIRO_LINE_CAP_ROUND);
             cairo_set_line_join(*pen, CAIRO_LINE_JOIN_ROUND);
             pen.stroke(6);
         }},
    };
}

/// Returns the sprites for map symbols. The map tints the white sprites.
std::vector<Sprite> mapSprites()
{
    const Color night = Theme::color("night"), brass = Theme::color("brass"), gold = Theme::color("gold");
    const Color vermilion = Theme::color("vermilion"), paper = Theme::color("paper");
    const Color white{1, 1, 1, 1};
    // Makes a function that draws a polygon with a dark outline. The corners are captured by
    // value, since the function can be called long after the list that was passed in is gone.
    const auto shape = [=](std::vector<std::pair<double, double>> corners, Color color) {
        return [=](const Pen& pen, double, double) {
            // The first cairo_line_to() acts as a move, but only while there is no current point,
            // so the path has to be empty when a shape starts.
            for (const auto& [x, y] : corners) cairo_line_to(*pen, x, y);
            cairo_close_path(*pen);
            cairo_set_line_join(*pen, CAIRO_LINE_JOIN_ROUND);
            // The outline goes first and the fill over it, which hides the inner half of the line.
            // Of its 4 units, 2 remain visible around the shape, and the shape keeps its full
            // size.
            pen.color(night);
            cairo_set_line_width(*pen, 4);
            cairo_stroke_preserve(*pen);
            pen.color(color);
            pen.fill();
        };
    };
    const auto disc = [=](double line, float fill) {
        return [=](const Pen& pen, double w, double h) {
            pen.round(w, h, line, w / 2);
            pen.color(white.withAlpha(fill));
            pen.fill();
            pen.round(w, h, line / 2 + 0.5, w / 2);
            // An opaque disc gets a dark line, as a white one would vanish against its fill; a
            // translucent disc gets a white line.
            pen.color(fill < 1 ? white : night);
            pen.stroke(line);
        };
    };
    return {
        {"map_arrow", 32, 32, 0, 0, shape({{16, 3}, {27, 28}, {16, 22}, {5, 28}}, gold)},
        {"map_gate", 30, 28, 0, 0,
         [=](const Pen& pen, double w, double h) {
             shape({{9, 2},
                    {21, 2},
                    {24, 7},
                    {29, 6},
                    {27, 11},
                    {24, 11},
                    {24, 26},
                    {20, 26},
                    {20, 18},
                    {10, 18},
                    {10, 26},
                    {6, 26},
                    {6, 11},
                    {3, 11},
                    {1, 6},
                    {6, 7}},
                   white)(pen, w, h);
             cairo_rectangle(*pen, 11, 11, 8, 4);
             pen.color(night);
             pen.fill();
         }},
        {"map_point", 18, 18, 0, 0, disc(2, 1)},
        {"map_area", 64, 64, 0, 0, disc(2, 0.45f)},
        {"ui_map05", 20, 20, 0, 0, shape({{10, 2}, {18, 10}, {10, 18}, {2, 10}}, white)},         // party member
        {"ui_map06", 20, 20, 0, 0, shape({{3, 3}, {17, 3}, {17, 11}, {10, 18}, {3, 11}}, white)}, // guild member
        {"map_goal", 30, 38, 0, 0, shape({{4, 3}, {26, 9}, {8, 17}, {8, 35}, {4, 35}}, vermilion)},
        {"map_here", 34, 42, 0, 0,
         [=](const Pen& pen, double w, double h) {
             // Cairo adds a full turn to an end angle below the start, so this arc runs from the
             // lower left over the top to the lower right. The line to the tip and the closed path
             // complete the pin.
             cairo_arc(*pen, w / 2, 16, 14, pi * 0.85, pi * 0.15);
             cairo_line_to(*pen, w / 2, h - 2);
             cairo_close_path(*pen);
             pen.color(vermilion);
             cairo_fill_preserve(*pen);
             pen.color(paper);
             pen.stroke(2);
             cairo_arc(*pen, w / 2, 16, 5, 0, 2 * pi);
             pen.fill();
         }},
        {"map_target", 48, 48, 0, 0,
         [=](const Pen& pen, double w, double h) {
             // The wide dark pass comes first; the white one of 3 over it leaves 1.5 units of dark
             // on either side.
             for (const auto& [width, color] : {std::pair(6.0, night), {3.0, white}})
                 for (int corner = 0; corner < 4; ++corner) {
                     // Without a new sub-path, Cairo would join the arc to any current point by a
                     // line. An arc covers 0.15 to 0.85 of a quarter, from 13.5 to 76.5 degrees,
                     // which leaves gaps of 27 degrees above, below and at the sides.
                     cairo_new_sub_path(*pen);
                     cairo_arc(*pen, w / 2, h / 2, 20, (corner + 0.15) * pi / 2, (corner + 0.85) * pi / 2);
                     pen.color(color);
                     pen.stroke(width);
                 }
         }},
        {"map_place", 48, 48, 0, 0,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 2, w / 2);
             pen.color(night);
             cairo_fill_preserve(*pen);
             pen.color(brass);
             pen.stroke(3);
             cairo_save(*pen);
             // The symbol spans 2 to 28 horizontally; 9 more puts its middle, 15, at 24, the
             // middle of the sprite.
             cairo_translate(*pen, 9, 10);
             shape({{2, 3},
                    {28, 3},
                    {26, 9},
                    {23, 9},
                    {23, 26},
                    {18, 26},
                    {18, 15},
                    {12, 15},
                    {12, 26},
                    {7, 26},
                    {7, 9},
                    {4, 9}},
                   gold)(pen, 0, 0);
             cairo_restore(*pen);
         }},
        {"map_place_on", 56, 56, 0, 0,
         [=](const Pen& pen, double w, double h) {
             pen.round(w, h, 3, w / 2);
             pen.color(gold);
             pen.stroke(4);
         }},
        // NPCs with a service, by their dwEvent01: the storage
        {"map_npc_111", 28, 24, 0, 0,
         [=](const Pen& pen, double w, double h) {
             shape({{3, 10}, {6, 3}, {22, 3}, {25, 10}, {25, 21}, {3, 21}}, white)(pen, w, h);
             cairo_rectangle(*pen, 3, 10, 22, 2);
             cairo_rectangle(*pen, 12, 9, 4, 7);
             pen.color(night);
             pen.fill();
         }},
    };
}

/// Writes `sprites` as an atlas of `width` by `height` pixels. Sprites have two pixels for each unit of their size, to stay
/// sharp on large screens.
void drawSprites(const std::filesystem::path& folder, const std::string& atlas, int width, int height,
                 const std::vector<Sprite>& sprites)
{
    // The gap, in pixels, keeps a neighbour's colours from bleeding in when the atlas is sampled
    // with filtering. The caller has to choose a `height` that holds all rows, as the surface
    // doesn't grow.
    constexpr int pixels = 2, gap = 2;
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = cairo_create(surface);
    Json list;
    int x = 0, y = 0, lineHeight = 0;
    for (const Sprite& sprite : sprites) {
        const int w = sprite.width * pixels, h = sprite.height * pixels;
        // Starts a new row when the sprite doesn't fit. In the Theme atlas, "field" would start at
        // 458 and end at 522, past 512, so it moves to x = 0 and y = 128 + 2 = 130, below the
        // highest sprite of the first row.
        if (x + w > width) {
            x = 0;
            y += std::exchange(lineHeight, 0) + gap;
        }
        // Gives each sprite the same fresh state: the clip and whatever the sprite changes, such
        // as the turn of the seal or a line join, end with cairo_restore(). The path isn't part of
        // that state, but cairo_clip() empties it, as shape() needs.
        cairo_save(cairo);
        cairo_translate(cairo, x, y);
        cairo_rectangle(cairo, 0, 0, w, h);
        cairo_clip(cairo);
        // Set after clipping, because the cell is measured in pixels while the sprite draws in
        // units.
        cairo_scale(cairo, pixels, pixels);
        sprite.draw(Pen(cairo), sprite.width, sprite.height);
        cairo_restore(cairo);

        const int side = sprite.side * pixels, end = sprite.end * pixels;
        Json entry = Json::object({{"x", x}, {"y", y}, {"width", w}, {"height", h}, {"pixelsPerUnit", pixels}});
        // One border of the pair is enough: "line" with 2 and 0 gets an entry whose top and bottom
        // are 0.
        if (side + end > 0)
            entry.set("border", Json::object({{"left", side}, {"bottom", end}, {"right", side}, {"top", end}}));
        list.set(sprite.name, std::move(entry));
        x += w + gap;
        lineHeight = std::max(lineHeight, h);
    }
    // The additional names refer to the same pixels as the original, by a copy of its entry. The
    // check skips atlases without those sprites; of the ones made here, only Theme has them.
    for (const auto& [name, sprite] : others)
        if (list.has(sprite)) list.set(name, Json(list[sprite]));
    std::ofstream file(folder / (atlas + ".json"));
    file << "{\n";
    // Names go into the text without escaping, so they must not contain quotes or backslashes. The
    // last entry is recognized by its name and closes the object instead of adding a comma.
    for (const auto& [name, entry] : list.members())
        file << "    \"" << name << "\": " << entry.text() << (name == list.members().back().first ? "\n}\n" : ",\n");
    const std::string picture = folder / (atlas + ".png");
    // Flushing first brings out write errors of text that is still buffered. If it fails, the
    // picture isn't written at all.
    if (!file.flush() || cairo_surface_write_to_png(surface, picture.c_str()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("Cannot write to " + folder.string());
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
}

// ---- The evening background of full-screen windows, large enough for the widest and the highest screens

/// Writes an image. Sizes are in pixels.
void drawPicture(const std::filesystem::path& file, int width, int height, const std::function<void(const Pen&)>& draw,
                 cairo_format_t format = CAIRO_FORMAT_RGB24)
{
    // A unit of the drawing is one pixel here, unless `draw` sets a scale itself, as drawTrail()
    // does. The default format has no transparency, so a picture with see-through parts needs
    // ARGB32.
    cairo_surface_t* surface = cairo_image_surface_create(format, width, height);
    cairo_t* cairo = cairo_create(surface);
    draw(Pen(cairo));
    // The result is kept so that context and surface are released before the exception is thrown.
    const bool written = cairo_surface_write_to_png(surface, file.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);
    if (!written) throw std::runtime_error("Cannot write " + file.string());
}

constexpr double eveningWidth = 1600, eveningHeight = 960;

// Palette that the evening scene and the trail share. The colours are looked up anew for each
// object, so the theme's colours must be available by then.
struct EveningColors
{
    const Color night = Theme::color("night"), lacquer = Theme::color("lacquer"), brass = Theme::color("brass");
    const Color gold = Theme::color("gold");
    // Members are initialized in the order of their declaration, so the colours that are mixed
    // here must stay above this line.
    const Color dusk = mix(lacquer, night, 0.62f), glow = mix(mix(lacquer, brass, 0.45f), night, 0.3f);
};

// Paints from far to near, each layer over the previous ones. It is separate from drawEvening()
// because TrailSky.png shows the same sky without the pagoda and the near ridges.
void eveningSky(const Pen& pen)
{
    const EveningColors c;
    pen.gradient(0, eveningHeight, {{0, c.dusk}, {0.55, c.glow}, {1, c.dusk}});
    cairo_paint(*pen);
    cairo_arc(*pen, 1060, 440, 170, 0, 2 * pi);
    pen.color(mix(c.glow, c.gold, 0.22f));
    pen.fill();
    ridge(pen, eveningWidth, eveningHeight, 620, 430, 0, 3, mix(c.glow, c.dusk, 0.35f));
    ridge(pen, eveningWidth, eveningHeight, 690, 540, 0, 11, mix(c.glow, c.night, 0.35f));
}

void drawEvening(const Pen& pen)
{
    const EveningColors c;
    eveningSky(pen);
    // The pagoda stands at the x of the disc in the sky, 1060, and so is seen against it. The two
    // ridges come later and cover whatever they overlap.
    pagoda(pen, 1060, 770, 470, mix(c.dusk, c.night, 0.55f));
    ridge(pen, eveningWidth, eveningHeight, 800, 640, 16, 5, mix(c.dusk, c.night, 0.5f));
    ridge(pen, eveningWidth, eveningHeight, 930, 760, 26, 8, mix(c.dusk, c.night, 0.75f));
}

// ---- The trail of the pet adventures

void pine(const Pen& pen, double x, double ground, double size)
{
    // Trunk and branches form one path with a single fill, in the colour that the caller has set.
    // The trunk reaches 0.3 of the size, above the lowest tier's base at 0.2, so no gap shows.
    cairo_rectangle(*pen, x - size * 0.03, ground - size * 0.3, size * 0.06, size * 0.3);
    for (int tier = 0; tier < 5; ++tier) {
        // Each tier is higher and narrower than the one before and overlaps it. For a size of 100,
        // the first has its base at 20 and its tip at 44, and the second starts at 36. The last
        // tip is at 108, so a pine is a little higher than `size`.
        const double y = ground - size * (0.2 + 0.16 * tier), half = size * (0.27 - 0.045 * tier);
        cairo_move_to(*pen, x - half, y);
        cairo_curve_to(*pen, x - half * 0.4, y - size * 0.05, x - half * 0.2, y - size * 0.12, x, y - size * 0.24);
        cairo_curve_to(*pen, x + half * 0.2, y - size * 0.12, x + half * 0.4, y - size * 0.05, x + half, y);
        cairo_close_path(*pen);
    }
    pen.fill();
}

void bamboo(const Pen& pen, double x, double ground, double size)
{
    for (int cane = 0; cane < 5; ++cane) {
        // The canes spread like a fan around the middle one. For a size of 100, the last has its
        // foot 14 to the right and a lean of 8; bend() moves the tip by twice the lean, to 30.
        const double foot = x + (cane - 2) * size * 0.07, lean = (cane - 2) * size * 0.04;
        // The second cane is the highest, with the full size; the last has 1 - 0.27 = 0.73 of it.
        const double height = size * (1 - 0.09 * std::abs(cane - 1));
        // Squaring `up` keeps the cane nearly upright at the foot and bends it mostly near the
        // top. The leaves use this too, which keeps them attached to the cane.
        const auto bend = [&](double up) { return foot + lean * 2 * up * up; };
        cairo_move_to(*pen, foot, ground);
        // The bound lies a little above 1, since adding 0.1 repeatedly isn't exact and the tip
        // could otherwise be missed.
        for (double up = 0.1; up <= 1.001; up += 0.1) cairo_line_to(*pen, bend(up), ground - up * height);
        pen.stroke(size * 0.018);
        for (int leaf = 0; leaf < 8; ++leaf) {
            const double up = 1 - leaf * 0.085, y = ground - up * height, side = leaf % 2 ? 1 : -1;
            const double from = bend(up), to = from + side * size * 0.11;
            cairo_move_to(*pen, from, y);
            cairo_curve_to(*pen, from + side * size * 0.04, y - size * 0.02, to, y, to, y + size * 0.05);
            cairo_curve_to(*pen, to - side * size * 0.03, y + size * 0.02, from, y + size * 0.02, from, y);
            pen.fill();
        }
    }
}

void lantern(const Pen& pen, double x, double ground, double size, Color stone, Color light)
{
    // `y` is the block's top edge above the ground, and `height` reaches down from it, both as
    // shares of `size`. The second block goes from 0.5 down to 0.06, into the base that ends at
    // 0.08, so that no seam shows.
    const auto block = [&](double y, double width, double height) {
        cairo_rectangle(*pen, x - width * size / 2, ground - y * size, width * size, height * size);
    };
    pen.color(stone);
    block(0.08, 0.5, 0.08);
    block(0.5, 0.16, 0.44);
    block(0.58, 0.46, 0.08);
    block(0.82, 0.36, 0.26);
    cairo_move_to(*pen, x - size * 0.34, ground - size * 0.8);
    cairo_curve_to(*pen, x - size * 0.1, ground - size * 0.84, x - size * 0.06, ground - size * 0.94, x,
                   ground - size * 1.04);
    cairo_curve_to(*pen, x + size * 0.06, ground - size * 0.94, x + size * 0.1, ground - size * 0.84, x + size * 0.34,
                   ground - size * 0.8);
    pen.fill();
    // The light needs a fill of its own after the stone, because it lies inside the housing: 0.62
    // to 0.78 within 0.56 to 0.82.
    pen.color(light);
    block(0.78, 0.18, 0.16);
    pen.fill();
}

// The size is in units, with 1.5 pixels each, which makes a picture of 1800 by 645 pixels.
constexpr double trailWidth = 1200, trailHeight = 430, trailScale = 1.5;

/// Draws the landscape of the pet adventures, without a sky. The left and right edges fit together, so that the picture can be
/// repeated.
void drawTrail(const Pen& pen)
{
    constexpr double width = trailWidth, height = trailHeight, path = 312;
    const EveningColors c;
    const Color wood = mix(c.dusk, c.night, 0.5f), earth = mix(mix(c.glow, c.brass, 0.35f), c.night, 0.22f);
    cairo_t* cairo = *pen;
    cairo_scale(cairo, trailScale, trailScale);
    /// Draws with horizontal wrap-around: parts beyond the left edge appear at the right edge, and vice versa.
    const auto everywhere = [&](double x, const auto& draw) {
        // Draws an object in place and once more a full width to either side. A stone at 1195 with
        // a radius of 10 reaches 1205; its copy at -5 reaches 5 and supplies the part that the
        // right edge cuts off.
        for (const double at : {x - width, x, x + width}) draw(at);
    };

    ridge(pen, width, height, 270, 200, 16, 12, mix(wood, c.glow, 0.34f), true);
    pen.color(mix(wood, c.glow, 0.16f));
    // The feet are 4 units below the edge of the ground. The ground is painted afterwards and
    // covers them, so the plants seem to grow behind it.
    for (const auto& [x, size] : {std::pair(60.0, 170.0), {142, 210}, {236, 150}, {560, 190}, {634, 240}, {872, 160}})
        everywhere(x, [&](double at) { pine(pen, at, path + 4, size); });
    pen.color(wood);
    for (const auto& [x, size] : {std::pair(388.0, 280.0), {452, 230}, {770, 250}, {1010, 300}, {1078, 240}})
        everywhere(x, [&](double at) { bamboo(pen, at, path + 4, size); });

    pen.gradient(path, height, {{0, earth}, {1, mix(earth, c.night, 0.45f)}});
    cairo_rectangle(cairo, 0, path, width, height - path);
    pen.fill();
    // Drawn after the ground and 8 units below its edge, so the lanterns stand on it, in front of
    // the plants.
    for (const double x : {318.0, 936.0})
        everywhere(x, [&](double at) { lantern(pen, at, path + 8, 84, mix(earth, c.night, 0.25f), c.gold); });

    // The constant seed gives the same stones on each run with the same standard library. The
    // order of the calls is part of the result: an additional random number would move the stones
    // after it.
    std::mt19937 random(21);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 90; ++i) {
        const double depth = any(random), x = any(random) * width, y = path + 10 + depth * (height - path - 14);
        // A larger `depth` is lower in the picture and so nearer: the factor grows from 0.6 to
        // 1.6, and the radii lie between 1.2 and 11.2.
        const double size = (2 + 5 * any(random)) * (0.6 + depth);
        pen.color(mix(earth, i % 3 ? c.night : c.gold, i % 3 ? 0.3f : 0.18f));
        everywhere(x, [&](double at) {
            // A unit circle in flattened coordinates becomes an ellipse. The path keeps its shape
            // when the state is restored, so the fill can follow later, and the next copy starts
            // without this scale.
            cairo_save(cairo);
            cairo_translate(cairo, at, y);
            cairo_scale(cairo, size, size * 0.36);
            cairo_new_sub_path(cairo);
            cairo_arc(cairo, 0, 0, 1, 0, 2 * pi);
            cairo_restore(cairo);
            pen.fill();
        });
    }
}

// ---- The night sky of the constellations

/// Adds a star with `points` rays to the path. The first ray points up; `turn` turns the star clockwise, in radians.
void rays(const Pen& pen, Point at, int points, double outer, double inner, double turn = 0)
{
    // Only extends the path, so that several stars can share one fill; a new sub-path keeps them
    // unconnected.
    cairo_new_sub_path(*pen);
    for (int i = 0; i < 2 * points; ++i) {
        // Corners alternate between the two radii. With the sine for x and the negative cosine for
        // y, angle 0 points up and larger angles go clockwise. Four rays have tips at 0, 90, 180
        // and 270 degrees, with inner corners halfway between them.
        const double angle = turn + i * pi / points, radius = i % 2 ? inner : outer;
        cairo_line_to(*pen, at.x + std::sin(angle) * radius, at.y - std::cos(angle) * radius);
    }
    cairo_close_path(*pen);
}

// Adds a circle to the path and leaves colour and painting to the caller, unlike the overload with
// an inset, which fills its disc.
void disc(const Pen& pen, Point at, double radius)
{
    cairo_new_sub_path(*pen);
    cairo_arc(*pen, at.x, at.y, radius, 0, 2 * pi);
}

/// Draws a star that shines brighter at higher levels.
void drawStar(const Pen& pen, Point at, int level, Color color)
{
    const Color core = mix(color, Color(), 0.75f);
    disc(pen, at, 11 + 3.5 * level);
    pen.color(color.withAlpha(0.14f));
    pen.fill();
    // Levels 4 and 5 get diagonal rays of 18 and 20, shorter than the upright ones of 26.4 and 30.
    // Both sets share one fill; below level 2 there are no rays, and the fill has nothing to
    // paint.
    if (level >= 4) rays(pen, at, 4, 14 + 2 * level - 4, 4, pi / 4);
    if (level >= 2) rays(pen, at, 4, 12 + 3.6 * level, 4 + 0.5 * level);
    pen.color(color);
    pen.fill();
    // Levels 0 and 1 have the same radius of 7 and differ in the filling: level 0 is a dark disc
    // with a coloured rim and returns early, level 1 gets the bright core.
    disc(pen, at, level == 0 ? 7 : 6 + level);
    if (level == 0) {
        pen.color(Theme::color("night").withAlpha(0.7f));
        cairo_fill_preserve(*pen);
        pen.color(color);
        return pen.stroke(2.5);
    }
    pen.color(core);
    pen.fill();
    if (level < 5) return;
    disc(pen, at, 21);
    pen.color(Theme::color("gold"));
    pen.stroke(1.5);
}

std::vector<Sprite> starSprites()
{
    // Rows are the levels 0 to 5, columns the kinds. The kind also selects from `colors`, so both
    // must keep the same order.
    static constexpr const char* names[][2] = {{"ui_constellation_star", "ui_constellation_star_red"},
                                               {"ui_constellation_star02", "ui_constellation_star02_red"},
                                               {"ui_constellation_star03", "ui_constellation_star03_red"},
                                               {"ui_constellation_star04", "ui_constellation_star04_red"},
                                               {"ui_constellation_star05", "ui_constellation_star05_red"},
                                               {"ui_constellation_star06", "ui_constellation_star06_red"}};
    const Color colors[] = {Color::rgb(0xA9D2F5), Color::rgb(0xFFA58A)}, gold = Theme::color("gold");
    std::vector<Sprite> all;
    for (int kind = 0; kind < 2; ++kind)
        for (int level = 0; level <= 5; ++level)
            all.push_back(
                {names[level][kind], 64, 64, 0, 0, [=, color = colors[kind]](const Pen& pen, double w, double h) {
                     drawStar(pen, {w / 2, h / 2}, level, color);
                 }});
    all.push_back({"ui_constellation_select", 64, 64, 0, 0, [=](const Pen& pen, double w, double h) {
                       pen.color(gold);
                       disc(pen, {w / 2, h / 2}, 27);
                       pen.stroke(1.5);
                       // Two rays make a diamond, 8 high and 5 wide, which just fits between the
                       // middle of the mark and the sprite's edge.
                       for (const Point at : {Point{w / 2, 4}, {w / 2, h - 4}, {4, h / 2}, {w - 4, h / 2}})
                           rays(pen, at, 2, 4, 2.5);
                       pen.fill();
                   }});
    for (int kind = 0; kind < 2; ++kind)
        all.push_back({kind ? "ui_constellation_line_red" : "ui_constellation_line", 16, 4, 0, 0,
                       [color = colors[kind]](const Pen& pen, double w, double h) {
                           pen.color(color);
                           cairo_rectangle(*pen, 0, 0.5, w, h - 1);
                           pen.fill();
                       }});
    return all;
}

/// Additional lines of constellations, as pairs of star numbers, by the constellation's name. The other lines are in the layout
/// of the constellation window.
const std::map<std::string, std::vector<std::pair<int, int>>> closingLines{
    {"tortoise", {{4, 5}, {4, 10}, {5, 10}}},
    {"ladle", {{5, 1}}},
    {"bow", {{4, 6}, {5, 6}}},
    {"boat", {{7, 8}, {8, 1}, {5, 2}}},
    {"fish", {{3, 6}, {4, 5}}},
    {"bell", {{5, 6}, {5, 9}, {6, 9}}},
    {"kite", {{2, 4}, {3, 4}, {2, 5}, {3, 5}}},
    {"mountain", {{6, 8}, {8, 7}, {8, 2}, {8, 3}}},
};

/// Returns a sprite for each constellation, with its stars and lines. `layout` is the file with the layout of the constellation
/// window.
std::vector<Sprite> constellations(const std::filesystem::path& layout)
{
    // The layout uses 480 units where the sprite has 240, so distances are halved.
    constexpr double shown = 480, drawn = 240;
    std::vector<Sprite> all;
    // Static, because the sprites keep pointers to the names in this document after the function
    // has returned. It is read on the first call only, so a later call with another layout would
    // still use the first one.
    static const Json window = Json::parse(readFile(layout));
    const Json& drawings = window["uiConstellation"]["children"]["sky"]["children"]["figures"]["children"];
    for (const auto& [name, drawing] : drawings.members()) {
        std::map<int, Point> stars;
        std::vector<std::pair<int, int>> lines;
        // In the layout, a star can name only one parent and so yields one line at most; further
        // lines come from closingLines and are put in first.
        if (const auto closing = closingLines.find(name); closing != closingLines.end()) lines = closing->second;
        for (const auto& [number, star] : drawing["children"].members()) {
            const Json& at = star["position"];
            const int index = std::stoi(number);
            // Positions count from the middle with y upwards, while Cairo counts y downwards,
            // hence the minus. A star at 120, 60 goes to 120 + 60 = 180 and 120 - 30 = 90.
            stars[index] = {drawn / 2 + at[0].toDouble() * drawn / shown, drawn / 2 - at[1].toDouble() * drawn / shown};
            if (star.has("parent")) lines.emplace_back(index, std::stoi(star["parent"].toText()));
        }
        all.push_back({name.c_str(), int(drawn), int(drawn), 0, 0, [=](const Pen& pen, double, double) {
                           pen.color(Color::rgb(0xC9DDF2).withAlpha(0.34f));
                           for (const auto& [from, to] : lines) {
                               // at() throws for a number without a star, so a wrong number in
                               // closingLines or in a parent ends the program with an error.
                               cairo_move_to(*pen, stars.at(from).x, stars.at(from).y);
                               cairo_line_to(*pen, stars.at(to).x, stars.at(to).y);
                           }
                           // One stroke for all lines: drawn one by one, the translucent lines
                           // would add up to brighter spots where they meet.
                           pen.stroke(0.8);
                           pen.color(Color::rgb(0xE4EEF8).withAlpha(0.8f));
                           for (const auto& [number, at] : stars) rays(pen, at, 4, 4.2, 1.3);
                           pen.fill();
                       }});
    }
    return all;
}

constexpr double nightWidth = 1208, nightHeight = 600;

// Both night pictures come from here with different gradients. The constant seed gives them the
// same stars in the same places.
void drawNight(const Pen& pen, Color high, Color low)
{
    constexpr double width = nightWidth, height = nightHeight;
    const Color night = Theme::color("night");
    pen.gradient(0, height, {{0, high}, {1, low}});
    cairo_paint(*pen);
    std::mt19937 random(7);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 420; ++i) {
        // The powers bend the even distribution: 1.4 gathers stars near the top, as 0.5 becomes
        // 0.38, and 6 keeps most of them small, as 0.5 becomes 0.016. Radii lie between 0.5 and
        // 2.1, and y ends at 552.
        const double y = std::pow(any(random), 1.4) * height * 0.92, size = 0.5 + std::pow(any(random), 6) * 1.6;
        disc(pen, {any(random) * width, y}, size);
        pen.color(Color::rgb(0xE9F0F8).withAlpha(static_cast<float>(0.18 + 0.5 * any(random))));
        pen.fill();
    }
    // The ridges come last, to hide the stars that lie behind them.
    ridge(pen, width, height, 560, 500, 0, 4, mix(low, night, 0.35f));
    ridge(pen, width, height, 592, 540, 10, 9, mix(low, night, 0.65f));
}
} // namespace

// Returns 2 for a wrong call, 1 for a failure and 0 otherwise. The first exception ends the run,
// and pictures that were written before it remain.
int main(int count, char** arguments)
{
    if (count != 2) {
        std::cerr << "make_theme FOLDER\n  FOLDER  where the pictures go: content/UI/Parts\n";
        return 2;
    }
    try {
        // The folder must exist already: nothing here creates it, and the first atlas would fail.
        drawSprites(arguments[1], "Theme", 512, 512, sprites());
        drawSprites(arguments[1], "Field", 1024, 644, fieldSprites());
        drawSprites(arguments[1], "Overhead", 320, 96, overheadSprites());
        drawSprites(arguments[1], "Gifts", 640, 260, giftSprites());
        drawSprites(arguments[1], "Map", 512, 256, mapSprites());

        const std::filesystem::path folder = arguments[1];
        drawPicture(folder / "Evening.png", eveningWidth, eveningHeight, drawEvening);
        drawPicture(folder / "Trail.png", trailWidth * trailScale, trailHeight * trailScale, drawTrail,
                    CAIRO_FORMAT_ARGB32);
        drawPicture(folder / "TrailSky.png", 1311, 645, [](const Pen& pen) {
            // Moves the evening scene so that the picture shows its part from 240, 180 to 1551,
            // 825, which lies within the scene's 1600 by 960.
            cairo_translate(*pen, -240, -180);
            eveningSky(pen);
        });
        // Eight large sprites fit in a row: 8 * 128 + 7 * 2 = 1038 pixels. The thirteen large ones
        // and the two lines need two rows, 258 pixels high.
        drawSprites(folder, "Stars", 1042, 260, starSprites());
        // Four figures of 480 pixels with gaps of 2 make a row of 1926 pixels, and three rows make
        // 1444, so there is room for twelve. The layout is found relative to the output folder,
        // which therefore has to be the real one in the content.
        drawSprites(folder, "Constellations", 1926, 1444,
                    constellations(folder / "../ScriptPrefab/Window/InterConstellation.json"));
        drawPicture(folder / "NightBlue.png", nightWidth, nightHeight,
                    [](const Pen& pen) { drawNight(pen, Color::rgb(0x141D36), Color::rgb(0x3F5478)); });
        drawPicture(folder / "NightRed.png", nightWidth, nightHeight,
                    [](const Pen& pen) { drawNight(pen, Color::rgb(0x2A1420), Color::rgb(0x7A3F3C)); });
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
