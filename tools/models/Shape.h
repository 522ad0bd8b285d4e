#pragma once

#include "engine/Math.h"

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

// Surfaces of triangles, put together from rings, boxes, balls and strips. Metres; x to the right, y up, z ahead. The
// corners of a triangle go round so that the cross product of its sides points out of the body.

/// How much each bone moves a point; the shares make 1. Nothing: it is stiff.
using Weights = std::map<std::string, float, std::less<>>;

/// The bones that hold a ring: {"Chest"}, or {"Chest", "Bip01", 0.3f} with a share of the second. "Thigh~" is the one of
/// the side where a point is: ThighL, ThighR, or a bit of both near the middle.
struct Hold
{
    const char* bone = "";
    const char* other = "";
    float share = 0;

    Weights at(float side) const; // from -1 on the left to 1
};

struct Point
{
    Vec3 at;
    Color color;
    Weights weights;
    Vec3 normal{}; // none: that of the triangles that meet here
    Vec2 uv{};     // in a picture, from its top left
};

struct Triangle
{
    std::array<Point, 3> points;
    float round = 50; // edges with smaller angles than this look rounded
    bool shines = false;

    Vec3 normal() const;
};

/// One of the rings that a skin is drawn over.
struct Ring
{
    float at = 0;                 // on the axis
    float x = 0, y = 0;           // its centre, across the axis
    float width = 0, depth = 0;   // half its size; both 0 make a tip
    Hold hold{};                  // none: that of the ring before
    std::optional<Color> color{}; // of what follows; none: that of the skin
};

enum class Axis { Up, Ahead }; // rings lie flat, x to the right and y ahead; or stand up, x to the right and y up
enum class Ends { Open, Closed, ClosedStart, ClosedEnd };

class Shape
{
public:
    std::vector<Triangle> triangles;

    Shape& operator+=(const Shape& other);
    friend Shape operator+(Shape a, const Shape& b) { return a += b; }

    void triangle(const Point& a, const Point& b, const Point& c);
    void quad(const Point& a, const Point& b, const Point& c, const Point& d);

    // All of these give a changed copy.
    Shape changed(const std::function<void(Point&)>& change) const;
    Shape moved(Vec3 by) const;
    Shape turned(Vec3 degrees) const;
    Shape scaled(Vec3 by) const;
    /// To the other side, with the bones of that side.
    Shape mirrored() const;
    Shape withMirrored() const { return *this + mirrored(); }
    /// Inside out.
    Shape reversed() const;
    /// To be seen from both sides.
    Shape sheet() const { return *this + reversed(); }
    Shape heldBy(const Hold& hold) const;
    Shape rounded(float degrees) const;
    Shape shining() const;
    Shape colored(Color color) const;
    Shape coloredBelow(float height, Color color) const;
    /// Each triangle a little lighter or darker.
    Shape speckled(float amount, unsigned seed = 1) const;
    /// Another colour at the bottom, fading into its own up to the top.
    Shape fading(float bottom, float top, Color color) const;
};

struct Skin
{
    Color color;
    Ends ends = Ends::Open;
    int sides = 10;
    float square = 0; // 0: ellipses; 1: nearly rectangles
};
Shape skin(Axis axis, const std::vector<Ring>& rings, const Skin& skin);

/// From corner to corner.
Shape box(Vec3 low, Vec3 high, Color color);
/// A bar between two points. Its height is measured upright, or ahead where it stands.
Shape bar(Vec3 from, Vec3 to, float width, float height, Color color);
/// With unevenness, a stone; each seed another.
Shape ball(Vec3 centre, Vec3 radius, Color color, int sides = 8, int rings = 5, float uneven = 0, unsigned seed = 1);
/// A strip along a line, this wide at each point; across: where its width lies.
struct Step
{
    Vec3 at;
    float width;
    Hold hold{}; // none: that of the step before
};
Shape strip(const std::vector<Step>& steps, Vec3 across, Color color);
/// Round, along a line.
Shape tube(const std::vector<Step>& steps, Color color, int sides = 6, Ends ends = Ends::Closed);
/// A pointed tuft along a line, with three sides.
Shape lock(const std::vector<Step>& steps, Vec3 out, Color color);
