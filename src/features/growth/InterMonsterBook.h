#pragma once

#include "features/growth/UIMonsterBook.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Monster book window: registers and levels up kinds of monsters that the player has defeated often enough. Their levels add
/// abilities to the character.
class InterMonsterBook : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 15;

    Ref<UITitlebar> uiTitlebar;
    Ref<UIMonsterBook> uiMonsterBook; // hidden until the server's reply

    void OnOpen() override;
    /// Opens the book so that the player can choose which monster appears in the hunting ground.
    void OnOpenDungeon();
    void Rejoined() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    /// Returns how many monsters can be registered or levelled up, and calls `actionLevelUp` for each.
    static int32_t GetLevelUpList(const std::function<void(int32_t area, int32_t monster)>& actionLevelUp = {});
    /// Reports whether a monster can be registered or levelled up.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiMonsterBook)

protected:
    void started() override;

private:
    void OnOpen(bool checkLimit);
    void Load();
};
