/*
 * Fills a list item with its texts and repeats a callback while the item is selected. Enabling the
 * component and changing the toggle both lead to SetInvokeRepeatingToggle, which starts the
 * repeating task or leaves it stopped.
 */
#include "features/growth/MonsterArea.h"

#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/TouchArea.h"
#include "player/GameData.h"
#include "tables/rows/CreatureRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/MonsterArea.json", MonsterArea)
}

void MonsterArea::SetData(int32_t tblId, const std::string& name, const std::string& level)
{
    this->tblId = tblId;
    zoneName = name;
    UpdateAreaName(name);
    labelPercent->setText("");
    labelLevel->setText(level);
}

void MonsterArea::UpdateRemainTime(int32_t adventID)
{
    const _TABLE_ADVENT_MONSTER* const boss = TableManager::instance()->mTableAdventMonster.Find(adventID);
    if (!boss) return;
    const DateTime now = GameData::Inst()->GetServerDateTimeNow();
    const TimeSpan left = boss->NextTime(now) - now;
    const std::string hours = UICommon::GetStringTimeSpan(left);
    // Minutes are added only between one hour and one day: 3 h 20 min gets both parts, while 2
    // days 5 h or 40 min keeps the single text.
    const bool hasMinutes = left.days() == 0 && left.hours() > 0 && left.minutes() > 0;
    labelLevel->setText(hasMinutes ? hours + " " + UICommon::GetStringTimeSpan(0, 0, left.minutes(), 0) : hours);
}

void MonsterArea::SetToggleState(bool state)
{
    CoroutineAgent::OnNextFrameRoutine({this, [this, state] { toggle->setValue(state); }});
}

void MonsterArea::SetEnable(bool bEnable, const std::string& strLevel)
{
    TouchArea::on(toggle->object())->setEnabled(bEnable);
    labelLevel->setText(bEnable ? "" : strLevel);
}

bool MonsterArea::IsEnableCollider() const { return toggle && TouchArea::on(toggle->object())->isEnabled(); }

void MonsterArea::SetInvokeRepeatingToggle()
{
    // The running task is stopped first, so two loops never call actionInvoke side by side.
    invoking_.stop();
    if (isActive() && toggle->value()) invoking_ = startTask(Invoke());
}

Task MonsterArea::Invoke()
{
    while (true) {
        // Calls before it waits, so the first call does not come 0.2 seconds late.
        actionInvoke(this);
        co_await Seconds(0.2f);
    }
}
