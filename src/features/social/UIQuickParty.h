#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/social/QuickPartyChar.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

#include <array>

/// Party tab of the quest tracker: the party members, the running matchmaking, or buttons to find or create a party.
class UIQuickParty : public UIInternalBase
{
public:
    bool bIsParty = false;
    Ref<GameObject> _objMenu, _objParty;
    Ref<Button> _btnCreate, _btnSearch, _btnAutoParty, _btnPartyInfo;
    std::array<Ref<QuickPartyChar>, 4> _charInfo;
    Ref<UIReposition> uiReposition; // layout of the members
    Ref<Button> _btnAutoPartyCancel;
    Ref<Button> btnStory; // button for the main quest
    Ref<Label> labelStory, labelStoryPart;
    int32_t _zoneID = 0, _partyID = 0; // zone and party of the running matchmaking

    /// Returns the panel, or null while the tracker is not loaded.
    static Ref<UIQuickParty> Get();

    void _bIsParty(bool isParty);
    /// Shows the cancel button of the matchmaking if `shows` is true, otherwise the menu or the party members.
    void btnAutoPartyCancel(bool shows);

    /// Shows the current party members in place of the menu.
    void UpdateData();
    /// Updates the displayed data of the party members, such as health and zone.
    void UpdateMember();
    /// Whether a party member is far away or in another zone. False if the player's own character does not exist.
    static bool DistanceCheck(const _CREATURE_PC& pc);

    /// Creates a party. The callback receives the return code.
    void pckPartyCreate(Callback<void(int32_t)> callback, int32_t zoneID);
    /// Starts matchmaking for the player, or for the player's party. `partyid`: the player's party, or -1. `zoneid`:
    /// destination zone, or 0 for any.
    void OnAutoPartyMatch(int32_t partyid, int32_t zoneid);
    void SuccessAutoPartyMatch();

    void OnCreate();
    void OnSearch();
    void OnAutoParty();
    void OnPartyInfo();
    void OnAutoPartyCancel();
    void OnStory();

    LAYOUT_FIELDS(_objMenu, _objParty, _btnCreate, _btnSearch, _btnAutoParty, _btnPartyInfo, _charInfo, uiReposition,
                  _btnAutoPartyCancel, btnStory, labelStory, labelStoryPart)
    LAYOUT_HANDLERS(On(_btnCreate, OnCreate), On(_btnSearch, OnSearch), On(_btnAutoParty, OnAutoParty),
                    On(_btnPartyInfo, OnPartyInfo), On(_btnAutoPartyCancel, OnAutoPartyCancel), On(btnStory, OnStory))

protected:
    void created() override;
    void updated() override;

private:
    void funcAutoParty() { OnAutoPartyMatch(_partyID, _zoneID); }
    void ShowMembers();
};
