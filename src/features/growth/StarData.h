#pragma once

#include "engine/Layout.h"

/// Position of a star in a constellation's drawing.
class StarData : public Component
{
public:
    int32_t tblID = 0; // id of the star; 0: none at this position
    int32_t size = 76; // of the picture

    /// Returns the star to which a line leads from this one. Null without a line.
    Ref<StarData> parent() const;

    LAYOUT_FIELDS((parent_, "parent"), size)

private:
    std::string parent_; // name of a sibling object
};
