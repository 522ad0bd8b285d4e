#pragma once

#include "engine/Layout.h"

/// Where a star stands in the drawing of a constellation.
class StarData : public Component
{
public:
    int32_t tblID = 0; // of the star in the table; 0: none stands here
    int32_t size = 76; // of its picture

    /// The star that its line runs to, or none.
    Ref<StarData> parent() const;

    LAYOUT_FIELDS((parent_, "parent"), size)

private:
    std::string parent_; // its name, beside this one
};
