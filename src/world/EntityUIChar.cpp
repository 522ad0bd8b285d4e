/*
 * Builds a separate model of a character for a window. The constructor starts the build from a
 * creature record; its callback applies the purchased effects, attaches the model to the latest
 * parent and then informs the caller. Without a record, the caller is informed at once and no
 * model exists.
 */
#include "world/EntityUIChar.h"

#include "world/EntityMgr.h"
#include "world/PlayerBuildChar.h"

namespace
{
Held<_CREATURE_PC> ownRecord()
{
    const auto entities = EntityMgr::Get();
    return entities && entities->_MyChar ? entities->_MyChar->info : nullptr;
}
} // namespace

EntityUIChar::EntityUIChar(const Ref<GameObject>& tr, Action _endCallback)
    : EntityUIChar(ownRecord(), tr, std::move(_endCallback))
{
}

EntityUIChar::EntityUIChar(const Held<_CREATURE_PC>& info, const Ref<GameObject>& tr, Action _endCallback) : parent_(tr)
{
    if (!info) {
        _endCallback();
        return;
    }
    _PBC->_info =
        info; // only for the figure: clothes that a window tries on must not change the character in the world
    auto built = [this, info, _endCallback] {
        isBuilt_ = true;
        UpdateEffectData(info->EffectData, true);
        UpdateParent(parent_);
        _endCallback();
    };
    _PBC->PlayerBuild({this, built}, true, {}, false);
    entityGO = _PBC->_Object;
    EntityMgr::instance()->TransformChildAdd(*this);
}

EntityUIChar::~EntityUIChar()
{
    if (entityGO) entityGO->destroy();
}

void EntityUIChar::UpdateParent(const Ref<GameObject>& parent)
{
    parent_ = parent;
    // The parent is stored even if this returns early, so a parent that is set during the build is
    // used when the build ends.
    if (!isBuilt_ || !parent || !entityGO) return;
    entityGO->setParent(parent, false);
    entityGO->setPosition({});
    entityGO->setRotation(Quat::euler({0, 180, 0}));
    entityGO->setScale({360, 360, 360});
    entityGO->setActive(true);
}

void EntityUIChar::SetVisible(bool visible)
{
    if (_PBC->_character) _PBC->_character->SetVisible(visible);
}
