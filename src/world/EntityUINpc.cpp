/*
 * Shows one creature model at a time in a window, and keeps one entry per creature id for reuse.
 * Show() marks the wanted entry, then either displays its model or starts an asynchronous load
 * that ends in Arrived(). UpdateParent() swaps the visible model through a reference shared in
 * EntityMgr.
 */
#include "world/EntityUINpc.h"

#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/TagManager.h"
#include "engine/Layout.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"

void EntityUINpc::Show(int32_t LoadingID, const Ref<GameObject>& tr, int32_t level)
{
    // Levels have consecutive ids: pet 1200 at level 3 gives 1202. Levels 0 and 1 keep the id.
    if (level > 0) LoadingID += level - 1;
    const auto entities = EntityMgr::instance();
    auto& npc = entities->_UINpcList[LoadingID];
    if (!npc) npc = std::make_shared<EntityUINpc>();
    npc->parent_ = tr;
    entities->_UINpcWanted = npc.get();
    if (npc->entityGO)
        npc->UpdateParent();
    else if (!npc->isLoading_) // not loaded yet, failed, or destroyed with its window
        npc->NpcUIBuild(LoadingID);
}

EntityUINpc::~EntityUINpc()
{
    if (entityGO) entityGO->destroy();
}

void EntityUINpc::NpcUIBuild(int32_t LoadingID)
{
    TableManager* const tables = TableManager::instance();
    const _TABLE_CREATURE* const creature = tables->mTableCreature.Find(LoadingID);
    // An unknown id still goes through Arrived(), which hides the model shown before.
    if (!creature) return Arrived(nullptr);
    nChangeType = creature->dwChangeType;
    // The pet's row has the id of its first level: 1202 / 10 * 10 = 1200.
    if (const _TABLE_Pet* const pet = tables->mTablePet.TryGetValue(LoadingID / 10 * 10)) {
        _scale = pet->fui_size;
        _height = pet->fui_height;
    }
    isLoading_ = true;
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(creature->szMonsterLook + ".prefab",
                                                           {this, &EntityUINpc::Arrived});
}

void EntityUINpc::Arrived(const Held<ObjectTemplate>& look)
{
    isLoading_ = false;
    const auto entities = EntityMgr::instance();
    if (look) {
        entityGO = look->make();
        entityGO->setActive(false);
        entityGO->tag = TagManager::NPC;
        for (const auto& part : entityGO->getAllBelow<Component>(true)) part->object()->layer = LayerManager::NGUI;
        entities->TransformChildAdd(*this);
    }
    // Another creature may have been requested during the load. This model then stays hidden,
    // ready for a later Show().
    if (entities->_UINpcWanted.get() == this) UpdateParent();
}

void EntityUINpc::UpdateParent()
{
    Ref<GameObject>& shown = EntityMgr::instance()->_UINpcEntityGo;
    if (shown) shown->setActive(false);
    shown = entityGO;
    if (!entityGO || !parent_) return;
    entityGO->setParent(parent_, false);
    entityGO->setPosition({-35, (_height - 2) * 200, 300});
    entityGO->setRotation(Quat::euler({0, nChangeType == 2 ? 140.0f : 180.0f, 0}));
    entityGO->setScale(Vec3(1, 1, 1) * (230 * _scale));
    entityGO->setActive(true);
}
