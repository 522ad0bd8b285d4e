#pragma once

#include "world/Entity.h"

class ObjectTemplate;

/// Model of a pet or another creature in a window. At most one such model is visible.
class EntityUINpc : public Entity
{
public:
    /// Loads a creature if necessary, and shows it as a child of `tr`. For a pet, `LoadingID` is the pet's id, and `level`
    /// selects the model for that level.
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
