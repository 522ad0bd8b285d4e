/*
 * Drives the party tab of the quest tracker, which switches between a menu, the member rows and a
 * cancel button for matchmaking. Creating a party and joining one both lead to UpdateData, which
 * ends matchmaking and fills the rows from PartyManager's _selfParty. Matchmaking is a request
 * that a timer repeats through funcAutoParty until it is cancelled, is refused or a party exists.
 * The visible cancel button doubles as the sign that it is running, so the order in which that
 * button is read and hidden matters.
 */
#include "features/social/UIQuickParty.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/Timed.h"
#include "features/quests/InterQuickQuest.h"
#include "features/social/InterParty.h"
#include "features/social/PartyManager.h"
#include "net/protocol/packets/Party.h"
#include "packets/PacketManager.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/KindOfZone.h"
#include "ui/InterMessage.h"
#include "ui/Interruptions.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"

namespace
{
PART("UI/Parts/UIQuickParty.json", UIQuickParty)

Ref<InterParty> window() { return NGUIManager::instance()->GetUI<InterParty>(NGType::Party, true); }

/// Opens the party window for a party found by matchmaking, when this does not disturb the player. Gives up if the party ends
/// or the player stays busy.
Task showNewParty()
{
    const auto isOver = [] { return !PartyManager::instance()->IsParty() || GameData::Inst()->bIsPartyDungeon(); };
    const auto isAtThem = [] { return NGUIManager::instance()->IsLoadedActive(NGType::Party); };
    // Waits for whichever comes first: the party is over, the player has opened the window, or the
    // gate ends the wait. The gate is captured by value, so one object serves all polls and can
    // keep its state between them.
    co_await Until([&, gate = InterruptionGate{PlayerActivity::Errand}] { return isOver() || isAtThem() || gate(); });
    // The wait does not tell which condition ended it, so they are tested again. If the gate ended
    // it while the player is still busy, the window stays closed.
    if (isOver() || (!isAtThem() && !mayInterrupt(PlayerActivity::Errand)))
        co_return; // the badge in the tracker is enough
    window()->OpenManagementWnd();
}
} // namespace

Ref<UIQuickParty> UIQuickParty::Get()
{
    const auto tracker = NGUIManager::instance()->GetUI<InterQuickQuest>(NGType::QuickQuest, false);
    return tracker ? tracker->uiQuickParty : nullptr;
}

void UIQuickParty::created()
{
    if (PartyManager::instance()->IsParty()) UpdateData(); // joined before the panel was loaded
}

// ---- Main quest

/// Updates the button for the main quest from the quest's tracker item.
void UIQuickParty::updated()
{
    const auto row = object()->getAbove<InterQuickQuest>()->mainQuestItem();
    const bool shows = row->object()->isOn() && !GameData::Inst()->bIsPartyDungeon();
    const float height = shows ? 59 : 0;
    btnStory->object()->setActive(shows);
    // The menu and the member list move down by 59 to make room for the story button, and back to
    // 0 when it is hidden.
    for (const auto& view : {_objMenu, _objParty}) view->setPosition({0, -height});
    labelStory->setText(row->labelTitle->text());
    labelStoryPart->setText(row->labelBrief->text());
}

void UIQuickParty::OnStory() { object()->getAbove<InterQuickQuest>()->mainQuestItem()->OnClick(); }

// ---- Contents

void UIQuickParty::_bIsParty(bool isParty)
{
    bIsParty = isParty;
    // bIsParty must be set before this call, which ends in btnAutoPartyCancel and picks the menu
    // or the member list by that flag.
    OnAutoPartyCancel(); // ends the matchmaking: the player has a party
}

void UIQuickParty::btnAutoPartyCancel(bool shows)
{
    UICommon::Show(_btnAutoPartyCancel, shows);
    _objMenu->setActive(!shows && !bIsParty);
    _objParty->setActive(!shows && bIsParty);
}

void UIQuickParty::UpdateData()
{
    _bIsParty(true);
    // ShowMembers writes only as many rows as there are members, so surplus rows have to be
    // emptied beforehand.
    for (const auto& row : _charInfo) row->Clear();
    ShowMembers();
    uiReposition->bDirty = true;
}

void UIQuickParty::UpdateMember() { ShowMembers(); }

void UIQuickParty::ShowMembers()
{
    const auto party = PartyManager::instance();
    const bool isAlone = isForOne(GameData::Inst()->curZoneType); // each player has an own instance
    bool isHigher = false;
    auto row = _charInfo.begin();
    for (size_t i = 0; party->_selfParty && i < party->_selfParty->PartyMember.size(); ++i) {
        // The row advances only for occupied slots, so members in slots 0 and 2 fill rows 0 and 1
        // without a gap. Members beyond the last row are skipped.
        if (!party->IsPartyMember(static_cast<int32_t>(i)) || row == _charInfo.end()) continue;
        const _PARTY_MEMBER& member = party->_selfParty->PartyMember[i];
        const bool isHere = member.nOnline != 0 && member.PCInfo.Move.nZone == GameData::Inst()->curZoneID && !isAlone;
        (*row)->SetData(member.PCInfo);
        (*row)->SetPlace(isHere ? "" : PartyManager::PlaceOf(member));
        (*row)->_block->setActive(!isHere || DistanceCheck(member.PCInfo));
        // The |= still calls ShowWay after an earlier row returned true; a short-circuiting ||
        // would leave the later rows without their update.
        isHigher |= (*row)->ShowWay(party->CanFollow(member));
        ++row;
    }
    if (isHigher) uiReposition->bDirty = true;
}

bool UIQuickParty::DistanceCheck(const _CREATURE_PC& pc)
{
    constexpr float reach = 20;
    const auto own = EntityMgr::instance()->_MyChar;
    if (!own) return false;
    // The zone is compared first, because positions from different zones say nothing about
    // distance.
    return pc.Move.nZone != GameData::Inst()->curZoneID || !own->distanceCheck(Vector3(pc.Move.vFrom), reach);
}

// ---- Creating a party

void UIQuickParty::OnCreate()
{
    Analytics::LogEvent("party_create");
    pckPartyCreate({}, GameData::Inst()->curZoneID);
}

void UIQuickParty::pckPartyCreate(Callback<void(int32_t)> callback, int32_t zoneID)
{
    // The listener holds its own Ref and tests it, so the party data and the callback are handled
    // even when the panel is gone.
    const PacketListener<_PACKET_RESPONSE_PARTY_CREATE> listener = [self = Ref(this), callback](const auto& reply) {
        if (reply->nReturnCode > 0) {
            // Must be stored before UpdateData, since ShowMembers reads the members from
            // _selfParty.
            PartyManager::instance()->_selfParty = part(reply, reply->PartyInfo);
            EntityMgr::instance()->UpdatePartyList();
            if (self) self->UpdateData();
            PartyManager::instance()->NameNewParty();
        }
        callback(reply->nReturnCode); // closes the calling window first
        if (reply->nReturnCode > 0) window()->OpenManagementWnd();
        return reply->nReturnCode;
    };
    packets().Send_ReqPartyCreate(listener, zoneID);
}

void UIQuickParty::OnSearch()
{
    Analytics::LogEvent("party_find");
    window()->OpenSearchWnd();
}

void UIQuickParty::OnPartyInfo() { window()->OpenManagementWnd(); }

// ---- Matchmaking

void UIQuickParty::OnAutoParty()
{
    Analytics::LogEvent("party_autojoin");
    OnAutoPartyMatch(-1, 0);
}

void UIQuickParty::OnAutoPartyMatch(int32_t partyid, int32_t zoneid)
{
    constexpr float secondsBetweenRequests = 10;
    _partyID = partyid;
    _zoneID = zoneid;
    // Removes the pending repeat before a new one is scheduled, so that pressing the button again
    // does not leave two timers running.
    CancelCall({this, &UIQuickParty::funcAutoParty});
    // A player without a party gets the cancel button and a repeat after 10 seconds, which calls
    // this method again with the stored IDs. An existing party sends the request just once.
    if (!PartyManager::instance()->IsParty()) {
        btnAutoPartyCancel(true);
        CallAfter(secondsBetweenRequests, {this, &UIQuickParty::funcAutoParty});
    }
    const auto answered = [this](const auto& reply) {
        // Codes 0 and -1 leave the timer running for another try, while -2 and below stop it.
        if (reply->nReturnCode < -1)
            OnAutoPartyCancel(); // refused; a lost connection or an empty result does not end it
        return reply->nReturnCode;
    };
    packets().Send_ReqPartyAutoMatch({this, answered}, partyid, zoneid);
}

void UIQuickParty::OnAutoPartyCancel()
{
    const auto party = PartyManager::instance();
    // Has to be read before btnAutoPartyCancel hides the button. The leave request withdraws a
    // search that is still running; once a party exists it must not be sent, as it would take the
    // player out of that party.
    if (_btnAutoPartyCancel->object()->isActive() && !party->IsParty()) party->SendLeavePacket(user().dwPlayerID);
    CancelCall({this, &UIQuickParty::funcAutoParty});
    btnAutoPartyCancel(false);
    InterMessage::Withdraw(Localization::text("PartyLooksForParty"));
}

void UIQuickParty::SuccessAutoPartyMatch()
{
    // The new party must already be known to PartyManager here, otherwise the cancel would send
    // the leave request while its button is visible.
    OnAutoPartyCancel();
    if (const auto tracker = object()->getAbove<InterQuickQuest>()) tracker->PartyNewCheck(true); // shows the badge
    NGUIManager::instance()->startTask(showNewParty());
}
