#pragma once

#include "core/MonoSingleton.h"

#include <map>
#include <string>
#include <vector>

class Entity;
struct FX_Data;

/// Registry of visual effects. Its key is the entity id of the effect's owner, or 0 if the effect has no owner.
class FxObjectManager : public MonoSingleton<FxObjectManager>
{
public:
    /// Creates an effect, and registers it for its owner. Returns null if the effect's template is missing, if the owner or the
    /// target is hidden, or if there are too many effects. `owner` and `target` may be null.
    Ref<GameObject> LoadFxObject(const FX_Data& data, const Ref<Entity>& owner, const Ref<Entity>& target);

    /// Registers an effect for the entity with the id `sID`, or for no entity if that is 0.
    void AddObject(int32_t sID, const Ref<GameObject>& obj);
    /// Removes and destroys an effect.
    void RemoveObject(int32_t sID, const Ref<GameObject>& obj);
    /// Removes destroyed effects from the registry, such as those of an unloaded scene.
    void ClearLoadingFx();

    std::map<int32_t, std::vector<Ref<GameObject>>> _fxObjectMgr;
};
