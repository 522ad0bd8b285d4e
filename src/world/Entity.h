#pragma once

#include "engine/Ref.h"
#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "net/protocol/records/Creatures.h"

#include <array>
#include <string>

class GameObject;
class UIEntityText;
struct _PACKET_BROADCAST_CREATURE_ATTACK;
struct _PACKET_BROADCAST_CREATURE_HEAL;

/// Whoever and whatever stands in the zone.
class Entity : public Object
{
public:
    Held<_CREATURE_PC> info; // of a player
    std::string Name;
    eGENDER gender{};
    int32_t curMP = 0;
    Ref<GameObject> entityGO;
    Ref<UIEntityText> entityText;
    bool bVisible = true;
    int32_t _3dAudioSrc = 0;  // the kind of source that its sounds come from, of the PoolManager's two
    bool eventEntity = false; // its sounds come from the own character

    virtual void Attack(const Held<_PACKET_BROADCAST_CREATURE_ATTACK>& attackresult) { UNBUILT(); }
    virtual void CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) { UNBUILT(); }
    virtual void SetCreatueTarget(int32_t id) { UNBUILT(); }
    virtual void GenderChange() { UNBUILT(); }
    virtual void UpdateNameColor() { UNBUILT(); }
    /// What the character wears.
    virtual void SetEquipItem(const std::array<_ITEM_DATA, 11>& items) { UNBUILT(); }
    /// Over its head; no title for 0.
    virtual void SetTitle(int32_t nTitleID) { UNBUILT(); }
    virtual void SetNameText(const std::string& name) { UNBUILT(); }
};
