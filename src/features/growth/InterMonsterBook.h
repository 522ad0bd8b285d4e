#pragma once

#include "features/growth/UIMonsterBook.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The monster book: who hunts many of a kind registers it, and becomes stronger by it.
class InterMonsterBook : public NGUIBehaviour
{
public:
    static constexpr int32_t ContentLimit = 15;

    Ref<UITitlebar> uiTitlebar;
    Ref<UIMonsterBook> uiMonsterBook; // hidden until the server has told what there is

    void OnOpen() override;
    /// To choose the monster of a dungeon.
    void OnOpenDungeon();
    void Rejoined() override;
    void OnClose(bool bBack) override;
    void CheckNewContent(bool update) override;

    /// How many monsters can be registered or raised; the action hears of each.
    static int32_t GetLevelUpList(const std::function<void(int32_t area, int32_t monster)>& actionLevelUp = {});
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);

    LAYOUT_FIELDS(uiTitlebar, uiMonsterBook)

protected:
    void started() override;

private:
    void OnOpen(bool checkLimit);
    void Load();
};
