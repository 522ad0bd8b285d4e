#pragma once

#include "engine/Layout.h"

/// Covers content that the server has not opened yet.
class UIContentLimit : public Component
{
public:
    Ref<GameObject> goBlockLimit;  // the cover
    int32_t ContentLimitID = 0;    // a row of the table of content limits; -1: never open
    bool unvisibleContent = false; // what is covered is hidden, too

    void SetBlock(bool block);

    LAYOUT_FIELDS(goBlockLimit, ContentLimitID, unvisibleContent)

protected:
    void enabled() override;
};
