#pragma once

#include "core/SingletonBase.h"
#include "engine/Enum.h"
#include "engine/GameObject.h"

#include <map>

/// Snow, petals and leaves, which fall around the camera. Scenes have them as objects of these names.
class ParticleFallingManager : public SingletonBase<ParticleFallingManager>
{
public:
    MEMBER_ENUM(psType, int32_t, psSnow, psFlowerLeaf, psFallenLeaf)

    /// Those of the scene, all of which begin to fall.
    void Set();
    void psPlay(psType type);
    void psStop(psType type);

protected:
    void afterUpdated() override;
    Priority priority() const override { return Priority::Effects; }

private:
    struct psData
    {
        Ref<GameObject> psGO;
        bool isPlay = false;
    };
    std::map<psType, psData> psDataList;
};
