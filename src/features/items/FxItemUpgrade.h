#pragma once

#include "engine/Slots.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <span>

/// Base of what plays when an item has been improved: its icon jumps out of the window, and comes back as another one.
/// Each such effect has a timeline of its own, which ends with the landing. Then the result shows:
///
///     constexpr FxItemUpgrade::Step timeline[] = {
///         {0, [](FxItemUpgrade& fx) { fx.Sound("s_direct_item_combine_01"); }},
///         {3, [](FxItemUpgrade& fx) { fx.Change(); }},
///         {4, [](FxItemUpgrade& fx) { fx.Land(); }},
///     };
///
/// The panel keeps copies of the items: the bag can change meanwhile.
class FxItemUpgrade : public UIInternalBase
{
public:
    struct Step
    {
        float at; // seconds
        void (*run)(FxItemUpgrade& fx);
    };

    // ---- Carriers of the icons: the target, a material, and a further one; and what flashes over them
    Ref<GameObject> slot1, slot2, slot3;
    Ref<Widget> slot1Bright, slot2Bright, slot3Bright;
    Ref<IconSlot> targetItem, sacrificeItem, addItem;
    Ref<Widget> bg;               // covers the window behind
    Ref<GameObject> resultWindow; // the effects are below it

    LAYOUT_FIELDS(bg, resultWindow, slot3, slot2, slot1, slot1Bright, slot2Bright, slot3Bright, targetItem,
                  sacrificeItem, addItem)
    LAYOUT_HANDLERS(OnSkip)

    /// The player wants to see the result at once: he touches any place, or presses Escape.
    void OnSkip();

    // ---- What can happen in a timeline
    void Sound(const char* clip) const;
    /// Out of its place to this x in the middle, spinning and growing.
    void Jump(const Ref<GameObject>& carrier, float x) const;
    static void Move(const Ref<GameObject>& carrier, Vec3 place, float seconds, bool accelerates = false);
    void Shake() const;
    void Darken() const;
    void ShowFx(const char* effect) const;
    /// Shakes, darkens and glows.
    void Glow() const;
    static void FlashOut(const Ref<Widget>& bright); // from white
    static void FlashIn(const Ref<Widget>& bright);  // to white
    /// The old item becomes the new one.
    void Change() const;
    /// To where the result will show it.
    void Land() const;

protected:
    virtual void ShowResult();
    /// The action runs once: at the end, or as soon as the panel is hidden; then without the result.
    void Play(const Held<_ITEM_DATA>& target, const Held<_ITEM_DATA>& created, Action done,
              std::span<const Step> timeline);
    void ShowItem(const Ref<GameObject>& carrier, const Ref<IconSlot>& slot, const Held<_ITEM_DATA>& item) const;
    /// Everything as it is at the start.
    virtual void ClearFx();
    virtual Vec3 LandingPlace() const { return {0, 94, 0}; }
    void Closing() override;

    Held<_ITEM_DATA> targetData, createdItem;

private:
    using UIInternalBase::OnOpen;
    Task PlayFx(std::span<const Step> timeline);

    Action fxDone;
    TaskHandle playing;
};
LAYOUT_COMPILED_ONCE(FxItemUpgrade)
