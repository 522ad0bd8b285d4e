/*
 * Draws a number on the button's label and holds back the label's scale tweens until a replay is
 * requested.
 */
#include "ui/TitlebarCounter.h"

#include "engine/LayoutBuilder.h"
#include "engine/ui/TweenScale.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/TitlebarCounter.json", TitlebarCounter)
}

void TitlebarCounter::created()
{
    if (!label) return;
    for (const auto& tween : label->object()->getAll<TweenScale>()) tween->setEnabled(false); // played by Replay()
}

void TitlebarCounter::Draw(int32_t newValue)
{
    value = newValue;
    // Only -1 leaves the label blank; 0 is drawn as a number.
    label->setText(value == -1 ? "" : UICommon::GetUnitNumber(value));
}

void TitlebarCounter::Replay()
{
    if (label) Tweener::replay(label->object());
}
