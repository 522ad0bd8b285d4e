/*
 * Keeps the current pickup in `present`. Creating one destroys its predecessor, then places the
 * new object by its table row and gives it a trigger sphere, whose contact with the player's
 * collider sends the request.
 */
#include "features/arena/ArenaBuffObj.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "engine/GameObject.h"
#include "engine/Layout.h"
#include "engine/Physics.h"
#include "net/protocol/packets/Arena.h"
#include "packets/PacketManager.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"
#include "world/EntityMyself.h"

static Ref<GameObject> present;

void ArenaBuffObj::CreateArenaBuffObj(int32_t buffid)
{
    DestroyArenaBuffObj();
    present = GameObject::create("ArenaBuffObj");
    present->add<ArenaBuffObj>()->SetBuffID(buffid);
}

void ArenaBuffObj::DestroyArenaBuffObj()
{
    if (present) present->destroy();
    present = nullptr;
}

void ArenaBuffObj::SetBuffID(int32_t id)
{
    const _TABLE_ARENA2_BUFF* const row = TableManager::instance()->mTableArena2Buff.Find(id);
    // An id without a table row leaves the object without effect and collider, so it cannot be
    // picked up.
    if (!row) return;
    buffID = id;
    object()->layer = LayerManager::PXCX;
    object()->setPosition({row->fCoordinateX, row->fCoordinateY, row->fCoordinateZ});
    const auto arrived = [this](const Held<ObjectTemplate>& effect) {
        if (effect) effect->make(object());
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(row->szbuff_fx, {this, arrived});
    const auto sphere = object()->add<SphereCollider>();
    sphere->radius = 1;
    sphere->isTrigger = true;
}

void ArenaBuffObj::triggerEntered(const Ref<Collider>& other)
{
    const auto own = ownCharacter();
    // Other colliders can enter the sphere too, but only that of the player's own character
    // counts. The pickup is not removed here.
    if (!own || other != own->colliderMine) return;
    packets().Send_reqGetArenaBuff([](const auto& reply) { return reply->nReturnCode; }, buffID);
}
