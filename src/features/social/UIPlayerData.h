#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "ui/UIInternalBase.h"

struct _CREATURE_PC;
struct _PARTY_MEMBER;
struct _PARTY_MEMBER_PROFILE;

/// List item of a party member, a slot without a member, or a player to invite.
class UIPlayerData : public UIInternalBase
{
public:
    uint32_t playerID = 0;

    Ref<Sprite> _spriteImg;
    Opt<Sprite> _spriteClass;
    Ref<Label> _labelName, _labelLevel, _labelPower, _labelZone, _labelChannel;
    Opt<Sprite> _jungImg, _saImg; // faction icons
    Ref<Button> _btnInvite;
    Ref<Label> _labelEmpty; // reason for an empty slot

    void SetData(const _PARTY_MEMBER_PROFILE& member) { Show(member, false); }
    void SetData(const _PARTY_MEMBER& member);
    /// Shows a player to invite. If `isInvited` is true, the invite button is disabled.
    void SetInviteData(const _CREATURE_PC& player, bool isInvited);
    void OnInvite();

    LAYOUT_FIELDS(_spriteImg, _spriteClass, _labelName, _labelLevel, _labelPower, _labelZone, _labelChannel, _jungImg,
                  _saImg, _btnInvite, _labelEmpty)
    LAYOUT_HANDLERS(On(_btnInvite, OnInvite))

private:
    void Show(const _PARTY_MEMBER_PROFILE& player, bool canBeInvited);
};
