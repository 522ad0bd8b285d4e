#include "features/growth/UIPetObj.h"

#include "combat/RenderTextureMng.h"
#include "engine/LayoutBuilder.h"

namespace
{
COMPONENT(UIPetObj)
}

void UIPetObj::created()
{
    targetTexture = RenderTextureMng::Inst()->CreateRenderTexture(1070, 550, 16, RenderTextureFormat::ARGB32);
    cameraModel->target = targetTexture;
}
