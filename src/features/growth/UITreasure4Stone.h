#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

class UITreasureUpgrade;

/// Page for the sockets of a treasure.
class UITreasure4Stone : public UIInternalBase
{
public:
    int32_t selectStoneSlot = -1; // selected socket; -1: none

    void UpdateData();
    void Clear();
    /// Returns the selected socket. Null: none.
    Ref<IconSlot> GetSelectStoneSlot() const;
    /// Asks the server to put a stone from the inventory into the selected socket. Does nothing if no socket is selected.
    void Send_ReqGiboStoneSlotIn(int32_t nStoneSerial);
    void Send_ReqGiboStoneSlotOut();

    std::array<Ref<IconSlot>, 4> stoneSlots;
    Ref<Button> buttonStoneLevelUp, buttonStoneRemove;

    void OnButtonSocketStoneUpgrade();
    void OnButtonSocketStoneRemove();

    LAYOUT_FIELDS(stoneSlots, buttonStoneLevelUp, buttonStoneRemove)
    LAYOUT_HANDLERS(On(buttonStoneLevelUp, OnButtonSocketStoneUpgrade),
                    On(buttonStoneRemove, OnButtonSocketStoneRemove))

protected:
    void created() override;
    void Opening() override { UpdateData(); }
    void Closing() override;

private:
    Ref<UITreasureUpgrade> upgrade() const;
    void SetStoneAbility(int32_t index);
    void ShowChoice();
};
LAYOUT_COMPILED_ONCE(UITreasure4Stone)
