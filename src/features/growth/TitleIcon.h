#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

struct _TABLE_TITLE;

/// Icon of a title, with its name.
class TitleIcon : public Widget
{
public:
    Ref<Sprite> spriteGrade;
    std::array<Ref<Label>, 6> labelGrade; // name label in the style of each grade

    void SetTitle(const _TABLE_TITLE& title);

    LAYOUT_FIELDS(spriteGrade, labelGrade)
};
