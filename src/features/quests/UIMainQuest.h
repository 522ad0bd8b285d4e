#pragma once

#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "engine/ui/Texture.h"
#include "features/quests/UIMainQuestListItem.h"
#include "features/quests/UIQuestPgItem.h"
#include "features/quests/UIQuestPopup.h"
#include "features/quests/UIQuestRewardItem.h"

class UIReposition;

/// The main quests, a chapter at a time: its zones in a list and as points on the way, and what there is to gain.
class UIMainQuest : public UIInternalBase
{
public:
    Ref<Button> btnLeft, btnRight;
    Ref<Label> labelTitle;
    Ref<Texture> bgImage;
    std::array<Ref<GameObject>, 9> line; // from each point to the next
    std::array<Ref<UIQuestPgItem>, 10> progressItem;
    Ref<Table> uiTable;
    Template<UIMainQuestListItem> Item;
    Ref<ProgressBar> sliderReward;
    std::array<Ref<UIQuestRewardItem>, 2> rewarditem;
    Ref<UIQuestPopup> PopupWnd;

    int32_t nCurrentGroupID = 1;        // the chapter
    int32_t nMaxGroupCount = 0;         // of chapters
    bool openCurrentClearQuest = false; // the next time with the chapter whose reward waits

    void UpdateData();
    void rewardItemSet();
    /// A zone is done: tells so, and leads to its reward when nothing else holds the player. He may use a page, talk, or enter
    /// another zone, and the next quest may bring a tutorial, whose controls the reward would cover.
    static Task ZoneClearNotify();

    void OnLeft();
    void OnRight();
    void ItemOnClick(); // a zone opens or closes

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
