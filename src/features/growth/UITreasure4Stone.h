#pragma once

#include "engine/ui/Button.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

class UITreasureUpgrade;

/// The sockets of a treasure.
class UITreasure4Stone : public UIInternalBase
{
public:
    int32_t selectStoneSlot = -1; // the one that the player has chosen

    void UpdateData();
    void Clear();
    /// The one that the player has chosen, or none.
    Ref<IconSlot> GetSelectStoneSlot() const;
    /// Puts a stone of the bag into it.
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
