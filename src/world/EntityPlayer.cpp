#include "world/EntityPlayer.h"

#include "world/PlayerBuildChar.h"

EntityPlayer::EntityPlayer(int32_t id) : Entity(id), _PBC(std::make_shared<PlayerBuildChar>())
{
    _PBC->_animationMgr = _animationMgr;
}

EntityPlayer::~EntityPlayer() = default;

void EntityPlayer::EntityBuild(const Held<_CREATURE_PC>& data) { UNBUILT(); }
void EntityPlayer::SetData(const Held<_CREATURE_PC>& data) { UNBUILT(); }
void EntityPlayer::RunAction() { UNBUILT(); }
void EntityPlayer::MoveStop() { UNBUILT(); }
int32_t EntityPlayer::nfightingPower() const { UNBUILT(); }
void EntityPlayer::UpdateAbility(const std::array<float, 110>& fAbility) { UNBUILT(); }
void EntityPlayer::LevelUp() { UNBUILT(); }
void EntityPlayer::PlayFx_HP() { UNBUILT(); }
void EntityPlayer::PlayFx_MP() { UNBUILT(); }
void EntityPlayer::SetEquipItem(const std::array<_ITEM_DATA, 11>& items) { UNBUILT(); }
void EntityPlayer::UpdateEquipItem(const _CREATURE_PC& creaturePC) { UNBUILT(); }
eFACTION EntityPlayer::_faction() const { UNBUILT(); }
void EntityPlayer::Tick() { UNBUILT(); }
void EntityPlayer::MoveTick() { UNBUILT(); }
void EntityPlayer::MoveToPos(const Vec3& vDest) { UNBUILT(); }
void EntityPlayer::MoveTo(const _MOVE& move) { UNBUILT(); }
void EntityPlayer::CreatureHeal(const Held<_PACKET_BROADCAST_CREATURE_HEAL>& data) { UNBUILT(); }
void EntityPlayer::SetVisible(bool visible) { UNBUILT(); }
void EntityPlayer::GenderChange() { UNBUILT(); }
void EntityPlayer::SetSelectFx(bool bActive) { UNBUILT(); }
void EntityPlayer::Dispose() { UNBUILT(); }
void EntityPlayer::funcCharacterLoadAfterJob() { UNBUILT(); }
void EntityPlayer::moveExceptionCallBack(const Vec3& pos) { UNBUILT(); }
