/*
 * Shows a party dungeon and offers two buttons whose meaning depends on whether the player is in a
 * party. Init() fills in the details, then ShowWays() labels and places the buttons and
 * SetButtonState() enables or blocks them. The zone, the day flag and the party state are kept as
 * displayed, so that updated() can notice a change of party and run Init() again.
 */
#include "features/quests/UIPartyDungeonInfo.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Theme.h"
#include "features/quests/UIDungeonEnteranceInfo.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "features/social/UIQuickParty.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

LAYOUT_COMPILED_HERE(UIPartyDungeonInfo)

namespace
{
PART("UI/Parts/UIPartyDungeonInfo.json", UIPartyDungeonInfo)

void log(const char* event, eZONETYPE type)
{
    using enum eZONETYPE;
    // An empty suffix logs the plain event, while null logs nothing. A raid turns
    // "partydungeon_createparty" into "partydungeon_createparty_raid".
    const char* const kind = type == ZONETYPE_PARTY_DUNGEON           ? ""
                             : type == ZONETYPE_PARTY_RAID_DUNGEON    ? "_raid"
                             : type == ZONETYPE_PARTY_DEFENCE_DUNGEON ? "_defence"
                                                                      : nullptr;
    if (kind) Analytics::LogEvent(std::string(event) + kind);
}
} // namespace

void UIPartyDungeonInfo::created()
{
    imgBlock->object()->setActive(false);
    labelBlock->setText("");
    // Read once, before ShowWays() moves the buttons; later their positions may already be
    // swapped.
    upperPlace_ = btnStart->object()->position();
    lowerPlace_ = btnCreateParty->object()->position();
}

/// Updates the panel after the player has joined or left a party.
void UIPartyDungeonInfo::updated()
{
    // Init() brings isParty up to date through ShowWays(), so each change rebuilds the panel once.
    // Nothing is rebuilt while no dungeon is shown.
    if (zoneid != 0 && PartyManager::instance()->IsParty() != isParty) Init(zoneid, notDay);
}

void UIPartyDungeonInfo::Init(int32_t zoneId, bool notDay)
{
    constexpr int32_t rewardsLeft = 345;
    const _TABLE_ZONE* const zone = TableManager::instance()->mTableZone.Find(zoneId);
    // An unknown zone is stored as 0, which also keeps updated() from initializing it again. Both
    // buttons are then disabled and no reason is shown.
    zoneid = zone ? zoneId : 0;
    if (!zone) return SetButtonState(nullptr, false);

    dungeonType = zone->dwZoneType;
    labelName->setText(zone->ZoneName());
    labelCommant->setText(zone->Comment());
    UICommon::Show(labelEasier, zone->dw_Condition != 0 && zone->dw_Group != 0);
    labelRecommandedPower->setText(zone->szPower);
    if (const auto own = EntityMgr::instance()->_MyChar)
        labelFightPower->setText(UICommon::GetDigitNumber(own->nfightingPower()));

    const _USER_DATA& user = *GameData::Inst()->_UserData;
    dungeonData = GetDungeonData(user, zoneId);
    // If the zone has no record of its own, the record stored under its group id is used, provided
    // that it belongs to a group.
    if (!dungeonData && zone->dw_Group != 0) dungeonData = GetDungeonData(user, zone->dw_Group);
    // With a limit of 3, one clear leaves 2 and a missing record leaves all 3. More clears than
    // the limit count as 0 left, not as a negative number.
    const int32_t clearsLeft = std::max(0, zone->dwClearnumber - (dungeonData ? dungeonData->nClearCount : 0));
    labelRewardCount->setText(StringMng::Format(TableHelper::GetString(rewardsLeft), clearsLeft));
    rewardList->SetItem(zone->dungeon_reward, *zone);
    monsterList->SetMonster(zone->dwMonsterIcon);

    ShowWays();
    SetButtonState(zone, notDay);
}

/// Labels and places the two party buttons. They swap places while the player is in a party, so that "leave party" is not where
/// "find party" was.
void UIPartyDungeonInfo::ShowWays()
{
    constexpr int32_t makeParty = 648, findParty = 649, party = 650, leaveParty = 651;
    // Remembered as the displayed state, which updated() compares with the actual one.
    isParty = PartyManager::instance()->IsParty();
    labelCreateParty->setText(TableHelper::GetString(isParty ? party : makeParty));
    btnCreateParty->setSpriteNames(isParty ? "main" : "button");
    btnCreateParty->object()->setPosition(isParty ? upperPlace_ : lowerPlace_);
    labelStart->setText(TableHelper::GetString(isParty ? leaveParty : findParty));
    labelStart->setColor(Theme::color(isParty ? "rose" : "paper"));
    btnStart->setSpriteNames(isParty ? "danger" : "main");
    btnStart->object()->setPosition(isParty ? lowerPlace_ : upperPlace_);
}

void UIPartyDungeonInfo::SetButtonState(const _TABLE_ZONE* zone, bool notDay)
{
    using Entrance = UIDungeonEnteranceInfo;
    this->notDay = notDay;
    // The order matters: without a zone there is nothing to check, and a closed day takes
    // precedence over any reason StateOf() would find.
    const auto state = !zone ? Entrance::NONE : notDay ? Entrance::NOT_DAY : Entrance::StateOf(*zone);
    const bool isOpen = state == Entrance::ENABLE_ENTER;
    imgBlock->object()->setActive(zone && !isOpen);
    labelBlock->setText(zone ? Entrance::ReasonOf(*zone, state) : "");
    UICommon::SetEnable(btnCreateParty, isOpen);
    UICommon::SetEnable(btnStart, isOpen);
}

void UIPartyDungeonInfo::OnCreateParty()
{
    log("partydungeon_createparty", dungeonType);
    if (const auto party = PartyManager::instance(); party->IsParty()) {
        // Only a leader whose party has not set out may change the goal, and nothing is sent if
        // this dungeon is the goal already.
        if (party->IsLeader() && !party->HasSetOut() && party->_AutoZoneID != zoneid)
            party->SendGoalPacket(zoneid, 0, {});
        baseNGUI->OnClose(false);
        return NGUIManager::instance()->GetUI<InterParty>(NGType::Party, true)->OpenManagementWnd();
    }
    // The zone is copied, since the panel may show another dungeon when the reply comes. A code
    // below 1 leaves the window open and the goal unchanged.
    const auto onReply = [this, zone = zoneid](int32_t code) {
        if (code < 1) return;
        // Recorded here so that a later click finds the goal already set and does not send it
        // again.
        PartyManager::instance()->_AutoZoneID = zone;
        baseNGUI->OnClose(false);
    };
    if (const auto panel = UIQuickParty::Get()) panel->pckPartyCreate({this, onReply}, zoneid);
}

void UIPartyDungeonInfo::OnStart()
{
    log("partydungeon_quickstart", dungeonType);
    const auto parties = PartyManager::instance();
    // The same button leaves the party or looks for one, matching the labels set by ShowWays().
    // The window closes in both cases without waiting for an answer.
    if (parties->IsParty())
        parties->SendLeavePacket(GameData::Inst()->_UserData->dwPlayerID);
    else
        parties->AutoMatchParty(zoneid);
    baseNGUI->OnClose(false);
}
