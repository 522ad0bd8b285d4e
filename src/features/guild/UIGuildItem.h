/*
 * Declares the list item that shows one guild and lets the player view or join it.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "features/guild/GuildData.h"
#include "ui/UIInternalBase.h"

/// List item of a guild in the search.
class UIGuildItem : public UIInternalBase
{
public:
    Ref<Sprite> sprite;
    Ref<Label> labelName, labelGrade, labelJoinType, labelCount;
    Ref<Button> btnJoin, btnInfo;
    // Own copy of the guild shown; the button handlers read it, so SetData has to come first.
    Munpa _munfa;

    void SetData(Munpa info);

    LAYOUT_FIELDS(sprite, labelName, labelGrade, labelJoinType, labelCount, btnJoin, btnInfo)
    LAYOUT_HANDLERS(On(btnJoin, OnJoin), On(btnInfo, OnInfo))

private:
    void OnInfo();
    void OnJoin();
    void ReqJoinMunpa();
};
