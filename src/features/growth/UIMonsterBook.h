#pragma once

#include "engine/ui/Table.h"
#include "features/growth/MonsterArea.h"
#include "features/growth/MonsterInfo.h"
#include "features/growth/UIPercentReward.h"

/// Panel of the monster book: list of areas, monsters of the selected area, and rewards for total progress.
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
    /// Selects the player's current or last area, or else the first one.
    void UpdateAreaData();
    void UpdateAreaData(int32_t areaCategory);
    /// Updates the progress of all areas.
    void UpdatePercent();
    void UpdatePercentReward();
    /// Updates the number of defeated monsters of a kind.
    void UpdateAreaDataBook(int32_t bookID);
    /// Shows the abilities of a monster that has just been registered or levelled up.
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
