#pragma once

#include "engine/ui/Label.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBehaviour.h"

/// Base of a list item in the dungeon list windows. The layout sets its dungeon type.
class DungeonListInfo : public UIInternalBehaviour
{
public:
    eZONETYPE dungeonType{};
    Ref<GameObject> spriteLock; // visible while the dungeon type is locked
    Ref<Label> labelExplain;    // visible once it is unlocked

    void OnInit() override;
    virtual void OnClick() = 0;

    LAYOUT_FIELDS(dungeonType, spriteLock, labelExplain)
    LAYOUT_HANDLERS(OnClick)

protected:
    /// Whether the player has unlocked the dungeon type.
    virtual bool IsOpen() const = 0;
};
