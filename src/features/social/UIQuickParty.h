#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "features/social/QuickPartyChar.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReposition.h"

#include <array>

/// The player's party beside the quests; without one, the ways to get into one; or that it is being looked for.
class UIQuickParty : public UIInternalBase
{
public:
    bool bIsParty = false;
    Ref<GameObject> _objMenu, _objParty;
    Ref<Button> _btnCreate, _btnSearch, _btnAutoParty, _btnPartyInfo;
    std::array<Ref<QuickPartyChar>, 4> _charInfo;
    Ref<UIReposition> uiReposition; // of the members
    Ref<Button> _btnAutoPartyCancel;
    Ref<Button> btnStory; // the main quest goes on from here, too
    Ref<Label> labelStory, labelStoryPart;
    int32_t _zoneID = 0, _partyID = 0; // for which others are being looked for

    /// None while the quest tracker is not loaded.
    static Ref<UIQuickParty> Get();

    void _bIsParty(bool isParty);
    /// Shows it alone, or what there was before.
    void btnAutoPartyCancel(bool shows);

    /// All members anew.
    void UpdateData();
    /// How they are, and where.
    void UpdateMember();
    /// The member is out of reach.
    static bool DistanceCheck(const _CREATURE_PC& pc);

    /// The callback hears the code of the reply.
    void pckPartyCreate(Callback<void(int32_t)> callback, int32_t zoneID);
    /// Without a party, the request is repeated until there is one. -1: no party; zone 0: anywhere.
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
