#pragma once

#include "engine/ui/Label.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBehaviour.h"

/// Base of the list items that stand for a type of dungeon, arena or war. The layout sets `dungeonType`.
class DungeonListInfo : public UIInternalBehaviour
{
public:
    eZONETYPE dungeonType{};
    Ref<GameObject> spriteLock; // visible while the dungeon type is locked
    Ref<Label> labelLock;       // opening condition; part of spriteLock
    Ref<Label> labelExplain;    // visible once it is unlocked

    void OnInit() override;
    virtual void OnClick() = 0;

    LAYOUT_FIELDS(dungeonType, spriteLock, labelLock, labelExplain)
    LAYOUT_HANDLERS(OnClick)

protected:
    /// Whether the player fulfils the content limit (unlock condition) of the dungeon type.
    virtual bool IsOpen() const;
    /// Returns the id of the content limit (unlock condition) of the dungeon type. 0 if there is none.
    virtual int32_t ContentLimit() const = 0;
};
