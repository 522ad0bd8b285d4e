#pragma once

#include "core/MonoSingleton.h"

#include <map>
#include <string>
#include <vector>

class Entity;
struct FX_Data;

/// All effects that entities have fired.
class FxObjectManager : public MonoSingleton<FxObjectManager>
{
public:
    /// A copy of the effect, listed as one of the owner's. None without its template, or when the owner or the target is
    /// hidden. The owner may be none, and the target.
    Ref<GameObject> LoadFxObject(const FX_Data& data, const Ref<Entity>& owner, const Ref<Entity>& target);

    /// By the id of the entity; 0: nobody's.
    void AddObject(int32_t sID, const Ref<GameObject>& obj);
    /// And destroys it.
    void RemoveObject(int32_t sID, const Ref<GameObject>& obj);
    /// Forgets those that went with their scene.
    void ClearLoadingFx();

    std::map<int32_t, std::vector<Ref<GameObject>>> _fxObjectMgr;
};
