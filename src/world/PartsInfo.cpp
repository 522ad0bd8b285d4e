/*
 * Gives the models found below the part's object one common skeleton to follow.
 */
#include "world/PartsInfo.h"

#include "engine/LayoutBuilder.h"
#include "engine/Model.h"
#include "engine/Skeleton.h"

namespace
{
COMPONENT(PartsInfo)
}

void PartsInfo::Bind(const Ref<Skeleton>& bones)
{
    for (const auto& model : object()->getAllBelow<Model>(true)) model->skeleton = bones;
}
