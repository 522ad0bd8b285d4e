#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Items.h"
#include "ui/UIInternalBase.h"

#include <array>

class IconSlot;
class UIItemInfoNew;

/// What there is to know of equipment, costumes and stones: abilities, sockets, set, level.
class ItemInfoEquip : public UIInternalBase
{
public:
    int32_t selectStoneSlot = -1; // the socket that the player has chosen
    std::array<Ref<IconSlot>, 4> stoneSlots;
};
