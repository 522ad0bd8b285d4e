/*
 * Declares a list row whose two buttons act on the party that SetData stored last.
 */
#pragma once

#include "engine/ui/Button.h"
#include "net/protocol/records/Groups.h"
#include "ui/UIInternalBase.h"

/// List item of a party in the search.
class UIPartyData : public UIInternalBase
{
public:
    Ref<Label> _labelName, _labelCount;
    Ref<Button> _btnSearchMember, _btnJoin;

    void SetData(const _PARTY_PROFILE& party);
    void OnJoin();
    void OnSearchMember();

    LAYOUT_FIELDS(_labelName, _labelCount, _btnSearchMember, _btnJoin)
    LAYOUT_HANDLERS(On(_btnSearchMember, OnSearchMember), On(_btnJoin, OnJoin))

private:
    // A copy of the whole record, so the buttons do not depend on the caller's reference.
    _PARTY_PROFILE _playerData;
};
