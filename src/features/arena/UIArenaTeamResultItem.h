#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"
#include "features/arena/ArenaManager.h"

/// List item with the statistics of a fighter after a match of the team arena.
class UIArenaTeamResultItem : public Component
{
public:
    Ref<Sprite> spriteJobIcon;
    Ref<Label> labelLevel, labelName, labelBattlePower, labelKill, labelDeath;
    Ref<ProgressBar> progressDamage; // part of the team's damage
    Ref<Sprite> spriteDamage;        // bar of `progressDamage`
    Ref<Label> labelDamage;
    Ref<Button> buttonFriend;
    Ref<Widget> spriteMyInfo; // marks the player

    /// Shows a fighter. `give`, `get`: damage dealt and taken by the whole team.
    void SetData(const _ARENA_DATA& data, int32_t give, int32_t get, ArenaManager::TeamColor teamColor);
    /// Shows the damage dealt, or the damage taken.
    void ChangeDamage(bool give);
    void OnClickFriend();

    LAYOUT_FIELDS(spriteJobIcon, labelLevel, labelName, labelBattlePower, labelKill, labelDeath, progressDamage,
                  spriteDamage, labelDamage, buttonFriend, spriteMyInfo)
    LAYOUT_HANDLERS(On(buttonFriend, OnClickFriend))

private:
    _ARENA_DATA arenaData;
    float giveDamage = 0, getDamage = 0;
};
