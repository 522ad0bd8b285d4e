#pragma once

#include "world/Entity.h"

class ObjectTemplate;

/// A pet, or somebody else of the world, as windows show him. Only the one that was chosen last shows. EntityMgr keeps
/// all, so that their models are there when they are chosen again.
class EntityUINpc : public Entity
{
public:
    /// Below `tr`, as soon as he is there. A pet looks by its level: those of one kind follow one another from
    /// `LoadingID` on.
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
