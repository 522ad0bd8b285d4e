#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/Unbuilt.h"
#include "ui/UIInternalBase.h"

struct _CREATURE_PC;
struct _PARTY_MEMBER;
struct _PARTY_MEMBER_PROFILE;

/// Somebody in a party, or who can be invited to one.
class UIPlayerData : public UIInternalBase
{
public:
    uint32_t playerID = 0;

    void SetData(const _PARTY_MEMBER_PROFILE& member) { UNBUILT(); }
    void SetData(const _PARTY_MEMBER& member) { UNBUILT(); }
    void SetInviteData(const _CREATURE_PC& player) { UNBUILT(); }
    void OnInvite() { UNBUILT(); }
};
