#pragma once

#include "world/Entity.h"

class ObjectTemplate;

/// Model of a pet or another creature in windows. Only the one selected last is visible. EntityMgr keeps them for reuse.
class EntityUINpc : public Entity
{
public:
    /// Shows a creature below `tr` once it is loaded. `level`: for pets, whose levels have consecutive ids from `LoadingID` on.
    static void Show(int32_t LoadingID, const Ref<GameObject>& tr, int32_t level = 0);
    ~EntityUINpc() override;

private:
    void NpcUIBuild(int32_t LoadingID);
    void Arrived(const Held<ObjectTemplate>& look);
    void UpdateParent();

    Ref<GameObject> parent_;
    bool isLoading_ = false;
    int32_t nChangeType = 0;
    float _scale = 1, _height = 1;
};
