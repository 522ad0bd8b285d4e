#pragma once

#include "engine/Layout.h"

/// Lock overlay for content that the server has not opened yet.
class UIContentLimit : public Component
{
public:
    Ref<GameObject> goBlockLimit;  // the overlay
    int32_t ContentLimitID = 0;    // row of the table of content limits; -1: always locked
    bool unvisibleContent = false; // also hides the locked content

    void SetBlock(bool block);

    LAYOUT_FIELDS(goBlockLimit, ContentLimitID, unvisibleContent)

protected:
    void enabled() override;
};
