#pragma once

#include "engine/ui/Table.h"
#include "features/social/UIAreaItem.h"
#include "features/social/UIPartyData.h"
#include "features/social/UIPlayerData.h"

/// Panel for finding a party: zones, their parties, and the members of a party.
class UIPartySearch : public UIInternalBase
{
public:
    Ref<Table> _uiTableLocal, _uiTableParty, _uiTableMember;
    Template<UIAreaItem> _uiAreaItem;
    Template<UIPartyData> _uiPartyData;
    Template<UIPlayerData> _uiPlayerData;
    Template<Label> labelNoParty; // shown instead of an empty list

    /// Shows the parties of the player's zone.
    void OnOpen() override;
    /// Requests the parties of a zone.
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
    std::vector<Ref<UIPlayerData>> _playerDataList; // one for each slot of a party
    int32_t zone_ = 0;                              // zone of the last request
};
