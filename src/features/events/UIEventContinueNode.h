#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

struct _TABLE_EVENT;

/// Step on the path of an event chain.
class UIEventContinueNode : public Component
{
public:
    int32_t eventID = 0;
    int32_t place = 0; // position on the page, row by row

    /// Shows the step at `index` of a page with `column` columns and `num` steps.
    void SetData(const _TABLE_EVENT& tblEvent, int32_t index, int32_t column, int32_t num);
    void UpdateEvent(const _EVENT_DATA& currentEvent);

    Ref<GameObject> goArmRight, goArmDown; // lines to the next step
    Ref<Sprite> spriteReward;
    Ref<Sprite> spriteComplete;

    void OnClick();

    LAYOUT_FIELDS(goArmRight, goArmDown, spriteReward, spriteComplete)
    LAYOUT_HANDLERS(OnClick)
};
