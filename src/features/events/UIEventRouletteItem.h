#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

/// Prize on the roulette board.
class UIEventRouletteItem : public Component
{
public:
    Opt<Label> labelName, labelCount;
    Ref<Sprite> spriteIcon;
    Opt<Widget> spriteSelect;  // current highlight
    Opt<Widget> spriteReceive; // mark of a won prize

    void SetItem(int32_t id, int32_t count);
    void SetSelect(bool select);
    void SetReceive(bool receive);

    void OnClick();

    LAYOUT_FIELDS(labelName, labelCount, spriteIcon, spriteSelect, spriteReceive)
    LAYOUT_HANDLERS(OnClick)

private:
    int32_t itemID = 0;
};
