#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenPosition.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Notice of a received item. Moves to the inventory button after a moment.
class ItemAcquire : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Label> labelName;
    Ref<TweenPosition> tweenPosition;
    std::pair<int32_t, int32_t> gained; // item id and count

    void SetData(uint32_t iconIndex, const std::string& itemName, Vec3 to);
    /// Sets how far below its normal position the notice starts.
    void SetLower(float units);
    void OnFinished();

    LAYOUT_FIELDS(spriteIcon, labelName, tweenPosition)

protected:
    void created() override;

private:
    Vec3 localStart;
};

/// Notices and animations of received items (loot).
class InterItemAcquire : public NGUIBehaviour
{
public:
    Template<Sprite> spriteIcon; // template of the flying icons
    std::array<Ref<ItemAcquire>, 5> itemAcquires;

    /// Shows a notice of a received item, and offers to equip the item if it is better than the player's current equipment.
    /// `count`: number of received items; 0: the item's own count.
    static void AddTextAcquire(const _ITEM_DATA& itemData, int32_t count);
    static void AddTextAcquire(int32_t nItemID, int32_t count);
    /// Plays an effect that flies to the character from the entity with this id, such as a defeated monster.
    static void AddFxAcquire(int32_t nNpcId);
    /// Plays an animation in which copies of the icon `spriteTarget` fly from `worldStart` to `spriteTarget`.
    static void AddIconAcquire(Vec3 worldStart, const Ref<Sprite>& spriteTarget, int32_t amount);

    LAYOUT_FIELDS(spriteIcon, itemAcquires)

protected:
    void created() override;
    void updated() override;

private:
    void AddText(int32_t nItemID, int32_t count);
    void AddIcon(Vec3 worldStart, const Ref<Sprite>& spriteTarget);
    Ref<ItemAcquire> GetItemAcquire() const;

    Vec3 toPosition;                                 // position of the inventory button; set at the first notice
    std::vector<std::pair<int32_t, int32_t>> later_; // item ids and counts of delayed notices
};
