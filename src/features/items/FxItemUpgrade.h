#pragma once

#include "engine/Slots.h"
#include "net/protocol/records/Items.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"

#include <span>

/// Base class of upgrade animations: the item's icon leaves its slot, changes, and lands in the result panel. Each animation is
/// a timeline that ends with Land(); then the result is shown.
///
///     constexpr FxItemUpgrade::Step timeline[] = {
///         {0, [](FxItemUpgrade& fx) { fx.Sound("s_direct_item_combine_01"); }},
///         {3, [](FxItemUpgrade& fx) { fx.Change(); }},
///         {4, [](FxItemUpgrade& fx) { fx.Land(); }},
///     };
///
/// The animation copies the items, because the inventory can change meanwhile.
class FxItemUpgrade : public UIInternalBase
{
public:
    struct Step
    {
        float at; // seconds
        void (*run)(FxItemUpgrade& fx);
    };

    // ---- Animated icons: target, first and second material, and the flash above each
    Ref<GameObject> slot1, slot2, slot3;
    Ref<Widget> slot1Bright, slot2Bright, slot3Bright;
    Ref<IconSlot> targetItem, sacrificeItem, addItem;
    Ref<Widget> bg;               // dims the window behind
    Ref<GameObject> resultWindow; // drawn above the effects

    LAYOUT_FIELDS(bg, resultWindow, slot3, slot2, slot1, slot1Bright, slot2Bright, slot3Bright, targetItem,
                  sacrificeItem, addItem)
    LAYOUT_HANDLERS(OnSkip)

    /// Skips to the result, after a tap anywhere or Escape.
    void OnSkip();

    // ---- Timeline steps
    void Sound(const char* clip) const;
    /// Moves an icon to `x`, relative to the centre of the panel, while the icon turns and grows.
    void Jump(const Ref<GameObject>& carrier, float x) const;
    static void Move(const Ref<GameObject>& carrier, Vec3 place, float seconds, bool accelerates = false);
    void Shake() const;
    void Darken() const;
    void ShowFx(const char* effect) const;
    /// Shakes the window, darkens the background, and shows the glow effect.
    void Glow() const;
    static void FlashOut(const Ref<Widget>& bright); // fades from white
    static void FlashIn(const Ref<Widget>& bright);  // fades to white
    /// Replaces the icon of the old item by that of the new one.
    void Change() const;
    /// Moves the icon to its position in the result panel.
    void Land() const;

protected:
    virtual void ShowResult();
    /// Starts the animation. `done` runs exactly once: at the end, or when the panel is hidden before.
    void Play(const Held<_ITEM_DATA>& target, const Held<_ITEM_DATA>& created, Action done,
              std::span<const Step> timeline);
    void ShowItem(const Ref<GameObject>& carrier, const Ref<IconSlot>& slot, const Held<_ITEM_DATA>& item) const;
    /// Ends the effects of the last animation, and moves the icons to their start positions.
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
