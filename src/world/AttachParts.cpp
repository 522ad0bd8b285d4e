/*
 * Moves the parts of a figure directly under its root, binds them to the skeleton and replaces the
 * weapon, once per request.
 */
#include "world/AttachParts.h"

#include "engine/LayoutBuilder.h"
#include "engine/Skeleton.h"
#include "world/PartsInfo.h"

namespace
{
COMPONENT(AttachParts)
}

void AttachParts::updated()
{
    if (std::exchange(attach, false)) Attach();
}

void AttachParts::Attach()
{
    const Ref<Skeleton> bones = object()->getBelow<Skeleton>();
    for (const auto& part : object()->getAllBelow<PartsInfo>()) {
        part->object()->setParent(object(), false);
        part->object()->setPosition({});
        part->Bind(bones);
    }
    if (equipWeapon) equipWeapon->destroy();
    equipWeapon = nullptr;
    // The old weapon is gone by now. Without a skeleton there is no bone to hold a new one.
    if (weapon.empty() || !bones) return;
    const bool isArcher = object()->name.find("PC_A_NODE") != std::string::npos;
    equipWeapon = Layouts::make(weapon, bones->bone(isArcher ? "dummy_weapon02" : "dummy_weapon"));
}
