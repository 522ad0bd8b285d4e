#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenPosition.h"
#include "net/protocol/records/Items.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// One thing that the player has got. It stays for a moment, and goes into the bag.
class ItemAcquire : public Component
{
public:
    Ref<Sprite> spriteIcon;
    Ref<Label> labelName;
    Ref<TweenPosition> tweenPosition;

    void SetData(uint32_t iconIndex, const std::string& itemName, Vec3 to);
    void OnFinished();

    LAYOUT_FIELDS(spriteIcon, labelName, tweenPosition)

protected:
    void created() override;

private:
    Vec3 localStart;
};

/// What the player has just got.
class InterItemAcquire : public NGUIBehaviour
{
public:
    Template<Sprite> spriteIcon; // of what flies
    std::array<Ref<ItemAcquire>, 5> itemAcquires;

    /// A line that tells it, with the item's own count for 0. When all lines are taken, it is left out.
    static void AddTextAcquire(const _ITEM_DATA& itemData, int32_t count);
    static void AddTextAcquire(int32_t nItemID, int32_t count);
    /// It flies from there to the player.
    static void AddFxAcquire(int32_t nNpcId);
    /// Copies of the sprite fly from there to where it is.
    static void AddIconAcquire(Vec3 worldStart, const Ref<Sprite>& spriteTarget, int32_t amount);

    LAYOUT_FIELDS(spriteIcon, itemAcquires)

protected:
    void created() override;
    void updated() override;

private:
    void AddText(int32_t nItemID, int32_t count);
    void AddIcon(Vec3 worldStart, const Ref<Sprite>& spriteTarget);
    Ref<ItemAcquire> GetItemAcquire() const;

    Vec3 toPosition;                                 // the way into the bag, once it is known
    std::vector<std::pair<int32_t, int32_t>> later_; // things and their counts, until the player can read them
};
