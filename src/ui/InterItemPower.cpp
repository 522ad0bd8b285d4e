/*
 * Gathers battle power changes into one animated message. SetPower() stores the latest value and
 * the time of the change; afterUpdated() waits until the value has been stable for over a second,
 * then shows it against `lastPower` and starts the slider. The slider reports each step to
 * ShowCounted(), and Hide() runs two seconds after the start. A `lastPower` of 0 means that there
 * is no value to compare with yet.
 */
#include "ui/InterItemPower.h"

#include "engine/LayoutBuilder.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TouchArea.h"
#include "tables/TableHelper.h"
#include "ui/Interruptions.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "ui/UITitlebar.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterItemPower.prefab", InterItemPower)
}

void InterItemPower::created()
{
    tweenSlider->SetStep({0, INT32_MAX});
    tweenSlider->onUpdateSlider = {this, [this](int32_t, int32_t, float value, float) { ShowCounted(value); }};
    overField_ = powerValue->object()->position();
    UICommon::Show(powerValue, false);
    TouchArea::on(powerValue->object())->setEnabled(false); // touches go through to the world
}

// A float cannot hold every large integer: 16777217 becomes 16777216. Comparing with `newPower`
// converted in the same way recognises the end of the animation and yields the exact integer.
void InterItemPower::ShowCounted(float value)
{
    constexpr int32_t power = 119;
    // Rounded during the animation; the final number is exact.
    const int32_t shown = value == static_cast<float>(newPower) ? newPower : static_cast<int32_t>(value);
    // Passes the current variation text back in, so that counting changes only the number.
    powerValue->SetData(TableHelper::GetString(power), UICommon::GetDigitNumber(shown),
                        powerValue->labelVariation->text());
}

void InterItemPower::SetPower(int32_t newValue)
{
    // The first value after the start or ClearUI() is only a starting point, and no message is
    // scheduled for it.
    if (lastPower == 0) {
        lastPower = newPower = newValue;
        tweenSlider->UpdateSlider(static_cast<float>(newValue), true);
        return;
    }
    if (newValue == newPower) return;          // records repeat the value
    CancelCall({this, &InterItemPower::Hide}); // keeps the message open for this change
    if (!object()->isOn()) {
        object()->setActive(true);
        UICommon::Show(powerValue, false);
        // Must precede the assignment of `newPower`. While the message is on, `lastPower` stays:
        // after 1000 to 1200, a further change to 1250 is compared with 1000.
        lastPower = newPower;
    }
    newPower = newValue;
    changeTime = Time::game();
}

/// Places the message in the free part of the title bar of an open page, or over the game field.
void InterItemPower::Place()
{
    Ref<UITitlebar> uppermost;
    for (const auto& bar : NGUIManager::instance()->object()->getAllBelow<UITitlebar>())
        if (!uppermost || Panel::depthOf(bar->object()) > Panel::depthOf(uppermost->object())) uppermost = bar;
    if (!uppermost) return powerValue->object()->setPosition(overField_);
    constexpr float halfWidth = 184;
    const auto& title = uppermost->labelTitle; // its box fills the space before the currency counters
    // For a title 600 wide, the centre is at 600 - 184 = 416, which leaves 184 up to the end of
    // the title.
    const Vec3 place{static_cast<float>(title->width()) - halfWidth, 0, 0};
    powerValue->object()->setPosition(object()->fromWorld(title->object()->toWorld(place)));
}

void InterItemPower::afterUpdated()
{
    // Repeated on each update, as pages can open or close while the message is visible.
    if (powerValue->object()->isOn()) Place();
    if (!mayInterrupt(anythingBut(PlayerActivity::Talk | PlayerActivity::Hint | PlayerActivity::ZoneChange |
                                  PlayerActivity::Writing)))
        return UICommon::Show(powerValue, false);
    // `changeTime` is kept until all conditions are met, so a pinned or interrupted change is
    // shown later.
    if (changeTime == 0 || bPin || Time::game() - changeTime <= 1) return;
    changeTime = 0;
    // Changes that cancel out, such as 1000 to 1100 and back, show nothing.
    if (lastPower == newPower) return Hide();
    constexpr int32_t ability = +eABILITY::BATTLE_POWER;
    Place();
    UICommon::Show(powerValue, true);
    powerValue->SetAbility(ability, static_cast<float>(newPower));
    powerValue->SetVariation(ability, static_cast<float>(lastPower), true);
    tweenSlider->Play(static_cast<float>(newPower));
    CallAfter(2, {this, &InterItemPower::Hide});
}

void InterItemPower::ClearUI()
{
    bPin = false;
    lastPower = newPower = 0;
    changeTime = 0;
    tweenSlider->UpdateSlider(0, true);
    Hide();
}
