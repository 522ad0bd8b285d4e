#pragma once

#include "world/BaseCharBuildInfo.h"

/// The figure of a kind of character that the player can create, dressed as a hero.
class CreateBuildChar : public BaseCharBuildInfo
{
public:
    /// Makes it at once; see CharacterBuild.
    CreateBuildChar(eCLASS wclass, eGENDER gender, eFACTION faction, Action done);

protected:
    void OnCharacterLoadCompleted(const Ref<GameObject>& node) override;
};
