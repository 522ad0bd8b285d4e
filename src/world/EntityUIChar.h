#pragma once

#include "world/EntityPlayer.h"

/// Character model in a window, outside the zone.
class EntityUIChar : public EntityPlayer
{
public:
    /// Loads the player's character, and then runs `_endCallback`. Runs it immediately if there is no character. `tr`: parent
    /// of the model, which stays hidden without one.
    explicit EntityUIChar(const Ref<GameObject>& tr = {}, Action _endCallback = {});
    EntityUIChar(const Held<_CREATURE_PC>& info, const Ref<GameObject>& tr, Action _endCallback);
    ~EntityUIChar() override;

    void UpdateParent(const Ref<GameObject>& parent);
    void SetVisible(bool visible) override;

private:
    Ref<GameObject> parent_;
    bool isBuilt_ = false;
};
