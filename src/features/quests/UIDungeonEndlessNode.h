#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

struct _TABLE_ZONE;

/// List item of a floor in the endless tower.
class UIDungeonEndlessNode : public Component
{
public:
    enum Type : int32_t { Cleared, Current, Locked };

    std::array<Ref<Sprite>, 3> spriteState; // locked, cleared, current
    Ref<Label> labelName;
    std::array<Ref<Sprite>, 2> spriteConnect; // connections to the previous and the next item
    Ref<Sprite> spriteSelect;
    Ref<GameObject> fxClear;

    /// Shows a floor. `index`: position in the list, or -1 for the last item.
    void SetData(const _TABLE_ZONE& tblZone, int32_t index, Type type);
    void SelectZone(int32_t zoneid) { spriteSelect->object()->setActive(zoneid == zoneID); }
    int32_t GetZoneID() const { return zoneID; }
    /// Returns the bounds of the list item. The first call measures them relative to `relativeTo`; later calls return the same
    /// bounds.
    Rect GetBounds(const Ref<GameObject>& relativeTo);

    void ShowDoneFx() { fxClear->setActive(true); }
    void HideDoneFx() { fxClear->setActive(false); }

    void OnClick();

    LAYOUT_FIELDS(spriteState, labelName, spriteConnect, spriteSelect, fxClear)
    LAYOUT_HANDLERS(OnClick)

private:
    int32_t zoneID = 0;
    std::optional<Rect> mBounds;
};
LAYOUT_COMPILED_ONCE(UIDungeonEndlessNode)
