#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/User.h"

struct _TABLE_EVENT;

/// A step of the path.
class UIEventContinueNode : public Component
{
public:
    int32_t eventID = 0;
    int32_t place = 0; // where it stands on the page, line by line

    /// In a place of a page with so many columns and steps.
    void SetData(const _TABLE_EVENT& tblEvent, int32_t index, int32_t column, int32_t num);
    void UpdateEvent(const _EVENT_DATA& currentEvent);

    Ref<GameObject> goArmRight, goArmDown; // lead to the next one
    Ref<Sprite> spriteReward;
    Ref<Sprite> spriteComplete;

    void OnClick();

    LAYOUT_FIELDS(goArmRight, goArmDown, spriteReward, spriteComplete)
    LAYOUT_HANDLERS(OnClick)
};
