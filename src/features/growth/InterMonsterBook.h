#pragma once

#include "engine/Callback.h"
#include "engine/Unbuilt.h"
#include "features/growth/UIMonsterBook.h"
#include "ui/NGUIBehaviour.h"

/// The monster book.
class InterMonsterBook : public NGUIBehaviour
{
public:
    Ref<UIMonsterBook> uiMonsterBook;
    /// Whether something new is in it.
    static void CheckBadgePath(Callback<void(bool)> actionResult) { UNBUILT(actionResult); }
};
