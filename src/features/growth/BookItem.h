#pragma once

#include "engine/ui/Button.h"
#include "net/protocol/Enums.h"
#include "ui/IconSlot.h"

class UIItemInfoNew;
struct _TABLE_EQUIPMENT_BOOK;

/// List item of an equipment set in the item book, with the set's pieces and a button for its reward.
class BookItem : public Component
{
public:
    eEQUIP_BOOK_REWARD_STATE rewardState{};

    void SetData(const _TABLE_EQUIPMENT_BOOK& tbl, const Ref<UIItemInfoNew>& uiItemInfo);
    /// Updates the widget. Adds the number of collected pieces to `count`, and that of all pieces to `totalcount`.
    void UpdateData(int32_t& count, int32_t& totalcount);
    /// Whether piece `itemID` of the set is missing in the player's collection.
    bool CheckEquipBook(int32_t itemID) const;
    const _TABLE_EQUIPMENT_BOOK& Row() const { return *_tbl; }

    /// Asks whether to claim the reward. If it cannot be claimed, only shows it.
    void OnbtnReward();
    void OnEquipWeapon();
    void OnEquipArmor();
    void OnClickItem(const Ref<IconSlot>& slot);

    std::array<Ref<IconSlot>, 4> _IconSlot;
    Ref<Button> _equipWeapon, _equipArmor; // preview on the character
    Ref<Button> btnReward;
    Opt<Label> labelText; // caption of `btnReward`
    Opt<GameObject> objRewardBlock, objComplete;

    LAYOUT_FIELDS(_IconSlot, _equipWeapon, _equipArmor, btnReward, labelText, objRewardBlock, objComplete)
    LAYOUT_HANDLERS(On(_equipWeapon, OnEquipWeapon), On(_equipArmor, OnEquipArmor), On(btnReward, OnbtnReward))

private:
    void ShowState();
    void SendReward();
    void TryOn(size_t item, int32_t parts);

    const _TABLE_EQUIPMENT_BOOK* _tbl = nullptr;
    Ref<UIItemInfoNew> _uiItemInfo;
};
