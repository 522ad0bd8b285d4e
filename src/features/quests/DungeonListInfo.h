#pragma once

#include "engine/ui/Label.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBehaviour.h"

/// Base of a row in the windows that lead to the dungeons: one kind of them. The layout says which.
class DungeonListInfo : public UIInternalBehaviour
{
public:
    eZONETYPE dungeonType{};
    Ref<GameObject> spriteLock; // while it is not open to the player
    Ref<Label> labelExplain;    // afterwards

    void OnInit() override;
    virtual void OnClick() = 0;

    LAYOUT_FIELDS(dungeonType, spriteLock, labelExplain)
    LAYOUT_HANDLERS(OnClick)

protected:
    /// Whether the player has come so far.
    virtual bool IsOpen() const = 0;
};
