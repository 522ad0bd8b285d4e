#pragma once

#include "engine/Layout.h"

#include <any>

/// Values by which a window recognises its rows and tabs.
class FilterComponent : public Component
{
public:
    int32_t filter = 0, filter2 = 0;
    std::any obj; // data of the row

    LAYOUT_FIELDS(filter, filter2)
};

class FilterComponent2 : public Component
{
public:
    int32_t filter1 = 0, filter2 = 0;
    std::string filter3, filter4;

    LAYOUT_FIELDS(filter1, filter2, filter3, filter4)
};
