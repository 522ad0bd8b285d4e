#pragma once

#include "world/EntityPlayer.h"

/// Character model in a window, outside the zone.
class EntityUIChar : public EntityPlayer
{
public:
    /// Shows the player's character below `tr` once it is loaded. `_endCallback` runs then, or at once without a record.
    explicit EntityUIChar(const Ref<GameObject>& tr = {}, Action _endCallback = {});
    EntityUIChar(const Held<_CREATURE_PC>& info, const Ref<GameObject>& tr, Action _endCallback);
    ~EntityUIChar() override;

    void UpdateParent(const Ref<GameObject>& parent);
    void SetVisible(bool visible) override;

private:
    Ref<GameObject> parent_;
    bool isBuilt_ = false;
};
