#pragma once

#include "world/EntityPlayer.h"

/// A player's character as windows show it. It is in no zone.
class EntityUIChar : public EntityPlayer
{
public:
    /// Of the own character. It shows below `tr`, as soon as it is there; `_endCallback` runs then, also when it has no
    /// figure.
    explicit EntityUIChar(const Ref<GameObject>& tr = {}, Action _endCallback = {});
    EntityUIChar(const Held<_CREATURE_PC>& info, const Ref<GameObject>& tr, Action _endCallback);
    ~EntityUIChar() override;

    void UpdateParent(const Ref<GameObject>& parent);
    void SetVisible(bool visible) override;

private:
    Ref<GameObject> parent_;
    bool isBuilt_ = false;
};
