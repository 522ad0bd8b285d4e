#include "world/EquipFxPos.h"

#include "engine/Animator.h"
#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(EquipFxPos)
}

void EquipFxPos::afterUpdated()
{
    if (!bone_) findBone();
    if (!bone_) return;
    if (const auto bones = bone_->getAbove<Skeleton>()) bones->show();
    object()->setWorldPosition(bone_->worldPosition());
    object()->setWorldRotation(bone_->worldRotation());
}

/// Finds the bone that the effect follows, in the skeleton of the character that wears the equipment.
void EquipFxPos::findBone()
{
    const auto part = object()->parent(), wearer = part ? part->parent() : nullptr;
    const auto animator = wearer ? wearer->getBelow<Animator>() : nullptr;
    const auto bones = animator ? animator->object()->get<Skeleton>() : nullptr;
    if (!bones) return;
    bone_ = bones->bone(baseBone);
    if (!bone_) bone_ = bones->bone("Bip01");
}
