#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/ProgressBar.h"
#include "ui/NameValue.h"
#include "ui/UIInternalBase.h"

struct _ABILITY_INFO;
struct _TABLE_MonsterBook;

/// Widget of a monster in the monster book, with its level in the book and the abilities that it adds.
class MonsterInfo : public UIInternalBase
{
public:
    /// Selects the buttons of new list items. True: the button for hunting the monster in a private dungeon; false: the buttons
    /// for registering and finding the monster.
    static inline bool Dungeon = false;
    /// Whether the widget reports a completed registration or level-up. If so, it omits the abilities of the next level.
    bool isConfirmWindow = false;

    void SetData(int32_t nBookID);
    /// Refreshes the progress to the next level, and the button for registering or levelling up the monster.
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
