/*
 * Shows short texts one at a time and keeps later ones in a first-in, first-out queue. OnStart
 * either displays or queues a text, and its timed call to End leads to OnClose, which passes the
 * next queued text back to OnStart. The flag doing ties the two together: it is set while a text
 * is displayed and cleared before the next one starts.
 */
#include "hud/InterAreaName.h"

#include "engine/LayoutBuilder.h"
#include "engine/Timed.h"
#include "hud/InterAttackMode.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/TweenStarter.h"
#include "ui/UICommon.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Window/InterAreaName.prefab", InterAreaName)
constexpr float usualDelay = 3;
} // namespace

void InterAreaName::OnStart(const std::string& areaname, float delay)
{
    if (doing) return inputstring.push_back(areaname);
    doing = true;
    const float seconds = std::max(1.0f, delay);
    areaName->setText(areaname);
    tweenAlpha->delay = seconds;
    ShowZone();
    if (const auto starter = tweenAlpha->object()->get<TweenStarter>(); starter && IsActive()) starter->Execute();
    OnOpen();
    tweenAlpha->object()->setActive(true);
    // A delay of 0.5 is raised to 1, so End runs after 1.1 s, just after the tween's own delay.
    CallAfter(seconds + 0.1f, {this, &InterAreaName::End});
}

void InterAreaName::ShowZone()
{
    constexpr int32_t fightsAllowed = 497;
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(GameData::Inst()->curZoneID);
    if (!zone) return;
    const bool isPk = zone->dwBattleModeType == 1 && InterAttackMode::IsOldEnough();
    UICommon::Show(isPkLabel, isPk);
    if (isPk) isPkLabel->setText(TableHelper::GetString(fightsAllowed));
    const Vec3 place = areaName->object()->position();
    areaName->object()->setPosition({place.x, isPk ? 18 : 3.4f, place.z});
}

void InterAreaName::DelayStart(const std::string& text, float time)
{
    CallAfter(time, {this, [this, text] { OnStart(text, usualDelay); }});
}

/// Hides the text, and shows the next one in the queue.
void InterAreaName::OnClose(bool bBack)
{
    CancelCall({this, &InterAreaName::End});
    // Must come before OnStart below, which would otherwise queue the text again instead of
    // showing it.
    doing = false;
    tweenAlpha->object()->setActive(false);
    NGUIBehaviour::OnClose(bBack);
    if (inputstring.empty()) return;
    const std::string next = std::move(inputstring.front());
    inputstring.pop_front();
    OnStart(next, usualDelay);
}

void InterAreaName::ClearUI()
{
    CancelCalls(this);
    // Emptied before OnClose, which would otherwise start the next text.
    inputstring.clear();
    OnClose(false);
}
