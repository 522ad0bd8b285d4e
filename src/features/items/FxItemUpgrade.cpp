/*
 * Runs the upgrade animations on one panel. Play() copies the items, resets the panel and starts
 * PlayFx(), a coroutine that runs the timeline's steps at their times, then shows the result and
 * closes. The steps start tweens on the icon carriers and return at once. The end, a skip and a
 * hidden parent window all lead to Closing(), which stops the coroutine and hands control back
 * through fxDone.
 */
#include "features/items/FxItemUpgrade.h"

#include "assets/AudioManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/ui/TweenAlpha.h"
#include "engine/ui/TweenPosition.h"
#include "engine/ui/TweenRotation.h"
#include "engine/ui/TweenScale.h"
#include "features/items/InterItemUpgrade.h"
#include "ui/UICommon.h"
#include "ui/UIFx.h"

LAYOUT_COMPILED_HERE(FxItemUpgrade)

namespace
{
Held<_ITEM_DATA> copyOf(const Held<_ITEM_DATA>& item) { return item ? std::make_shared<_ITEM_DATA>(*item) : nullptr; }

void fade(const Ref<Widget>& widget, float alpha, float seconds, Tweener::Easing easing = Tweener::Easing::Linear)
{
    const auto tween = widget->object()->getOrAdd<TweenAlpha>();
    tween->easing = easing;
    tween->playTo(alpha, seconds);
}
} // namespace

// ---- Playing

void FxItemUpgrade::Play(const Held<_ITEM_DATA>& target, const Held<_ITEM_DATA>& created, Action done,
                         std::span<const Step> timeline)
{
    // Must come before the new values are stored: closing runs the stored fxDone, which still has
    // to be the previous caller's.
    OnClose(); // ends a running animation
    targetData = copyOf(target);
    createdItem = copyOf(created);
    fxDone = std::move(done);
    OnOpen();
    // Nothing is played then, but the caller still gets its callback.
    if (!isActive()) return Closing(); // the parent window is hidden
    ClearFx();
    ShowItem(slot1, targetItem, targetData);
    playing = startTask(PlayFx(timeline));
}

Task FxItemUpgrade::PlayFx(std::span<const Step> timeline)
{
    const double start = Time::game();
    for (const Step& step : timeline) {
        // Waits are measured from the start, so delays do not add up: if the step at 0.25 s runs
        // at 0.3 s, the one at 0.5 s waits 0.2 s. An overdue step runs at once. Steps must be in
        // ascending order of time.
        const double wait = start + step.at - Time::game();
        if (wait > 0) co_await Seconds(static_cast<float>(wait));
        step.run(*this);
    }
    // The move in Land() takes 0.25 s, so the icon has arrived before the result appears.
    co_await Seconds(0.5f);
    ShowResult();
    co_await Seconds(0.25f);
    // Keep this last: Closing() stops this very task.
    OnClose();
}

void FxItemUpgrade::OnSkip()
{
    ShowResult();
    OnClose();
}

void FxItemUpgrade::Closing()
{
    playing.stop();
    object()->setActive(false); // otherwise reopening the window would show the panel again
    // Emptied before the call, and called last, so that a callback that starts a new animation
    // here finds the panel closed and its own fxDone is kept.
    std::exchange(fxDone, {})();
}

void FxItemUpgrade::ClearFx()
{
    // Tweens cut off by a skip would otherwise go on changing the values reset below.
    for (const auto& tween : object()->getAllBelow<Tweener>(true)) tween->setEnabled(false);
    UICommon::DestroyAllChild(resultWindow);
    object()->get<Panel>()->setAlpha(1);
    bg->setAlpha(0);
    for (const auto& carrier : {slot1, slot2, slot3}) {
        carrier->setActive(carrier == slot1);
        carrier->setRotation({});
        carrier->setScale({1, 1, 1});
    }
    for (const auto& bright : {slot1Bright, slot2Bright, slot3Bright}) bright->object()->setActive(false);

    const auto smithy = baseNGUI.as<InterItemUpgrade>();
    const auto tab = smithy ? smithy->curItemUpgrade : nullptr;
    // Without a tab the icons stay where they are, unless a subclass places them, as
    // FxSkillItemUpgrade does.
    if (!tab) return;
    const auto start = [](const Ref<GameObject>& carrier, const Ref<IconSlot>& slot) {
        if (slot) carrier->setWorldPosition(slot->object()->worldPosition());
    };
    start(slot1, tab->targetItem);
    start(slot2, tab->sacrificeItem);
    start(slot3, tab->addItem);
}

void FxItemUpgrade::ShowItem(const Ref<GameObject>& carrier, const Ref<IconSlot>& slot,
                             const Held<_ITEM_DATA>& item) const
{
    slot->SetItemIcon(copyOf(item));
    carrier->setActive(slot->tblItem != nullptr);
}

// ---- Timeline steps

void FxItemUpgrade::Sound(const char* clip) const { AudioManager::instance()->PlayOneShot("UI", clip); }

void FxItemUpgrade::Jump(const Ref<GameObject>& carrier, float x) const
{
    Move(carrier, {x, 0, 0}, 0.25f);
    const auto turn = carrier->getOrAdd<TweenRotation>();
    turn->curve = {{0, 0}, {0.5f, 1}, {1, 0}}; // there and back
    turn->playTo({0, 120, 20}, 0.25f);
    const auto grow = carrier->getOrAdd<TweenScale>();
    grow->easing = Tweener::Easing::Linear;
    grow->playTo({2, 2, 1}, 0.25f);
}

void FxItemUpgrade::Move(const Ref<GameObject>& carrier, Vec3 place, float seconds, bool accelerates)
{
    const auto move = carrier->getOrAdd<TweenPosition>();
    // Set on each call, since the tween is reused and would keep the easing of the last move.
    move->easing = accelerates ? Tweener::Easing::EaseIn : Tweener::Easing::Linear;
    move->playTo(place, seconds);
}

void FxItemUpgrade::Shake() const
{
    if (baseNGUI) UIFx::Inst()->Shake(baseNGUI->object(), true);
}

void FxItemUpgrade::Darken() const { fade(bg, 1, 0.5f); }
void FxItemUpgrade::ShowFx(const char* effect) const { UIFx::Inst()->SetFx(effect, resultWindow); }

void FxItemUpgrade::Glow() const
{
    Shake();
    Darken();
    ShowFx("FX_UI_InterItemBG_01");
}

void FxItemUpgrade::FlashOut(const Ref<Widget>& bright)
{
    bright->object()->setActive(true);
    bright->setAlpha(1);
    fade(bright, 0, 0.25f);
}

void FxItemUpgrade::FlashIn(const Ref<Widget>& bright)
{
    bright->object()->setActive(true);
    bright->setAlpha(0);
    fade(bright, 1, 0.5f, Tweener::Easing::EaseOut);
}

void FxItemUpgrade::Change() const
{
    if (targetItem->tblItem) targetItem->SetItemIcon(createdItem);
}

void FxItemUpgrade::Land() const
{
    const float side = object()->position().x + object()->parent()->position().x; // x of the screen centre
    // LandingPlace() counts from the screen centre, Move() from the panel's. With the panel at x
    // 120 in a parent at 30, `side` is 150 and {0, 94, 0} becomes {-150, 94, 0}.
    Move(slot1, LandingPlace() - Vec3(side, 0, 0), 0.25f, true);
    slot1->getOrAdd<TweenScale>()->playTo({1, 1, 1}, 0.25f);
}

void FxItemUpgrade::ShowResult()
{
    if (const auto smithy = baseNGUI.as<InterItemUpgrade>())
        smithy->uiItemUpgradeResult->OnOpen(createdItem, targetData);
    object()->getOrAdd<TweenAlpha>()->playTo(0, 0.25f);
}
