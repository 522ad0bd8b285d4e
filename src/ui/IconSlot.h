#pragma once

#include "core/Lookup.h"
#include "engine/ui/Control.h"
#include "net/protocol/records/Items.h"
#include "ui/CooltimeItem.h"

#include <array>

struct _TABLE_ITEM;

/// Shows an item: in the bag, on the character, in shops, rewards, recipes. The item is one that the player owns, or a
/// stone in a socket, or only an id with a count.
///
///     slot->SetItemIcon(user->ItemData.held(i));             // stays in step with the record by Reflesh()
///     slot->SetItemIcon(goods.dwItemID, goods.dwCount);
///     slot->onClickItem = {this, &UIPet::OnClickItem};       // void OnClickItem(const Ref<IconSlot>& slot)
///
/// Without onClickItem, a click opens the tooltip of the item. All slots look as content/UI/Parts/IconSlot.json says. It
/// leaves out the name, the remove mark and the effect: a window that wants them gives them a place in its own layout.
class IconSlot : public Control
{
public:
    // ---- What is shown
    Held<_ITEM_DATA> itemData;            // the player's own record, or none
    Held<_STONE_DATA> stoneData;          // likewise
    const _TABLE_ITEM* tblItem = nullptr; // none when the slot is empty, or the item unknown
    int32_t maxLevel = 0;

    void SetItemIcon(const Held<_ITEM_DATA>& item);
    void SetItemIcon(const Held<_STONE_DATA>& stone);
    /// With a needed count, both, in green when there are enough.
    void SetItemIcon(int32_t nItemID, int32_t nCount, int32_t nNeedCount = 0);
    /// It is no reward or offer then, but something that the player has: he sees until when he cannot use it again.
    void ShowCoolTime();
    /// Shows the same record again, after it has changed.
    void Reflesh();
    void Clear();

    // ---- For its owner; these stay when another item is shown
    int32_t data = 0;
    int32_t needCount = 0;   // 0: none
    int32_t power = 0;       // what UpdateBetter compares; 0: not computed yet
    bool circleIcon = false; // round icons, by the layout
    Callback<bool(const _ITEM_DATA&)> onCheckCondition;
    Callback<void(const Ref<IconSlot>&)> onClickItem;       // not while the item cools
    Callback<void(const Ref<IconSlot>&)> onPressItem;       // held for 0.2 seconds
    Callback<void(const Ref<IconSlot>&)> onPressItemRepeat; // then, and every 0.2 seconds
    Callback<void(const Ref<IconSlot>&)> onDragEndItem;

    // ---- Changes of a part
    static constexpr int32_t countOfItem = -99999;
    /// From 0 to 99999, or as the item says.
    void UpdateCount(int32_t count = countOfItem);
    /// In its colours always, whatever `color` says.
    void SetNeedCount(int32_t nNeedCount, bool color = true);
    void UpdateLock();
    /// Whether a preset has equipped it.
    void UpdateCondition();
    /// The mark of items that are better: than what is worn, than this power, or by the caller's word.
    void UpdateBetter();
    void UpdateBetter(int32_t targetPower);
    void UpdateBetter(bool show);
    /// The frame in the colour of the item's grade; none for an item without a grade.
    void UpdateGradeFrame();
    void SetName(const std::string& name);
    void SetColor(Color color); // of the icon
    void SetActive(bool active);
    void SetFX(bool active);
    void SetSelect(bool select);
    /// Red and blue have marks of their own.
    void SetSelect(bool select, Color color);
    /// The mark as it is.
    void SetSelectSwitch(bool select);
    bool IsSelect() const;
    /// Covers the item, and with `collider` it cannot be touched either.
    void SetBlock(bool block, bool collider);
    bool IsBlock() const;
    /// Starts the time in which such an item cannot be used again.
    void SetCoolTime();
    /// The answer of onCheckCondition; false without it, or without an item.
    bool IsCondition(const Held<_ITEM_DATA>& item) const;
    int32_t GetMaxLevel() const;
    /// An effect over the icon.
    void AddFx(const std::string& fileName, int32_t depthOffset);
    void ClearFx();
    /// For developers.
    void UpdateLog();
    void ShowToolTip();
    void ClearPress();

    /// The mark of each grade.
    static constexpr Lookup<std::string_view, 12> ItemGradeSpriteName{{"0", "Grade_D01", "Grade_C01", "Grade_B01",
                                                                       "Grade_A01", "Grade_S01", "Grade_SR01",
                                                                       "Grade_UR01", "0", "0", "0", "Grade_E01"},
                                                                      "0"};

    /// "7/10", with the first number in green when it is enough, or in red.
    static std::string CountOfNeeded(int32_t count, int32_t needCount);

    // ---- Widgets
    Opt<Sprite> spriteIcon;
    Opt<Label> labelName;
    Lazy<Label> labelLevel, labelCount, labelCondition, labelTranscend, labelBetter;
    Lazy<Sprite> spriteGrade, spriteGradeFrame, spriteLock, spriteSelect;
    Opt<Sprite> spriteRemove; // while there is an item
    Lazy<Sprite> spriteBlock;
    Lazy<Sprite> spriteNew; // only its owner shows it
    Lazy<Sprite> spriteActive;
    Opt<Sprite> spriteCondition;
    Opt<CooltimeItem> cooltime;    // until it can be used again
    Lazy<CooltimeItem> remaintime; // until it expires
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

    bool lastPressState = false; // a finger holds it
};
LAYOUT_COMPILED_ONCE(IconSlot)
