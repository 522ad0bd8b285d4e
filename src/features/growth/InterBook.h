#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Menu of the collections: monster, item and costume book.
class InterBook : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<Button> btnMonsterBook, btnItemBook, btnCostumeBook;
    Opt<GameObject> goLockCloth; // covers the costume button

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    /// Adds the reward of a collection to the player's record.
    static void TakeReward(const struct _REWARD_DATA& rewardData);

    void OnMonsterBook();
    void OnItemBook();
    void OnCostumeBook();

    LAYOUT_FIELDS(uiTitlebar, btnMonsterBook, btnItemBook, btnCostumeBook, goLockCloth)
    LAYOUT_HANDLERS(On(btnMonsterBook, OnMonsterBook), On(btnItemBook, OnItemBook), On(btnCostumeBook, OnCostumeBook))

protected:
    void started() override;
};
