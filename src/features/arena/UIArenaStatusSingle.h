#pragma once

#include "features/arena/UIArenaStatusItem.h"

/// Status panel of the single arena: both fighters and the remaining time.
class UIArenaStatusSingle : public UIInternalBase
{
public:
    std::array<Ref<UIArenaStatusItem>, 2> arenaStatusItems;
    Ref<Label> labelTime;

    void SetData(const Ref<EntityPlayer>& player1, const Ref<EntityPlayer>& player2);
    void SetTime(int32_t time);

    LAYOUT_FIELDS(arenaStatusItems, labelTime)

protected:
    void created() override { labelTime->setText(""); }
    void afterUpdated() override;

private:
    double lastUpdate = 0;
};
