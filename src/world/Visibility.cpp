#include "core/UserSetting.h"
#include "engine/GameObject.h"
#include "player/Creatures.h"
#include "player/GameData.h"
#include "tables/rows/KindOfZone.h"
#include "world/EntityArenaPlayer.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/overhead/BalloonMySelf.h"
#include "world/overhead/BalloonText.h"
#include "world/overhead/Exclamation.h"
#include "world/overhead/UICanvas.h"
#include "world/overhead/UIEntityText.h"
#include "world/OwnParty.h"

// Visibility of entities: hides distant ones, and players that the player filter excludes.

namespace
{
// Squared metres. Between these distances, NPCs keep their state, so that they do not flicker.
constexpr float _activeDistance = 256, _inactiveDistance = 324;

float squareDistance(const Entity& a, const Entity& b)
{
    const Vec3 way = a.entityGO->worldPosition() - b.entityGO->worldPosition();
    return dot(way, way);
}

/// Whether distant NPCs are hidden in this zone.
bool IsCheckVisibleZone()
{
    const eZONETYPE type = GameData::Inst()->curZoneType;
    return type == eZONETYPE::ZONETYPE_FIELD || type == eZONETYPE::ZONETYPE_MUNPA_TOWN;
}

bool isInOurGuild(const _CREATURE_PC& player)
{
    const auto game = GameData::Inst();
    return game->bIsMunpaMember() && player.dwMunpaID == game->_UserData->MunpaData.dwMunpaID && IsInGuild(player);
}

bool CheckPlayerFilter(const EntityPlayer& player)
{
    const auto isInOurParty = [&] { return OwnParty::IsMyParty(player.info->dwPlayerID); };
    switch (GameData::userSetting.playerFilter) {
    case 0:
    case 6: return true;
    case 2: return isInOurParty();
    case 3: return isInOurGuild(*player.info);
    case 4: return isInOurParty() || isInOurGuild(*player.info);
    case 5: return player.IsAttackable();
    default: return false;
    }
}

/// Whether a player is an opponent in a faction or guild war, or is in the team arena. Neither distance nor the player filter
/// hides such players.
bool IsInOurBattle(const EntityPlayer& player)
{
    const eZONETYPE type = GameData::Inst()->curZoneType;
    return type == eZONETYPE::ZONETYPE_ARENA_3VS3 || (isWar(type) && player.IsAttackable());
}

void speak(const Ref<Entity>& npc, const Entity& own, float distance)
{
    if (!UICanvas::Get() || npc->Name == "null") return;
    if (own.entityText && own.entityText->balloonMySelf)
        own.entityText->balloonMySelf->BalloonMySelfCtrl(npc, distance);
    if (npc->entityText && npc->entityText->balloonText) npc->entityText->balloonText->BalloonTextCtrl(npc, distance);
}
} // namespace

void EntityMgr::CheckVisible(const Ref<Entity>& entity)
{
    if (!entity || entity == _MyChar || !entity->entityGO || !_MyChar || !_MyChar->entityGO) return;
    if (entity.as<EntityArenaPlayer>()) return; // the player's character is far below them
    const float distance = squareDistance(*entity, *_MyChar);
    if (const auto player = entity.as<EntityPlayer>()) {
        const bool hasStruckUs = player->attackPlayerInfo.contains(_MyChar->info->dwPlayerID);
        const bool visible =
            IsInOurBattle(*player) || hasStruckUs || (distance < _playerVisibleDist && CheckPlayerFilter(*player));
        if (visible != player->bVisible) player->SetVisible(visible);
        return;
    }
    const bool isNear = !IsCheckVisibleZone() || distance < _activeDistance;
    if (isNear && !(entity->bVisible && entity->entityGO->isOn())) entity->SetVisible(true);
    if (!isNear && distance > _inactiveDistance && (entity->bVisible || entity->entityGO->isOn()))
        entity->SetVisible(false);
    if (IsCheckVisibleZone()) speak(entity, *_MyChar, distance); // also reports NPCs that are out of earshot
}

void Entity::HideForTalk(bool hides)
{
    hidesSpeaker_ = hides;
    SetVisible(bVisible);
}

bool EntityPlayer::HasFigure() const
{
    constexpr int32_t onlyNames = 6; // filter setting: other players show only their names
    return Entity::HasFigure() && isDressed_ &&
           (!isOtherPlayer() || GameData::userSetting.playerFilter != onlyNames || IsInOurBattle(*this));
}

void EntityMgr::CheckVisiblePlayerAll()
{
    ForEach([this](Entity& entity) {
        if (!entity.isOtherPlayer()) return;
        CheckVisible(&entity);
        entity.SetVisible(entity.bVisible); // the setting for names may have changed
    });
}

void EntityMgr::HideExclamation()
{
    ForEach([](Entity& entity) {
        if (entity.entityText && entity.entityText->exclamation) entity.entityText->exclamation->Hide();
    });
    if (_MyChar && _MyChar->entityText && _MyChar->entityText->balloonMySelf)
        _MyChar->entityText->balloonMySelf->InitNearNPC();
}

void EntityMgr::UpdatePartyList()
{
    const auto updateColor = [this](const _CREATURE_PC& player) {
        if (const auto entity = FindID(player.nSequenceID)) entity->UpdateNameColor();
    };
    const auto before = std::exchange(_partyList, {});
    if (OwnParty::IsParty())
        for (_PARTY_MEMBER& member : OwnParty::_selfParty->PartyMember)
            if (member.PCInfo.dwPlayerID != 0) _partyList.push_back(part(OwnParty::_selfParty, member.PCInfo));
    for (const auto& player : before) updateColor(*player);
    for (const auto& player : _partyList) updateColor(*player);
}
