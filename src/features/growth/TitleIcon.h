#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

struct _TABLE_TITLE;

/// The picture of a title, with its name beside it.
class TitleIcon : public Widget
{
public:
    Ref<Sprite> spriteGrade;
    std::array<Ref<Label>, 6> labelGrade; // the name, as each grade shows it

    void SetTitle(const _TABLE_TITLE& title);

    LAYOUT_FIELDS(spriteGrade, labelGrade)
};
