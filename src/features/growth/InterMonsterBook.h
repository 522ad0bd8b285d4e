#pragma once

#include "features/growth/UIMonsterBook.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Monster book window: after defeating enough monsters of a kind, the player registers it in the book or levels it up, which
/// adds abilities.
class InterMonsterBook : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 15;

    Ref<UITitlebar> uiTitlebar;
    Ref<UIMonsterBook> uiMonsterBook; // hidden until the server's reply

    void OnOpen() override;
    /// Opens the window for choosing the monster of a dungeon.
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
