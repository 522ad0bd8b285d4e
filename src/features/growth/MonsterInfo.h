#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "ui/NameValue.h"
#include "ui/UIInternalBase.h"

struct _ABILITY_INFO;
struct _TABLE_MonsterBook;

/// A monster of the book: how far the player has raised it, what that gives him, and the way to it.
class MonsterInfo : public UIInternalBase
{
public:
    /// The player chooses the monster of a dungeon.
    static inline bool Dungeon = false;
    /// By the layout: it has just been raised, and shows only what the player has of it now.
    bool isConfirmWindow = false;

    void SetData(int32_t nBookID);
    /// The player has defeated another one.
    void UpdateCount();
    int32_t MonsterID() const; // or 0

    void OnRegist();
    void OnPosition();
    void OnEnterDungeon();

    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelLevel;
    Opt<ProgressBar> sliderJungsu; // those defeated for the next level
    Opt<Label> labelJungsu;
    std::array<Ref<NameValue>, 3> abilityInfo; // now, and on the next level
    Opt<Sprite> completeStamp;
    Opt<Button> buttonRegist, buttonPosition, buttonDungeon;

    LAYOUT_FIELDS(isConfirmWindow, spriteIcon, labelName, labelLevel, sliderJungsu, labelJungsu, abilityInfo,
                  completeStamp, buttonRegist, buttonPosition, buttonDungeon)
    LAYOUT_HANDLERS(On(buttonRegist, OnRegist), On(buttonPosition, OnPosition), On(buttonDungeon, OnEnterDungeon))

private:
    void ShowAbilities(const _ABILITY_INFO* now, const _ABILITY_INFO* next);
    void ShowButtons();
    bool IsTooStrong() const;

    const _TABLE_MonsterBook* tbl = nullptr;
    uint32_t maxValue = 0;    // to be defeated for the next level
    int32_t monsterLevel = 0; // of the creature
};
