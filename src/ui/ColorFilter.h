#pragma once

#include "engine/ui/Label.h"

/// Shows only the text between square brackets in the label of its object. With `inverse`, hides only that text.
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
