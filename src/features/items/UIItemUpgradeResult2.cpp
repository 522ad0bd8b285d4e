/*
 * Shows a list of result items as icons that pop in one after the other. OnOpen() with item data
 * builds one invisible slot for each item below the table, lays the slots out and passes them to
 * the ShowFx() task. That task scales and fades them in and starts flash() on each icon. Closing
 * the panel runs onResultDone.
 */
#include "features/items/UIItemUpgradeResult2.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/TweenAlpha.h"
#include "engine/ui/TweenColor.h"
#include "engine/ui/TweenScale.h"
#include "engine/ui/UIScrollView.h"
#include "features/items/InterInventory.h"
#include "features/items/InterItemUpgrade.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

LAYOUT_COMPILED_HERE(UIItemUpgradeResult2)

void UIItemUpgradeResult2::OnOpen(std::span<const _ITEM_DATA> afterData)
{
    const auto window = baseNGUI.as<InterItemUpgrade>();
    if (!window || !window->curItemUpgrade) return;
    OnOpen();
    labelUpgradeName->setText(window->curItemUpgrade->tabName());
    UICommon::DestroyActiveChild(uiTable->object());
    std::vector<Ref<IconSlot>> slots;
    for (const _ITEM_DATA& item : afterData) {
        if (item.nItemID == 0) continue;
        const auto slot = baseIconSlot.copy(uiTable->object());
        slot->SetItemIcon(std::make_shared<_ITEM_DATA>(item));
        // Alpha 0 hides the slot but leaves it active, so it is laid out with the others before
        // ShowFx() fades it in.
        slot->object()->get<Widget>()->setAlpha(0);
        slots.push_back(slot);
    }
    constexpr size_t fitting = 18; // fit into the view without scrolling
    if (const auto view = uiTable->object()->getAbove<UIScrollView>())
        view->contentPivot = slots.size() <= fitting ? Pivot::Center : Pivot::Top;
    uiTable->reposition();
    if (const auto bag = NGUIManager::instance()->GetUI<InterInventory>(NGType::Inventory, false))
        bag->UpdateInvenData(false);
    startTask(ShowFx(std::move(slots)));
}

void UIItemUpgradeResult2::OnClose()
{
    UIInternalBase::OnClose();
    onResultDone();
}

static Task flash(Ref<TweenColor> tween)
{
    constexpr Color bright{6, 6, 6, 1};
    // The icon brightens for 0.1 s, stays bright for another 0.1 s of the next wait, and then
    // fades for 0.8 s.
    co_await Seconds(0.1f);
    tween->playTo(bright, 0.1f);
    co_await Seconds(0.2f);
    tween->easing = Tweener::Easing::EaseOut;
    tween->playTo({}, 0.8f);
}

Task UIItemUpgradeResult2::ShowFx(std::vector<Ref<IconSlot>> slots)
{
    co_await Seconds(0.1f);
    for (const auto& slot : slots) {
        const auto object = slot->object();
        object->setScale({2, 2, 2});
        const auto scale = object->getOrAdd<TweenScale>();
        scale->easing = Tweener::Easing::EaseIn;
        scale->playTo({1, 1, 1}, 0.2f);
        object->getOrAdd<TweenAlpha>()->playTo(1, 0.2f);
        slot->startTask(flash(slot->spriteIcon->object()->getOrAdd<TweenColor>()));
        // Shorter than the 0.2 s tweens, so neighbouring slots overlap: slot 10 starts 0.1 + 9 *
        // 0.08 = 0.82 s after the task.
        co_await Seconds(0.08f);
    }
}
