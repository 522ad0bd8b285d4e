#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "ui/NameValue.h"
#include "ui/UIInternalBase.h"

struct _ABILITY_INFO;
struct _TABLE_MonsterBook;

/// List item of a monster in the monster book: level, abilities, and a button that leads to the monster.
class MonsterInfo : public UIInternalBase
{
public:
    /// True while the player chooses the monster of a dungeon.
    static inline bool Dungeon = false;
    /// Set by the layout: shows only the current abilities, after the monster was registered or levelled up.
    bool isConfirmWindow = false;

    void SetData(int32_t nBookID);
    /// Updates the number of defeated monsters, and the button for registering or levelling up the monster.
    void UpdateCount();
    int32_t MonsterID() const; // 0: none

    void OnRegist();
    void OnPosition();
    void OnEnterDungeon();

    Opt<Sprite> spriteIcon;
    Opt<Label> labelName, labelLevel;
    Opt<ProgressBar> sliderJungsu; // progress to the next level: defeated monsters
    Opt<Label> labelJungsu;
    std::array<Ref<NameValue>, 3> abilityInfo; // current and next level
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
    uint32_t maxValue = 0;    // defeated monsters needed for the next level
    int32_t monsterLevel = 0; // level of the creature
};
