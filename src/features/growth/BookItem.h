#pragma once

#include "engine/ui/Button.h"
#include "net/protocol/Enums.h"
#include "ui/IconSlot.h"

class UIItemInfoNew;
struct _TABLE_EQUIPMENT_BOOK;

/// A set of equipment in the book: what the player has had of it, and its reward.
class BookItem : public Component
{
public:
    eEQUIP_BOOK_REWARD_STATE rewardState{};

    void SetData(const _TABLE_EQUIPMENT_BOOK& tbl, const Ref<UIItemInfoNew>& uiItemInfo);
    /// Adds its items, and those that the player has had.
    void UpdateData(int32_t& count, int32_t& totalcount);
    /// The player has not had it yet.
    bool CheckEquipBook(int32_t itemID) const;
    const _TABLE_EQUIPMENT_BOOK& Row() const { return *_tbl; }

    /// Asks whether the player takes the reward, or shows what it will be.
    void OnbtnReward();
    void OnEquipWeapon();
    void OnEquipArmor();
    void OnClickItem(const Ref<IconSlot>& slot);

    std::array<Ref<IconSlot>, 4> _IconSlot;
    Ref<Button> _equipWeapon, _equipArmor; // tries them on
    Ref<Button> btnReward;
    Opt<Label> labelText; // on it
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
