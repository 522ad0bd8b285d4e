#pragma once

#include "world/EntityPlayer.h"

/// Character model in a window, outside the zone.
class EntityUIChar : public EntityPlayer
{
public:
    /// Loads the player's character, and shows it as a child of `tr`. `_endCallback` runs after that, or immediately if there
    /// is no character.
    explicit EntityUIChar(const Ref<GameObject>& tr = {}, Action _endCallback = {});
    EntityUIChar(const Held<_CREATURE_PC>& info, const Ref<GameObject>& tr, Action _endCallback);
    ~EntityUIChar() override;

    void UpdateParent(const Ref<GameObject>& parent);
    void SetVisible(bool visible) override;

private:
    Ref<GameObject> parent_;
    bool isBuilt_ = false;
};
