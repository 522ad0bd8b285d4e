/*
 * Shows one floor of the endless tower and runs the sweep. UpdateData picks the floor, keeps its
 * zone id for the buttons and gives each button a reason when its action is not possible. A sweep
 * goes from OnClickClear to the server and back to Swept, which stores the rewards and starts the
 * animation in the floor list. The list calls ShowRewardWindow at the end, which hands the stored
 * rewards to the tower window.
 */
#include "features/quests/UIDungeonEndlessInfo.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Table.h"
#include "features/quests/InterDungeonEndless.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/TutorialManager.h"
#include "net/protocol/packets/Player.h"
#include "packets/PacketManager.h"
#include "player/Effects.h"
#include "player/Gains.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(UIDungeonEndlessInfo)

namespace
{
/// Returns why the player cannot enter a floor, or an empty string. Only the lowest floor that is not cleared can be entered.
std::string whyNoEntry(int32_t floor, int32_t current, _USER_DATA& user)
{
    // Must come before the comparison below: once all floors are cleared, the current floor is the
    // last one, which is cleared itself.
    if (GetDungeonData(user, floor)) return Localization::text("WhyNot.FloorIsWon");
    return floor == current ? "" : Localization::text("WhyNot.FloorBelowFirst");
}

std::string whyNoSweep(int32_t left)
{
    if (left > 0) return "";
    return Localization::text(InterDungeonEndless::currentDungeon ? "WhyNot.HasSwept" : "WhyNot.NothingToSweep");
}
} // namespace

void UIDungeonEndlessInfo::UpdateData(int32_t zoneID)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    const int32_t current = InterDungeonEndless::GetCurrentDungeon(), shown = zoneID != 0 ? zoneID : current;
    if (const _TABLE_ZONE* const floor = TableManager::instance()->mTableZone.Find(shown)) {
        const auto own = EntityMgr::instance()->_MyChar;
        zoneid = shown;
        labelName->setText(floor->ZoneName());
        labelRecommandedPower->setText(floor->szPower);
        labelFightPower->setText(own ? UICommon::GetDigitNumber(own->nfightingPower()) : "");
        clearList->SetItem(floor->clear_reward);
        rewardList->SetItem(floor->dungeon_reward);
    }
    EnableUnless(btnStart, whyNoEntry(shown, current, user));

    constexpr int32_t sweepsLeft = 50'012, howToSweep = 2500;
    const int32_t left = InterDungeonEndless::EnableDungeonClear(false);
    EnableUnless(btnClear, whyNoSweep(left));
    // Relies on the state that the start button was given above, so it must stay after that call.
    if (left > 0 && btnStart->isEnabled()) TutorialManager::CheckTutorialButtonClick(howToSweep, 3, nullptr);
    // The label is optional, and the rest of the method serves only the label and the table around
    // it.
    if (!labelEnableClear) return;
    const bool hasMore = FindActiveAuraByType(user, eAURA_TYPE::eAURA_TYPE_MAX_OVER_ENDLESS, true) != nullptr;
    labelEnableClear->object()->setActive(hasMore);
    labelEnableClear->setText(StringMng::Format(TableHelper::GetString(sweepsLeft), left));
    if (const auto table = labelEnableClear->object()->getAbove<Table>()) table->repositionLater();
}

void UIDungeonEndlessInfo::OnClickStart()
{
    Analytics::LogEvent("dungeon_catacomb_enter");
    const auto own = EntityMgr::instance()->_MyChar;
    if (zoneid != 0 && own) own->ChangeZone(zoneid, {});
}

// ---- Sweep

void UIDungeonEndlessInfo::OnClickClear()
{
    // The button may show an older state, so the count is checked again. With no sweep left, the
    // panel is updated and no request is sent.
    if (InterDungeonEndless::EnableDungeonClear(false) < 1) return UpdateData(zoneid);
    Analytics::LogEvent("dungeon_catacomb_autoclear");
    packets().Send_ReqDungeonAuto({this, &UIDungeonEndlessInfo::Swept});
}

int32_t UIDungeonEndlessInfo::Swept(const Held<_PACKET_RESPONSE_DUNGEON_AUTO>& reply)
{
    if (reply->nReturnCode < 1) return reply->nReturnCode;
    _USER_DATA& user = *GameData::Inst()->_UserData;
    // Taken before UpdateDungeonData, so that the first swept floor is worked out from the records
    // as they were before the sweep.
    const int32_t first = GetDungeonClearStart(user, reply->DungeonData);
    UpdateDungeonData(user, reply->DungeonData);
    // Must be set before the list is called: a hidden list skips its animation and asks for the
    // reward window within that same call.
    rewardData = GetGained(reply->RewardData);
    if (const auto tower = window<InterDungeonEndless>(NGType::DungeonEndless))
        tower->uiDungeonEndlessList->MovePositionEnableNode(first);
    InterDungeonEndless::GetEndlessDungeonData();
    UpdateData(zoneid);
    // An existing hub window checks for new content itself; without one, only its badge is
    // checked.
    if (const auto hub = NGUIManager::instance()->GetUI(NGType::DungeonList, false))
        hub->CheckNewContent(false);
    else
        checkBadge(NGType::DungeonList);
    return reply->nReturnCode;
}

void UIDungeonEndlessInfo::ShowRewardWindow()
{
    if (const auto tower = window<InterDungeonEndless>(NGType::DungeonEndless)) tower->SetClearReward(rewardData);
}
