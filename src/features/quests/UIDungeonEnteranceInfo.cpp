/*
 * Shows a dungeon with its rewards, limits and entry conditions, and lets the player enter it or
 * buy more entries. Init keeps the zone id, type and callback and fills the panel; Refresh repeats
 * this with the kept values when the panel opens and after a purchase. StateOf decides whether the
 * player can enter, ReasonOf turns that state into text, and SetButtonState applies both to the
 * block image, counts and buttons. Several helpers read zoneType, so Init sets it before calling
 * them.
 */
#include "features/quests/UIDungeonEnteranceInfo.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/TouchArea.h"
#include "features/quests/InterDungeonList.h"
#include "features/shop/ShopItem.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Player.h"
#include "packets/PacketManager.h"
#include "player/Effects.h"
#include "player/Progress.h"
#include "player/User.h"
#include "tables/rows/KindOfZone.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"
#include "ui/WhyNot.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(UIDungeonEnteranceInfo)

namespace
{
using enum eZONETYPE;
using enum eSHOP_PRICE_TYPE;

PART("UI/Parts/UIDungeonEnteranceInfo.json", UIDungeonEnteranceInfo)

/// Shows remaining and total count, such as "2/3".
void showCount(const Opt<Label>& label, int32_t left, int32_t all)
{
    // Use beyond the limit shows as 0: with 3 allowed and 5 used, `left` is -2 and the text is
    // "0/3".
    label->setText(StringMng::Format("{0}/{1}", std::max(left, 0), all));
}

/// Logs an analytics event such as "dungeon_gold_enter". Ignores dungeon types without an event name.
void logEvent(eZONETYPE type, const char* what)
{
    static const std::map<eZONETYPE, std::string> names{{ZONETYPE_SCHEDULE_DUNGEON, "weekly"},
                                                        {ZONETYPE_EXP_DUNGEON, "exp"},
                                                        {ZONETYPE_GOLD_DUNGEON, "gold"},
                                                        {ZONETYPE_COLLECT_DUNGEON, "gathering"},
                                                        {ZONETYPE_ELITE_DUNGEON, "elite"}};
    if (const auto found = names.find(type); found != names.end())
        Analytics::LogEvent(StringMng::Format("dungeon_{0}_{1}", found->second, what));
}

/// Returns the text that tells why the giant's grave is closed: the giant is dead, the grave opens later today, or it stays
/// closed for the rest of the day.
std::string whyGiantWaits(_TABLE_SCHEDULE hours)
{
    if (hours.CheckEnable()) return Localization::text("Dungeon.GiantHasFallen");
    // Clears the opening time and asks again. If the schedule is enabled now, only the opening
    // time stood in the way, so the grave opens later today. `hours` is a copy, so the table row
    // keeps its time.
    const int32_t opens = std::exchange(hours.dwopentime, 0);
    if (!hours.CheckEnable()) return Localization::text("Dungeon.GiantRests");
    // The time is packed as hours, minutes and seconds: 193000 gives 193000 / 10000 = 19 and
    // 193000 / 100 % 100 = 30. The seconds are dropped.
    return StringMng::Format(Localization::text("Dungeon.OpensAt"), opens / 10000, opens / 100 % 100);
}
} // namespace

// ---- Details

void UIDungeonEnteranceInfo::Init(int32_t zoneid, bool notDay, Callback<void(int32_t)> ret)
{
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(zoneid);
    // An unknown zone is stored as 0, which turns Refresh and OnClickStart into no-ops.
    this->zoneid = zone ? zoneid : 0;
    isClosed = zone && notDay;
    if (!zone) return SetButtonState(nullptr, false);
    // `ret` is taken by value, so Refresh can pass retStart itself without losing it here.
    retStart = std::move(ret);
    zoneType = zone->dwZoneType;
    const auto own = EntityMgr::instance()->_MyChar;
    labelName->setText(zone->ZoneName());
    labelCommant->setText(zone->Comment());
    UICommon::Show(labelEasier, zone->dw_Condition != 0 && zone->dw_Group != 0);
    UICommon::Show(labelForOne, isForOne(zoneType) && PartyManager::instance()->HasJoinedOthers());
    labelRecommandedPower->setText(zone->szPower);
    labelFightPower->setText(UICommon::GetDigitNumber(own ? own->nfightingPower() : 0));
    labelCostInitRuby->setText(UICommon::GetDigitNumber(zone->dwresetCost));
    labelCostInitCash->setText(UICommon::GetDigitNumber(zone->dwresetCost02));
    ShowRewards(*zone);
    if (monsterList) monsterList->SetMonster(zone->dwMonsterIcon);
    labelRemain->object()->setActive(zoneType == ZONETYPE_COLLECT_DUNGEON || zoneType == ZONETYPE_ELITE_DUNGEON ||
                                     zoneType == ZONETYPE_SKULL_DUNGEON);
    // Must come before SetButtonState, which leads to ShowRemaining; that shows the label again
    // for a collect dungeon with an active buff.
    labelRemainAdd->object()->setActive(false);
    SetButtonState(zone, notDay);
}

void UIDungeonEnteranceInfo::Refresh()
{
    if (zoneid != 0) Init(zoneid, isClosed, retStart);
}

/// Updates the displayed dungeon each time the panel is shown.
void UIDungeonEnteranceInfo::Opening() { Refresh(); }

void UIDungeonEnteranceInfo::ShowRewards(const _TABLE_ZONE& zone)
{
    if (!rewardList) return;
    if (zoneType == ZONETYPE_COLLECT_DUNGEON) {
        std::vector<Held<_ITEM_DATA>> kinds;
        for (const int32_t id : {2015, 2025, 2035})
            kinds.push_back(std::make_shared<_ITEM_DATA>(_ITEM_DATA{.nItemID = id}));
        // This branch bypasses SetRewardList, which sets the visibility otherwise. The list may
        // still be hidden from an elite dungeon shown before.
        rewardList->object()->setActive(true);
        return rewardList->SetItem(kinds, false);
    }
    const _TABLE_CLEAR* const grades = zoneType == ZONETYPE_EXP_DUNGEON
                                           ? TableManager::instance()->mTableClear.Find(zone.dwClearTypereward1)
                                           : nullptr;
    if (!grades) return SetRewardList(zone, zone.dungeon_reward); // rewards of dungeons without grades
    // Shows the reward of the first grade only. The minimum keeps the span valid if the row has no
    // rewards, as taking one element of an empty span is undefined.
    SetRewardList(zone, std::span(grades->reward).first(std::min<size_t>(grades->reward.size(), 1)));
}

void UIDungeonEnteranceInfo::SetRewardList(const _TABLE_ZONE& zone, std::span<const _REWARD_INFO> infos)
{
    rewardList->object()->setActive(zoneType != ZONETYPE_COLLECT_DUNGEON && zoneType != ZONETYPE_ELITE_DUNGEON);
    rewardList->SetItem(infos, zone);
}

// ---- Entry conditions

/// Returns the result of the first check below that fails, or ENABLE_ENTER if all succeed.
UIDungeonEnteranceInfo::ButtonState UIDungeonEnteranceInfo::StateOf(const _TABLE_ZONE& zone)
{
    if (zone.dw_Condition != 0) {
        // A record of the required zone is enough here, except for types that pass isForBosses:
        // they also need a clear count above 0.
        const auto before = GetDungeonData(user(), zone.dw_Condition);
        if (!before || (isForBosses(zone.dwZoneType) && before->nClearCount == 0)) return NOT_YET;
    }
    if (user().nPoint[+ePOINT::LEVEL] < zone.dwLevelMin) return NOT_LEVEL;
    if (zone.dwScheduleId != 0) {
        const _TABLE_SCHEDULE* const hours = TableManager::instance()->mTableSchedule.Find(zone.dwScheduleId);
        // A schedule id without a table row counts as closed.
        if (!hours || !hours->CheckEnable()) return NOT_DAY;
    }
    const auto record = GetDungeonData(user(), zone);
    // An elite dungeon has a single entry, whatever its row says.
    const int32_t entries = zone.dwZoneType == ZONETYPE_ELITE_DUNGEON ? 1 : zone.dwClearnumber; // 0: unlimited
    if (!record || entries < 1 || record->nClearCount < entries) return ENABLE_ENTER;
    // Reached when the entries are used up, such as 3 of 3. One remaining purchase of either kind
    // is enough for ENABLE_INIT; with both limits reached, the result is NONE.
    return record->nChargeCount < zone.dwreset || record->nChargeCount02 < zone.dwreset02 ? ENABLE_INIT : NONE;
}

std::string UIDungeonEnteranceInfo::ReasonOf(const _TABLE_ZONE& zone, ButtonState state)
{
    constexpr int32_t openOnMonday = 20;
    switch (state) {
    case NOT_DAY:
        // NOT_DAY can also come from the caller's `notDay`, so the zone need not have a schedule.
        if (const auto* const hours = TableManager::instance()->mTableSchedule.Find(zone.dwScheduleId);
            hours && zone.dwZoneType == ZONETYPE_SKULL_DUNGEON)
            return whyGiantWaits(*hours);
        // The tens digit of the zone id selects the text: id 4031 gives 4031 / 10 % 10 = 3 and so
        // string 23.
        return TableHelper::GetString(static_cast<uint32_t>(openOnMonday + zone.dwID / 10 % 10));
    case NOT_YET:
        return StringMng::Format(Localization::text("Dungeon.NotYet"), TableHelper::GetZoneName(zone.dw_Condition));
    case NOT_LEVEL: return StringMng::Format(Localization::text("Dungeon.NotLevel"), zone.dwLevelMin);
    case ENABLE_INIT:
    case NONE: return Localization::text("Dungeon.UsedUp");
    default: return "";
    }
}

// ---- Buttons

void UIDungeonEnteranceInfo::SetButtonState(const _TABLE_ZONE* tblZone, bool notDay)
{
    if (!tblZone) {
        imgBlock->object()->setActive(false);
        labelBlock->setText("");
        for (const auto& label : {labelCountEnter, labelCountInitRuby, labelCountInitCash}) label->setText("0");
        return EnableButtons(false, false, false);
    }
    const _TABLE_ZONE& zone = *tblZone;
    const auto stored = GetDungeonData(user(), zone);
    // Without a stored record, a default one stands in, so the code below needs no null checks.
    const _DUNGEON_DATA record = stored ? *stored : _DUNGEON_DATA();
    // `notDay` overrides the other conditions: a closed dungeon gives NOT_DAY even if the player's
    // level is too low as well.
    const ButtonState state = notDay ? NOT_DAY : StateOf(zone);
    // ENABLE_INIT does not block the panel, since the player can still buy entries. NONE does,
    // because no purchase is left.
    const bool isBlocked = state != ENABLE_ENTER && state != ENABLE_INIT;
    imgBlock->object()->setActive(isBlocked);
    labelBlock->setText(isBlocked ? ReasonOf(zone, state) : "");
    ShowRemaining(zone, record.nClearTime);
    ShowCounts(zone, notDay ? _DUNGEON_DATA() : record);
    // Rubies and cash have separate limits, so one button can stay enabled after the other's
    // purchases are used up.
    EnableButtons(state == ENABLE_ENTER, state == ENABLE_INIT && record.nChargeCount < zone.dwreset,
                  state == ENABLE_INIT && record.nChargeCount02 < zone.dwreset02);
    // ReasonOf gives a text for each state that StateOf can return except ENABLE_ENTER, so this
    // agrees with EnableButtons on when the start buttons are enabled.
    for (const auto& button : {buttonStart, buttonStart2}) EnableUnless(button, ReasonOf(zone, state));
}

void UIDungeonEnteranceInfo::ShowRemaining(const _TABLE_ZONE& zone, int32_t used)
{
    constexpr uint32_t timeLeft = 244, timesLeft = 267, more = 50013;
    const int32_t seconds = std::max(zone.dwPlayTime - used, 0);
    const bool isTimed = zoneType == ZONETYPE_ELITE_DUNGEON;
    if (isTimed) {
        // Minutes and seconds: 725 seconds give 12 and 5.
        labelRemain->setText(StringMng::Format(TableHelper::GetString(timeLeft), seconds / 60, seconds % 60));
    } else if (zoneType == ZONETYPE_SKULL_DUNGEON) {
        // Hours, minutes and seconds: 3725 seconds show as "01:02:05".
        labelRemain->setText(
            StringMng::Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60));
    } else if (zoneType == ZONETYPE_COLLECT_DUNGEON) {
        // The bonus of the buff is used up first.
        const _AURA_DATA* const aura = FindActiveAuraByType(user(), eAURA_TYPE::eAURA_TYPE_MAX_OVER_COLLECT, true);
        // For this type, `used` counts times, not seconds. With a bonus of 3 and a limit of 10, 1
        // use leaves 10 and a bonus of 2; after 5 uses `added` is -2, which leaves 8 and a bonus
        // of 0.
        const int32_t added = (aura ? aura->nAuraValue : 0) - used;
        labelRemain->setText(
            StringMng::Format(TableHelper::GetString(timesLeft), std::max(zone.dwClearnumber + std::min(added, 0), 0)));
        labelRemainAdd->object()->setActive(aura != nullptr);
        labelRemainAdd->setText("(" + StringMng::Format(TableHelper::GetString(more), std::max(added, 0)) + ")");
    }
    // Where the layout has a second start button, it replaces the first one for elite dungeons,
    // and the entry count is hidden with it.
    if (!buttonStart2) return;
    buttonStart->object()->setActive(!isTimed);
    buttonStart2->object()->setActive(isTimed);
    labelCountEnter->object()->setActive(!isTimed);
}

void UIDungeonEnteranceInfo::ShowCounts(const _TABLE_ZONE& zone, const _DUNGEON_DATA& record)
{
    showCount(labelCountEnter, zone.dwClearnumber - record.nClearCount, zone.dwClearnumber);
    showCount(labelCountInitRuby, zone.dwreset - record.nChargeCount, zone.dwreset);
    showCount(labelCountInitCash, zone.dwreset02 - record.nChargeCount02, zone.dwreset02);
}

void UIDungeonEnteranceInfo::EnableButtons(bool enter, bool ruby, bool cash)
{
    UICommon::SetEnable(buttonStart, enter);
    UICommon::SetEnable(buttonStart2, enter);
    UICommon::SetEnable(buttonInitRuby, ruby);
    UICommon::SetEnable(buttonInitCash, cash);
}

// ---- Entering

void UIDungeonEnteranceInfo::OnClickStart()
{
    if (zoneid == 0) return;
    logEvent(zoneType, "enter");
    // A callback given to Init replaces the zone change, so entering is then up to its owner.
    if (retStart) return retStart(zoneid);
    if (const auto own = EntityMgr::instance()->_MyChar) own->ChangeZone(zoneid, {});
}

/// Buys more entries. The reply is applied even if another dungeon is selected by then.
void UIDungeonEnteranceInfo::OnClickInit(int32_t type)
{
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(zoneid);
    // paid_ has not expired while an earlier purchase waits for its reply, so a second tap cannot
    // pay twice.
    if (!zone || !paid_.expired()) return;
    // Type 0 pays dwresetCost in rubies; other values pay dwresetCost02 in diamonds.
    const bool takesRubies = type == 0;
    if (!ShopItem::CheckPriceType(user(), takesRubies ? SHOP_PRICE_TYPE_RUBY : SHOP_PRICE_TYPE_DIAMOND, 0,
                                  takesRubies ? zone->dwresetCost : zone->dwresetCost02, true))
        return;
    if (zoneType != ZONETYPE_COLLECT_DUNGEON) logEvent(zoneType, "init");
    const auto onReply = [panel = Ref(this)](const Held<_PACKET_RESPONSE_DUNGEON_INIT>& reply) {
        if (reply->nReturnCode < 1) return reply->nReturnCode;
        user().nPoint[+ePOINT::RUBY] = reply->nRuby;
        user().nPoint[+ePOINT::CASH] = reply->nCash;
        UpdateDungeonData(user(), reply->DungeonData);
        showOrMark<InterDungeonList>(NGType::DungeonList, [](InterDungeonList& list) { list.CheckNewContent(false); });
        // The panel may be gone when the reply arrives, so the balance and the record are stored
        // before this check. Refresh then shows the zone selected by now, which may differ from
        // the one paid for.
        if (!panel) return reply->nReturnCode;
        panel->Refresh();
        return reply->nReturnCode;
    };
    packets().Send_ReqDungeonInit(PacketListener<_PACKET_RESPONSE_DUNGEON_INIT>(onReply), zoneid, type);
    paid_ = TouchArea::awaitReply();
}
