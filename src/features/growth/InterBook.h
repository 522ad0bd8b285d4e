#pragma once

#include "engine/ui/Button.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The way to all collections.
class InterBook : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<Button> btnMonsterBook, btnItemBook, btnCostumeBook;
    Opt<GameObject> goLockCloth; // over the last one

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    /// Adds what a book gives to what the player has, and tells him.
    static void TakeReward(const struct _REWARD_DATA& rewardData);

    void OnMonsterBook();
    void OnItemBook();
    void OnCostumeBook();

    LAYOUT_FIELDS(uiTitlebar, btnMonsterBook, btnItemBook, btnCostumeBook, goLockCloth)
    LAYOUT_HANDLERS(On(btnMonsterBook, OnMonsterBook), On(btnItemBook, OnItemBook), On(btnCostumeBook, OnCostumeBook))

protected:
    void started() override;
};
