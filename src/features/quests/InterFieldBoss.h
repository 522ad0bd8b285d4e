#pragma once

#include "features/quests/UIFieldBoss.h"
#include "ui/NGUIBehaviour.h"

/// The bosses that come to the open field at their hours.
class InterFieldBoss : public NGUIBehaviour
{
public:
    Ref<UIFieldBoss> uiFieldBoss;

    void OnClose(bool bBack) override;
    void Rejoined() override;

    int32_t GetAdventTableIndex(int32_t monsterID) const { return uiFieldBoss->GetAdventTableIndex(monsterID); }

    LAYOUT_FIELDS(uiFieldBoss)
};
