#pragma once

#include "models/ModelWriter.h"

/// What is laid onto the front of a body, or onto its back: eyes, collars, straps. It bends and takes the light as the
/// body does below it.
class Relief
{
public:
    enum Side { Front, Back };

    explicit Relief(const Shape& body, Side side = Front);

    /// So far in front of the body.
    Point at(Vec2 p, Color color, float lift) const;
    /// A surface with these edges, which sees all of them from its middle.
    Shape patch(const std::vector<Vec2>& edge, Color color, float lift, std::optional<Color> middle = {}) const;
    Shape oval(Vec2 centre, Vec2 radius, Color color, float lift, int corners = 8,
               std::optional<Color> middle = {}) const;
    /// Along a line, this wide.
    Shape band(const std::vector<Vec2>& line, float width, Color color, float lift) const;

private:
    Surface body_;
    float sign_;
};
