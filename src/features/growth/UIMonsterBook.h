#pragma once

#include "engine/ui/Table.h"
#include "features/growth/MonsterArea.h"
#include "features/growth/MonsterInfo.h"
#include "features/growth/UIPercentReward.h"

/// The areas of the monster book, with the monsters of one of them, and with what the player gets for raising them all.
class UIMonsterBook : public UIInternalBase
{
public:
    struct MonsterDada
    {
        int32_t areaCategory = 0;
        std::string name;
        int32_t cur = 0;           // the levels of all its monsters
        std::vector<int32_t> list; // its monsters
        Ref<MonsterArea> monsterArea;
        float fPercent = 0; // of all levels, from 0 to 1
    };
    std::vector<MonsterDada> dicAreaMonsters;
    int32_t curAreaCategory = 0; // the one that shows

    /// Makes a row for each area.
    void SetTable();
    /// Shows the area where the player is, or was last.
    void UpdateAreaData();
    void UpdateAreaData(int32_t areaCategory);
    /// How far the player has come, everywhere.
    void UpdatePercent();
    void UpdatePercentReward();
    /// He has defeated one of these monsters.
    void UpdateAreaDataBook(int32_t bookID);
    /// He has registered or raised it: shows him what he has of it.
    void ShowRegistered(int32_t bookID);

    void OnClickAreaName();
    void OnCloseConfirmWindow() { registConfirmWindow->setActive(false); }
    void Send_ReqMonsterBookReward(int32_t nRewardIndex);

    Ref<UIPercentReward> uiPercentReward;
    Ref<Table> uiTableArea, uiTableMonster;
    Template<MonsterArea> baseMonsterArea;
    Template<MonsterInfo> baseMonsterInfo;
    Ref<GameObject> registConfirmWindow; // lies over the others
    Ref<MonsterInfo> confirmInfo;        // in it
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
