#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "features/quests/UIMainQuestListItem.h"
#include "features/quests/UIQuestPgItem.h"
#include "features/quests/UIQuestPopup.h"
#include "features/quests/UIQuestRewardItem.h"

class UIReposition;

/// Tab of the main quests. Shows the selected chapter: its zones with their quests, the progress, and the rewards.
class UIMainQuest : public UIInternalBase
{
public:
    Ref<Button> btnLeft, btnRight;
    Ref<Label> labelTitle;
    Ref<Texture> bgImage;
    std::array<Ref<GameObject>, 9> line; // connections between the points of the path
    std::array<Ref<UIQuestPgItem>, 10> progressItem;
    Ref<Table> uiTable;
    Template<UIMainQuestListItem> Item;
    Ref<ProgressBar> sliderReward;
    std::array<Ref<UIQuestRewardItem>, 2> rewarditem;
    Ref<UIQuestPopup> PopupWnd;

    int32_t nCurrentGroupID = 1;        // current chapter
    int32_t nMaxGroupCount = 0;         // number of chapters
    bool openCurrentClearQuest = false; // the next opening selects the chapter with the unclaimed reward

    void UpdateData();
    void rewardItemSet();
    /// Shows that a zone is completed, and opens the result window at a suitable moment.
    static Task ZoneClearNotify();

    void OnLeft();
    void OnRight();
    void ItemOnClick(); // expands or collapses a zone

    LAYOUT_FIELDS(btnLeft, btnRight, labelTitle, bgImage, line, progressItem, uiTable, Item, sliderReward, rewarditem,
                  PopupWnd)
    LAYOUT_HANDLERS(On(btnLeft, OnLeft), On(btnRight, OnRight))

protected:
    void created() override;
    void Opening() override;

private:
    void SelectCurrentGroup();
    void progressItemSet();
    static void OpenResultWindow();

    std::vector<Ref<UIMainQuestListItem>> _ItemList;
    Ref<UIReposition> uiReposition;
};
