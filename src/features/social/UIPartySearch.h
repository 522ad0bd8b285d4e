#pragma once

#include "engine/ui/Table.h"
#include "features/social/UIAreaItem.h"
#include "features/social/UIPartyData.h"
#include "features/social/UIPlayerData.h"

/// Parties that the player can join: the zones, the parties there, and who is in one of them.
class UIPartySearch : public UIInternalBase
{
public:
    Ref<Table> _uiTableLocal, _uiTableParty, _uiTableMember;
    Template<UIAreaItem> _uiAreaItem;
    Template<UIPartyData> _uiPartyData;
    Template<UIPlayerData> _uiPlayerData;
    Template<Label> labelNoParty; // in their place

    /// Those of the player's zone.
    void OnOpen() override;
    /// Those of this one.
    void UpdatePartySearch(int32_t zoneID);
    void ShowMembers(const _PARTY_PROFILE& party);

    LAYOUT_FIELDS(_uiTableLocal, _uiTableParty, _uiTableMember, _uiAreaItem, _uiPartyData, _uiPlayerData, labelNoParty)

protected:
    void created() override;

private:
    void ListAreas();
    void LoadAgain() { UpdatePartySearch(zone_); }
    void ShowParties(std::span<const _PARTY_PROFILE> parties);

    std::vector<Ref<UIAreaItem>> areas_;
    std::vector<Ref<UIPlayerData>> _playerDataList; // as many as a party has places
    int32_t zone_ = 0;                              // whose parties are asked for
};
