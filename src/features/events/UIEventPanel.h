#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"

/// Panel with the banner, the title and the period of an event group.
class UIEventPanel : public UIInternalBase
{
public:
    void SetData(int32_t type);

    Opt<Sprite> spriteBanner;
    Opt<Label> labelTitle1, labelTitle2;
    Ref<Label> labelEventTime;

    LAYOUT_FIELDS(spriteBanner, labelTitle1, labelTitle2, labelEventTime)
};
