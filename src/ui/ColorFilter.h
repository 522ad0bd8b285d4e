#pragma once

#include "engine/ui/Label.h"

/// Shows only what stands in square brackets in its object's label; or, inverse, hides just that.
class ColorFilter : public Component
{
public:
    bool inverse = false;
    LAYOUT_FIELDS(inverse)

protected:
    void started() override;

private:
    void OnPostFillFilter(Widget&, size_t first, Geometry& geometry);
};
