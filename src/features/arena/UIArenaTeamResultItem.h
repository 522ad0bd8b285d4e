#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/arena/ArenaManager.h"

/// What one fighter has done in a match of the team arena.
class UIArenaTeamResultItem : public Component
{
public:
    Ref<Sprite> spriteJobIcon;
    Ref<Label> labelLevel, labelName, labelBattlePower, labelKill, labelDeath;
    Ref<ProgressBar> progressDamage; // his share in that of his team
    Ref<Sprite> spriteDamage;        // its colour
    Ref<Label> labelDamage;
    Ref<Button> buttonFriend;
    Ref<Widget> spriteMyInfo; // it is the player

    /// `give`, `get`: the damage that his team has dealt and taken.
    void SetData(const _ARENA_DATA& data, int32_t give, int32_t get, ArenaManager::TeamColor teamColor);
    /// What he has dealt, or else taken.
    void ChangeDamage(bool give);
    void OnClickFriend();

    LAYOUT_FIELDS(spriteJobIcon, labelLevel, labelName, labelBattlePower, labelKill, labelDeath, progressDamage,
                  spriteDamage, labelDamage, buttonFriend, spriteMyInfo)
    LAYOUT_HANDLERS(On(buttonFriend, OnClickFriend))

private:
    _ARENA_DATA arenaData;
    float giveDamage = 0, getDamage = 0;
};
