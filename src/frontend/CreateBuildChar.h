#pragma once

#include "world/BaseCharBuildInfo.h"

/// Preview figure for character creation, in advanced equipment.
class CreateBuildChar : public BaseCharBuildInfo
{
public:
    /// Starts loading the figure; see CharacterBuild.
    CreateBuildChar(eCLASS wclass, eGENDER gender, eFACTION faction, Action done);

protected:
    void OnCharacterLoadCompleted(const Ref<GameObject>& node) override;
};
