#pragma once

#include "core/Lookup.h"
#include "engine/ui/Control.h"
#include "net/protocol/records/Items.h"
#include "ui/CooltimeItem.h"

#include <array>

struct _TABLE_ITEM;

/// Item slot, for inventory, equipment, shops, rewards and recipes. Shows an item record, a stone in a socket, or an item id
/// with a count:
///
///     slot->SetItemIcon(user->ItemData.held(i));             // Reflesh() shows later changes of the record
///     slot->SetItemIcon(goods.dwItemID, goods.dwCount);
///     slot->onClickItem = {this, &UIPet::OnClickItem};       // void OnClickItem(const Ref<IconSlot>& slot)
///
/// By default, a click opens the tooltip of the item. The appearance is defined in content/UI/Parts/IconSlot.json. Some parts,
/// such as the name, are visible only if the layout of the window places them.
class IconSlot : public Control
{
public:
    // ---- Content
    Held<_ITEM_DATA> itemData;            // the player's record, or null
    Held<_STONE_DATA> stoneData;          // the player's record, or null
    const _TABLE_ITEM* tblItem = nullptr; // null if the slot is empty, or the item unknown
    int32_t maxLevel = 0;

    void SetItemIcon(const Held<_ITEM_DATA>& item);
    void SetItemIcon(const Held<_STONE_DATA>& stone);
    /// Shows the item `nItemID`, and a positive `nCount` if items of this kind have a count. With `nNeedCount`, shows both
    /// counts, such as "7/10".
    void SetItemIcon(int32_t nItemID, int32_t nCount, int32_t nNeedCount = 0);
    /// Makes the slot show the cooldown of its item. SetItemIcon() with an item id does not do this.
    void ShowCoolTime();
    /// Updates the slot after a change of `itemData` or `stoneData`. Empties a slot that has neither.
    void Reflesh();
    void Clear();

    // ---- For the owner; Clear() keeps these
    int32_t data = 0;
    int32_t needCount = 0;   // 0: none
    int32_t power = 0;       // compared by UpdateBetter; 0: not computed yet
    bool circleIcon = false; // set by the layout
    Callback<bool(const _ITEM_DATA&)> onCheckCondition;
    Callback<void(const Ref<IconSlot>&)> onClickItem;       // ignored during the item's cooldown
    Callback<void(const Ref<IconSlot>&)> onPressItem;       // after 0.2 seconds
    Callback<void(const Ref<IconSlot>&)> onPressItemRepeat; // after 0.2 seconds, then every 0.2 seconds
    Callback<void(const Ref<IconSlot>&)> onDragEndItem;

    // ---- Partial updates
    static constexpr int32_t countOfItem = -99999;
    /// Shows `count`, at most 99999, if items of this kind have a count. Otherwise, and by default, shows a text for
    /// `itemData`, such as the number of items, "7/10" with a needed count, or "+5" for an upgraded item.
    void UpdateCount(int32_t count = countOfItem);
    /// Sets the needed count, and updates the text for `itemData`, such as "7/10" for 7 of 10 needed items. `color` has no
    /// effect.
    void SetNeedCount(int32_t nNeedCount, bool color = true);
    void UpdateLock();
    /// Shows the "equipped" mark if a preset contains the item, or a pet wears it.
    void UpdateCondition();
    /// Shows the "better" mark only if the player's character would gain battle power by wearing the item.
    void UpdateBetter();
    /// Shows the "better" mark if `power` is higher than `targetPower`. If `power` is 0, first calculates the character's
    /// battle power with the item. Ignores items that the character's class cannot equip.
    void UpdateBetter(int32_t targetPower);
    void UpdateBetter(bool show);
    /// Colours the frame by item grade; hides it for items without a grade.
    void UpdateGradeFrame();
    void SetName(const std::string& name);
    void SetColor(Color color); // tint of the icon
    void SetActive(bool active);
    void SetFX(bool active);
    void SetSelect(bool select);
    /// Selects or deselects the slot. `color`: red and blue have their own selection marks, all other colours the default one.
    void SetSelect(bool select, Color color);
    /// Shows or hides the selection mark without changing its picture.
    void SetSelectSwitch(bool select);
    bool IsSelect() const;
    /// Covers or uncovers the item. With `collider`, this change also disables or enables clicks.
    void SetBlock(bool block, bool collider);
    bool IsBlock() const;
    /// Starts the item's cooldown.
    void SetCoolTime();
    /// Returns the result of onCheckCondition; false without a callback or an item.
    bool IsCondition(const Held<_ITEM_DATA>& item) const;
    int32_t GetMaxLevel() const;
    void AddFx(const std::string& fileName, int32_t depthOffset);
    void ClearFx();
    /// Sets the text of `labelLog` to the serial, id and power of the item record, for developers.
    void UpdateLog();
    void ShowToolTip();
    void ClearPress();

    static constexpr Lookup<std::string_view, 12> ItemGradeSpriteName{{"0", "Grade_D01", "Grade_C01", "Grade_B01",
                                                                       "Grade_A01", "Grade_S01", "Grade_SR01",
                                                                       "Grade_UR01", "0", "0", "0", "Grade_E01"},
                                                                      "0"};

    /// Returns a text such as "7/10" for `count` and `needCount`. The first number is green if it is enough, otherwise red.
    static std::string CountOfNeeded(int32_t count, int32_t needCount);

    // ---- Widgets
    Opt<Sprite> spriteIcon;
    Opt<Label> labelName;
    Lazy<Label> labelLevel, labelCount, labelCondition, labelTranscend, labelBetter;
    Lazy<Sprite> spriteGrade, spriteGradeFrame, spriteLock, spriteSelect;
    Opt<Sprite> spriteRemove; // visible while there is an item
    Lazy<Sprite> spriteBlock;
    Lazy<Sprite> spriteNew; // shown only by the owner of the slot
    Lazy<Sprite> spriteActive;
    Opt<Sprite> spriteCondition;
    Opt<CooltimeItem> cooltime;
    Lazy<CooltimeItem> remaintime; // time until the item expires
    std::array<Lazy<Sprite>, 4> spriteStones;
    Opt<GameObject> goFX;
    Lazy<Label> labelLog;

    void clicked() override;
    void pressed(bool down) override;
    void dragged(Vec2 delta) override;
    void dragEnded() override;

    LAYOUT_FIELDS(spriteIcon, labelLevel, labelCount, labelCondition, labelTranscend, labelName, labelBetter,
                  spriteGrade, spriteGradeFrame, spriteLock, spriteSelect, spriteRemove, spriteBlock, spriteNew,
                  spriteActive, spriteCondition, cooltime, remaintime, spriteStones, goFX, labelLog, circleIcon)
    void buildParts(LayoutBuilder& builder) override;

protected:
    void created() override;
    void disabled() override;

private:
    void ShowRow(int32_t level);
    void ShowSockets(const std::function<bool(size_t)>& isFilled);
    void ShowRemainTime(const _DATETIME& expiry);

    bool lastPressState = false; // a press is in progress
};
LAYOUT_COMPILED_ONCE(IconSlot)
