#pragma once

#include "world/BaseCharBuildInfo.h"

struct _CREATURE_PC;

/// Character model of a player, in the world or in a window. The owner must set `_info` and `_animationMgr` before building,
/// and must destroy `_Object` at the end.
class PlayerBuildChar : public BaseCharBuildInfo
{
public:
    Held<_CREATURE_PC> _info;
    Ref<GameObject> _Object_child; // class node

    /// Creates the figure, for a window of the interface if `bIsUI` is set, otherwise for the world. Runs `callback` when the
    /// skeleton has loaded or failed to load, and then, only for a window, `uiNodeLoadDone`.
    void PlayerBuild(Action callback, bool bIsUI, Action uiNodeLoadDone, bool bLowLevel);
    void CharacterBuild(Action callback) override;
    void GenderChange(const Held<_CREATURE_PC>& pcinfo);
    /// Changes a figure in a window to match a record.
    void UpdateBaseInfo(const Held<_CREATURE_PC>& info);

protected:
    void OnCharacterLoadCompleted(const Ref<GameObject>& node) override;

private:
    void UICharacterBuild(Action callback);
    void TakeLook(); // from the record
};
