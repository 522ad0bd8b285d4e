#pragma once

#include "core/SingletonBase.h"
#include "engine/Enum.h"
#include "engine/GameObject.h"

#include <map>

/// Falling particles around the camera: snow, petals and leaves. A scene can contain one object of each kind, with the name of
/// the psType value, such as "psSnow".
class ParticleFallingManager : public SingletonBase<ParticleFallingManager>
{
public:
    MEMBER_ENUM(psType, int32_t, psSnow, psFlowerLeaf, psFallenLeaf)

    /// Finds the falling particles of the scene, and starts them.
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
