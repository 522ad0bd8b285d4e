/*
 * Reveals bought items with a timed animation and can offer the same purchase again. SetData
 * clears the previous result, creates hidden slots and calls Show, which leads to Opening and the
 * Reveal task. Reveal starts one PopIn task for each slot and then shows the buttons; SkipButton
 * jumps to that end state. ClearInit reads `tbl` and `actionRetry`, so they must be set before
 * SetData.
 */
#include "features/shop/UIBuyResult.h"

#include "assets/AudioManager.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenScale.h"
#include "features/shop/InterShop.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/ShopRows.h"
#include "tables/TableHelper.h"
#include "ui/IconSlot.h"
#include "ui/InterWait.h"
#include "ui/UICommon.h"
#include "ui/UIFx.h"

LAYOUT_COMPILED_HERE(UIBuyResult)

namespace
{
TEMPLATE("UI/ScriptPrefab/UIBuyResult.prefab", UIBuyResult)

constexpr float centre = 340; // x of the middle item in a row of five
constexpr std::array audioClips{"s_ui_dragon_01", "s_ui_dragon_02", "s_ui_dragon_03"};

void play(const char* clip) { AudioManager::instance()->PlayOneShot("UI", clip); }
} // namespace

// `last` is empty until the first Show, hence the first test.
bool UIBuyResult::IsShown() { return last && last->isActive(); }

// ---- Content

void UIBuyResult::SetData(const _ITEM_DATA& itemData)
{
    ClearInit();
    isOneBuy = true;
    Add(itemData, {centre, -150, 0});
    Show();
}

void UIBuyResult::SetData(std::span<const _ITEM_DATA> itemData)
{
    constexpr size_t inRow = 5;
    ClearInit();
    isOneBuy = false;
    // Five items in a row, 170 apart, with rows 160 apart. Item 7 gets column 2 and row 1, which
    // is x = 340 and y = -160.
    for (size_t i = 0; i < itemData.size(); ++i)
        Add(itemData[i], {static_cast<float>(i % inRow) * 170, static_cast<float>(i / inRow) * -160, 0});
    // Centres the last item of an incomplete row: of 11 items, item 10 moves from x = 0 to 340. An
    // empty list has remainder 0, so back() is not reached.
    if (itemData.size() % inRow != 0) {
        const auto slot = showObjList.back()->object();
        slot->setPosition({centre, slot->position().y, 0});
    }
    Show();
}

void UIBuyResult::Add(const _ITEM_DATA& item, Vec3 place)
{
    const auto slot = baseIconSlot.copy(slotContainer);
    slot->object()->setPosition(place);
    slot->SetItemIcon(std::make_shared<_ITEM_DATA>(item));
    slot->UpdateGradeFrame();
    slot->SetName(slot->tblItem ? slot->tblItem->ItemName() : "");
    // Hidden until PopIn or SkipButton shows it.
    slot->object()->setActive(false);
    showObjList.push_back(slot);
}

void UIBuyResult::ClearInit()
{
    InterWait::Show(false);
    // Must come before the slots are destroyed, because a running Reveal or PopIn still works with
    // them.
    stopTasks();
    isRevealing = false;
    UICommon::DestroyAllChild(slotContainer);
    showObjList.clear();
    isShowReBuyBtn = tbl && actionRetry && tbl->dwShopGroup != 4 && tbl->dwShopGroup != 11 && tbl->fPriceValue != 0 &&
                     tbl->dwFreeType != 1;
    const Vec3 place = btn1->object()->position();
    // Alone, the close button stands in the middle; otherwise it moves left to make room for the
    // second button.
    btn1->object()->setPosition({isShowReBuyBtn ? -140.0f : 0.0f, place.y, place.z});
    if (isShowReBuyBtn) {
        btn2Label->setText(StringMng::Format("{0} {1:N0}", TableHelper::GetString(619), tbl->fPriceValue));
        btn2Sprite->setSpriteName(
            InterShop::GetSpriteNameOfPriceType(static_cast<eSHOP_PRICE_TYPE>(tbl->dwPriceType), tbl->dwPriceItemID));
    }
    for (const auto& part : {dragonAppear, dragonLoop, btn1->object(), btn2->object(), skipButton->object()})
        part->setActive(false);
}

// ---- Animation

void UIBuyResult::Show()
{
    last = this;
    isRevealing = true;
    // Must be reset before setActive, which can call Opening itself. Opening sets it, so the last
    // line of this method only calls Opening if that has not happened.
    hasBegun = false;
    skipButton->object()->setActive(true);
    object()->setActive(true);
    if (isActive() && !hasBegun) Opening(); // the panel was already active
}

void UIBuyResult::Opening()
{
    // A finished or closed result does not play again when the panel is opened.
    if (!isRevealing) return;
    if (std::exchange(hasBegun, true)) return SkipButton(); // the panel was hidden during the animation
    startTask(Reveal());
}

Task UIBuyResult::Reveal()
{
    constexpr uint32_t greatGrade = 5;
    // The pauses before the first item add up to 0.5 + 1.5 + 1 + 0.5 = 3.5 seconds.
    co_await Seconds(0.5f);
    dragonAppear->setActive(true);
    play(audioClips[0]);
    co_await Seconds(1.5f);
    play(audioClips[1]);
    co_await Seconds(1);
    dragonLoop->setActive(true);
    co_await Seconds(0.5f);
    play(audioClips[2]);
    skipButton->object()->setActive(false);

    // A copy, because the loop pauses between items while the member can change.
    const auto slots = showObjList;
    for (const auto& slot : slots) {
        const Vec3 place = slot->object()->position();
        // Items of grade 5 or higher get an extra effect and hold up the row for 0.85 instead of
        // 0.05 seconds.
        if (slot->tblItem && slot->tblItem->dwGrade >= greatGrade) {
            UIFx::Inst()->SetFx("Fx_UI_BuySRDG_01_01", slotContainer, 0, false, place.x, place.y);
            co_await Seconds(0.8f);
        }
        co_await Seconds(0.05f);
        UIFx::Inst()->SetFx("FX_UI_Itemopen_01", slotContainer, 0, false, place.x, place.y);
        // Runs beside this loop: PopIn waits 0.3 seconds, while the next item already starts.
        startTask(PopIn(slot));
    }
    ShowButtons();
}

Task UIBuyResult::PopIn(Ref<IconSlot> slot)
{
    co_await Seconds(0.3f);
    play("s_ui_itemappear_01");
    const auto carrier = slot->object();
    carrier->setScale({1.5f, 1.5f, 1});
    carrier->setActive(true);
    const auto tween = carrier->getOrAdd<TweenScale>();
    tween->easing = Tweener::Easing::EaseOut;
    const float size = isOneBuy ? 1.2f : 1;
    tween->playTo({size, size, 1}, 0.3f);
}

void UIBuyResult::ShowButtons()
{
    isRevealing = false;
    btn1->object()->setActive(true);
    btn2->object()->setActive(isShowReBuyBtn);
}

// ---- Widget handlers

void UIBuyResult::SkipButton()
{
    // First of all, so that no waiting PopIn changes a slot after it has got its final state here.
    stopTasks();
    for (const auto& slot : showObjList) {
        slot->object()->setScale({1, 1, 1});
        slot->object()->setActive(true);
    }
    dragonAppear->setActive(false);
    dragonLoop->setActive(true);
    skipButton->object()->setActive(false);
    ShowButtons();
}

void UIBuyResult::OnClickConfirm()
{
    ClearInit();
    object()->setActive(false);
}

void UIBuyResult::OnBuy()
{
    // Copied, so that the call below stays valid even if it leads to a new `actionRetry`.
    const Action retry = actionRetry;
    // Closes first, because the retry may show its result in this same panel.
    OnClickConfirm();
    retry();
}
