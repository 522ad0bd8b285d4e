#pragma once

#include "world/BaseCharBuildInfo.h"

struct _CREATURE_PC;

/// The figure of a player in the world, or of one in a window. Its owner sets the record and the animation manager first,
/// and destroys `_Object`.
class PlayerBuildChar : public BaseCharBuildInfo
{
public:
    Held<_CREATURE_PC> _info;
    Ref<GameObject> _Object_child; // the class node

    /// `uiNodeLoadDone` is for windows, and runs right after the callback. See CharacterBuild.
    void PlayerBuild(Action callback, bool bIsUI, Action uiNodeLoadDone, bool bLowLevel);
    void CharacterBuild(Action callback) override;
    void GenderChange(const Held<_CREATURE_PC>& pcinfo);
    /// In a window: looks like this record from now on.
    void UpdateBaseInfo(const Held<_CREATURE_PC>& info);

protected:
    void OnCharacterLoadCompleted(const Ref<GameObject>& node) override;

private:
    void UICharacterBuild(Action callback);
    void TakeLook(); // of the record
};
