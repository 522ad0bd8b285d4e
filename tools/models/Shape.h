#pragma once

#include "engine/Math.h"

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

constexpr Color hex(uint32_t color) { return Color::rgb(color); }

// Triangle meshes, built from rings, boxes, spheres and strips. Metres; x to the right, y up, z ahead. The cross product of a
// triangle's sides points out of the body.

/// Bone weights of a point, by bone name, with a sum of about 1. Empty in a rigid mesh.
using Weights = std::map<std::string, float, std::less<>>;

/// Bones that points are bound to: {"Chest"}, or {"Chest", "Bip01", 0.3f} with a weight of 0.3 for the second bone. "Thigh~"
/// stands for ThighL or ThighR, depending on the side; near the middle, both can have a weight.
struct Hold
{
    const char* bone = "";
    const char* other = "";
    float share = 0;

    Weights at(float side) const; // `side`: -1 is left, 1 is right
};

struct Point
{
    Vec3 at;
    Color color;
    Weights weights;
    Vec3 normal{}; // zero: calculated from the adjacent triangles
    Vec2 uv{};     // texture coordinates from the top left
};

struct Triangle
{
    std::array<Point, 3> points;
    float round = 50; // edges with a smaller angle in degrees are smoothed
    bool shines = false;

    Vec3 normal() const;
};

/// Cross-section of a lofted surface. `skin` creates such a surface through several rings.
struct Ring
{
    float at = 0;                 // position on the axis
    float x = 0, y = 0;           // centre, across the axis
    float width = 0, depth = 0;   // half the size; both 0: a tip
    Hold hold{};                  // none: as the previous ring
    std::optional<Color> color{}; // colour from here on; none: that of the skin
};

enum class Axis { Up, Ahead }; // rings are horizontal (x right, y ahead) or vertical (x right, y up)
enum class Ends { Open, Closed, ClosedStart, ClosedEnd };

class Shape
{
public:
    std::vector<Triangle> triangles;

    Shape& operator+=(const Shape& other);
    friend Shape operator+(Shape a, const Shape& b) { return a += b; }

    void triangle(const Point& a, const Point& b, const Point& c);
    void quad(const Point& a, const Point& b, const Point& c, const Point& d);

    // Return a changed copy.
    Shape changed(const std::function<void(Point&)>& change) const;
    Shape moved(Vec3 by) const;
    Shape turned(Vec3 degrees) const;
    Shape scaled(Vec3 by) const;
    /// Mirrors the shape and its bones to the other side.
    Shape mirrored() const;
    Shape withMirrored() const { return *this + mirrored(); }
    /// Reverses the triangles, so that they are visible from the other side.
    Shape reversed() const;
    /// Makes the shape two-sided.
    Shape sheet() const { return *this + reversed(); }
    Shape heldBy(const Hold& hold) const;
    Shape rounded(float degrees) const;
    Shape shining() const;
    Shape colored(Color color) const;
    Shape coloredBelow(float height, Color color) const;
    /// Varies the brightness of the triangles randomly.
    Shape speckled(float amount, unsigned seed = 1) const;
    /// Adds a colour at the bottom that fades out towards the top.
    Shape fading(float bottom, float top, Color color) const;
};

struct Skin
{
    Color color;
    Ends ends = Ends::Open;
    int sides = 10;
    float square = 0; // 0: ellipses; 1: almost rectangles
};
Shape skin(Axis axis, const std::vector<Ring>& rings, const Skin& skin);

/// Creates a box from corner to corner.
Shape box(Vec3 low, Vec3 high, Color color);
/// Creates a bar between two points. `width` is horizontal, and `height` perpendicular to it. In an upright bar, `height`
/// extends from front to back.
Shape bar(Vec3 from, Vec3 to, float width, float height, Color color);
/// Creates an ellipsoid. `uneven` makes its surface irregular, in a form that depends on `seed`.
Shape ball(Vec3 centre, Vec3 radius, Color color, int sides = 8, int rings = 5, float uneven = 0, unsigned seed = 1);
/// A point on the centre line of a shape, such as a strip or a tube, with the width there.
struct Step
{
    Vec3 at;
    float width;
    Hold hold{}; // none: as the previous step
};
Shape strip(const std::vector<Step>& steps, Vec3 across, Color color);
/// Creates a round tube along a line.
Shape tube(const std::vector<Step>& steps, Color color, int sides = 6, Ends ends = Ends::Closed);
/// Creates a tuft with a triangular cross-section along a line. The ridge of the tuft is on the side to which `out` points.
Shape lock(const std::vector<Step>& steps, Vec3 out, Color color);
