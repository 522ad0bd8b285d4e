#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"

struct _CREATURE_PC;
struct _PARTY_MEMBER;
struct _PARTY_MEMBER_PROFILE;

/// A row with somebody who is in a party, with a free place there, or with somebody who can be invited.
class UIPlayerData : public UIInternalBase
{
public:
    uint32_t playerID = 0;

    Ref<Sprite> _spriteImg;
    Opt<Sprite> _spriteClass;
    Ref<Label> _labelName, _labelLevel, _labelPower, _labelZone, _labelChannel;
    Opt<Sprite> _jungImg, _saImg; // his faction
    Ref<Button> _btnInvite;
    Ref<Label> _labelEmpty; // why nobody is here

    void SetData(const _PARTY_MEMBER_PROFILE& member) { Show(member, false); }
    void SetData(const _PARTY_MEMBER& member);
    /// Who has been invited already is not invited again.
    void SetInviteData(const _CREATURE_PC& player, bool isInvited);
    void OnInvite();

    LAYOUT_FIELDS(_spriteImg, _spriteClass, _labelName, _labelLevel, _labelPower, _labelZone, _labelChannel, _jungImg,
                  _saImg, _btnInvite, _labelEmpty)
    LAYOUT_HANDLERS(On(_btnInvite, OnInvite))

private:
    void Show(const _PARTY_MEMBER_PROFILE& player, bool canBeInvited);
};
