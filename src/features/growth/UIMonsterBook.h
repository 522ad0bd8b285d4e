#pragma once

#include "engine/Component.h"
#include "engine/Unbuilt.h"

/// The areas of the monster book.
class UIMonsterBook : public Component
{
public:
    void UpdateAreaDataBook(int32_t bookID) { UNBUILT(); }
};
