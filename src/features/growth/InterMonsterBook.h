#pragma once

#include "features/growth/UIMonsterBook.h"
#include "ui/NGUIBehaviour.h"

/// The monster book.
class InterMonsterBook : public NGUIBehaviour
{
public:
    Ref<UIMonsterBook> uiMonsterBook;
};
