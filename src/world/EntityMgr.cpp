#include "world/EntityMgr.h"

#include "core/GameMain.h"
#include "engine/StackTrace.h"
#include "net/protocol/records/Creatures.h"
#include "player/GameData.h"
#include "world/EntityUINpc.h"
#include "world/PlayerBuildChar.h"
#include "world/SceneChanger.h"

/// Nobody has a body yet: the own character only arrives.
void EntityMgr::InsertPlayer(const Held<_CREATURE_PC>& data, bool arenaPlayer)
{
    const auto game = GameData::Inst();
    if (data->nSequenceID == game->SequenceID) {
        std::exchange(loadMyCharComplete, {})();
        if (game->gamemain) game->gamemain->SetFollowCameraObject({});
        game->isFirstZoneEntering = false;
        SceneChanger::Inst()->loadingDone = true;
    }
    UNBUILT();
}

Ref<Entity> EntityMgr::FindID(int32_t id) const { UNBUILT(); }
Ref<Entity> EntityMgr::FindTblID(int32_t id) const { UNBUILT(); }
Ref<Entity> EntityMgr::GetEntityFromNPC_ID(int32_t id) const { UNBUILT(); }
bool EntityMgr::CheckNotNullNPC(int32_t id) const { UNBUILT(); }
Ref<EntityPlayer> EntityMgr::FindPlayer(uint32_t playerID) const { UNBUILT(); }
void EntityMgr::SendReqCreatureInfo(int32_t sequenceID, const _MOVE& move, Vantor::Enum::eCREATURETYPE type)
{
    UNBUILT();
}
void EntityMgr::InsertNPC(const Held<_CREATURE_NPC>& data) { UNBUILT(); }
void EntityMgr::InsertNPC(int32_t sequenceID, int32_t creatureID) { UNBUILT(); }
void EntityMgr::Loaded(Entity& entity) { UNBUILT(); }
void EntityMgr::DeleteEntity(int32_t id) { UNBUILT(); }
void EntityMgr::RemoveAll() { UNBUILT(); }
void EntityMgr::DeleteMyChar() { UNBUILT(); }
void EntityMgr::ChangeID(int32_t oldID, int32_t newID) { UNBUILT(); }
void EntityMgr::UpdateCostumeFX() { UNBUILT(); }
void EntityMgr::ShowEntityText(bool show) { UNBUILT(); }
void EntityMgr::UpdateLanguage() { UNBUILT(); }
void EntityMgr::UpdateButcherPoint(int32_t playerID, int32_t point) { UNBUILT(); }

// ---- Models in windows

void EntityMgr::makeUICharacter(const Ref<GameObject>& tr, Action done)
{
    ownUICharacter_ = std::make_unique<EntityUIChar>(tr, std::move(done));
    uiCharacter = ownUICharacter_.get();
}

void EntityMgr::uiCharacterAttach(const Ref<GameObject>& tr)
{
    if (!_MyChar) return;
    if (hasUICharacter())
        uiCharacter->UpdateParent(tr);
    else
        makeUICharacter(tr, {});
}

void EntityMgr::LoadUICharacter(Action LoadDone)
{
    if (hasUICharacter()) return LoadDone();
    makeUICharacter({}, std::move(LoadDone));
}

void EntityMgr::UIPlayerUpdate()
{
    if (!hasUICharacter() || !_MyChar) return;
    const _CREATURE_PC& own = *_MyChar->info;
    uiCharacter->_PBC->FaceLoad(own.eGrade);
    uiCharacter->_PBC->UserEquipment(own.EquipItem, own.EquipCostume, own.nHideCostume);
}

void EntityMgr::UpdateUICharacter(const Held<_CREATURE_PC>& info, Action actionComplete)
{
    if (!hasUICharacter() || !info) return actionComplete();
    uiCharacter->_PBC->UpdateBaseInfo(info);
    uiCharacter->UpdateEffectData(info->EffectData, true);
    startTask(WaitForUICharacter(std::move(actionComplete)));
}

Task EntityMgr::WaitForUICharacter(Action actionComplete)
{
    co_await Until([this] { return !hasUICharacter() || uiCharacter->_PBC->loadUserEquipComplete(); });
    actionComplete();
}

void EntityMgr::TransformChildAdd(const Entity& entity)
{
    const std::string kind = typeName(typeid(entity));
    auto holder = object()->find(kind);
    if (!holder) holder = GameObject::create(kind, object());
    entity.entityGO->setParent(holder, false);
}
