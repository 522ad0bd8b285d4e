/*
 * Lets the player pick a zone and shows the parties that the server reports for it. Opening
 * selects the player's current zone; picking another area item runs the same UpdatePartySearch,
 * which hides the member items and sends the request. The reply rebuilds the party list, while
 * ShowMembers fills the member items that created() made beforehand.
 */
#include "features/social/UIPartySearch.h"

#include "engine/LayoutBuilder.h"
#include "net/protocol/packets/Party.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIPartySearch.json", UIPartySearch)
PART("UI/Parts/UIAreaItem.json", UIAreaItem)
} // namespace

void UIPartySearch::created()
{
    ReloadOnRefusal::loadWhenRefused(this, &UIPartySearch::LoadAgain);
    // A default profile supplies the number of slots, so ShowMembers can use the same index for
    // items and profile entries.
    for (size_t i = 0; i < _PARTY_PROFILE().PartyMemberProfile.size(); ++i)
        _playerDataList.push_back(_uiPlayerData.copy(_uiTableMember->object()));
}

void UIPartySearch::OnOpen()
{
    UIInternalBase::OnOpen();
    // The areas are built on the first opening and kept; listing them again would add duplicates.
    if (areas_.empty()) ListAreas();
    UpdatePartySearch(GameData::Inst()->curZoneID);
}

void UIPartySearch::ListAreas()
{
    const auto tables = TableManager::instance();
    for (const _TABLE_ZONE* zone : tables->Query("dwZoneType = 1", tables->mTableZone)) {
        const auto area = areas_.emplace_back(_uiAreaItem.copy(_uiTableLocal->object()));
        area->toggle->label->setText(zone->ZoneName());
        area->_ZoneID = zone->dwID;
        area->_changecallback = {this, &UIPartySearch::UpdatePartySearch};
    }
    _uiTableLocal->repositionLater();
}

void UIPartySearch::UpdatePartySearch(int32_t zoneID)
{
    zone_ = zoneID;
    // Notifying here would run _changecallback, which is this very method, and send the request
    // again.
    for (const auto& area : areas_) area->toggle->setWithoutNotice(area->_ZoneID == zoneID);
    for (const auto& member : _playerDataList) member->OnClose();
    const auto onReply = [this, zoneID](const Held<_PACKET_RESPONSE_PARTY_FIND>& reply) {
        // If the player picks zone 5 and then zone 7, a late reply for 5 no longer matches zone_
        // and is dropped.
        if (reply->nReturnCode > 0 && zoneID == zone_) ShowParties(reply->PartyProfile);
        return reply->nReturnCode;
    };
    packets().Send_ReqPartyFind({this, onReply}, zoneID);
}

void UIPartySearch::ShowParties(std::span<const _PARTY_PROFILE> parties)
{
    UICommon::DestroyAllChild(_uiTableParty->object());
    for (const _PARTY_PROFILE& party : parties)
        if (party.nPartyID != 0) _uiPartyData.copy(_uiTableParty->object())->SetData(party);
    // Also true for an empty span, so a reply without entries shows the label too.
    if (std::ranges::all_of(parties, [](const _PARTY_PROFILE& party) { return party.nPartyID == 0; }))
        labelNoParty.copy(_uiTableParty->object());
    _uiTableParty->repositionLater();
}

void UIPartySearch::ShowMembers(const _PARTY_PROFILE& party)
{
    for (size_t i = 0; i < _playerDataList.size(); ++i) {
        _playerDataList[i]->OnOpen();
        _playerDataList[i]->SetData(party.PartyMemberProfile[i]);
    }
    _uiTableMember->repositionLater();
}
