#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/Enums.h"
#include "ui/UIInternalBase.h"

struct _PARTY_MEMBER;

/// Card of a party member, an invited player or a free slot in the party window.
class PartyChar : public UIInternalBase
{
public:
    int32_t PartyID = 0;
    uint32_t playerID = 0; // 0: free slot
    eMEMBERSTATE _memberstate{};
    Action _endEntrustCallback; // runs after a change of the leader

    Ref<GameObject> _objMember;
    Ref<Button> _btnPartyEmpty;
    Ref<Sprite> _img, _spriteClass;
    Ref<Label> _owner, _level, _name, _guild, _power, _zone, _channel;
    Ref<Label> _gung, _sa; // faction
    Ref<Button> _btnLeave, _btnEntrust;
    Ref<GameObject> _objInactivation; // covers invited and offline players
    Ref<Label> _lableInactivation;

    void SetData(const _PARTY_MEMBER& member, int32_t partyID);
    bool isInvite() const { return _memberstate == eMEMBERSTATE::MEMBERSTATE_INVITE; }
    bool isMember() const { return playerID != 0 && !isInvite(); }
    /// Shows or hides the button that makes this member the leader.
    void bEntrust(bool chooses);

    void OnEntrust();
    void OnLeave();
    void OnPartyInvite();

    LAYOUT_FIELDS(_objMember, _btnPartyEmpty, _img, _spriteClass, _owner, _level, _name, _guild, _power, _zone,
                  _channel, _gung, _sa, _btnLeave, _btnEntrust, _objInactivation, _lableInactivation)
    LAYOUT_HANDLERS(On(_btnPartyEmpty, OnPartyInvite), On(_btnLeave, OnLeave), On(_btnEntrust, OnEntrust))

private:
    void Ask(const char* question, Action yes) const;
};
