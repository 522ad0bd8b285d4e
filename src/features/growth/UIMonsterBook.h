#pragma once

#include "engine/ui/Table.h"
#include "features/growth/MonsterArea.h"
#include "features/growth/MonsterInfo.h"
#include "features/growth/UIPercentReward.h"

/// Panel of the monster book: the list of areas, and the monsters and progress rewards of the selected area.
class UIMonsterBook : public UIInternalBase
{
public:
    struct MonsterDada
    {
        int32_t areaCategory = 0;
        std::string name;
        int32_t cur = 0;           // sum of the monsters' levels
        std::vector<int32_t> list; // monster ids
        Ref<MonsterArea> monsterArea;
        float fPercent = 0; // part of the total levels, 0 to 1
    };
    std::vector<MonsterDada> dicAreaMonsters;
    int32_t curAreaCategory = 0; // selected area

    /// Creates the list of areas.
    void SetTable();
    /// Selects the area of the player's current zone. If the book does not contain that area, selects the area of the field
    /// zone that the player visited last, or else the first area.
    void UpdateAreaData();
    void UpdateAreaData(int32_t areaCategory);
    /// Updates the progress of all areas.
    void UpdatePercent();
    void UpdatePercentReward();
    /// Updates the displayed number of defeated monsters of the kind `bookID`.
    void UpdateAreaDataBook(int32_t bookID);
    /// Opens an overlay with the abilities that a monster gives the player, after it was registered or levelled up.
    void ShowRegistered(int32_t bookID);

    void OnClickAreaName();
    void OnCloseConfirmWindow() { registConfirmWindow->setActive(false); }
    void Send_ReqMonsterBookReward(int32_t nRewardIndex);

    Ref<UIPercentReward> uiPercentReward;
    Ref<Table> uiTableArea, uiTableMonster;
    Template<MonsterArea> baseMonsterArea;
    Template<MonsterInfo> baseMonsterInfo;
    Ref<GameObject> registConfirmWindow; // overlay
    Ref<MonsterInfo> confirmInfo;        // inside `registConfirmWindow`
    Ref<Button> btnConfirm;

    LAYOUT_FIELDS(uiPercentReward, uiTableArea, uiTableMonster, baseMonsterArea, baseMonsterInfo, registConfirmWindow,
                  confirmInfo, btnConfirm)
    LAYOUT_HANDLERS(On(btnConfirm, OnCloseConfirmWindow))

protected:
    void created() override;

private:
    MonsterDada* Find(int32_t areaCategory);
    Ref<MonsterInfo> Row(int32_t bookID) const;
};
