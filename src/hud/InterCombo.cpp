/*
 * Counts hits until four seconds pass without another one: each Add cancels the pending Clear and
 * schedules a new one.
 */
#include "hud/InterCombo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "ui/NGUIManager.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterCombo.prefab", InterCombo)
}

void InterCombo::AddCombo() { NGUIManager::instance()->GetUI<InterCombo>(NGType::Combo, true)->Add(); }

void InterCombo::Add()
{
    constexpr float lasts = 4;
    const Action end(this, &InterCombo::Clear);
    CancelCall(end);
    CallAfter(lasts, end); // also runs while the window is hidden
    labelCount->setText(StringMng::Format("[i]{0}", ++nCount));
    tweenCount->play();
    tweenCount->reset();
    // A single hit leaves goCombo hidden; it appears from the second hit on.
    if (nCount > 1) goCombo->setActive(true);
}

void InterCombo::Clear()
{
    goCombo->setActive(false);
    labelCount->setText("");
    nCount = 0;
}
