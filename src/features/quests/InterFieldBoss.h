#pragma once

#include "features/quests/UIFieldBoss.h"
#include "ui/NGUIBehaviour.h"

/// Window with the field bosses and their spawn times.
class InterFieldBoss : public NGUIBehaviour
{
public:
    Ref<UIFieldBoss> uiFieldBoss;

    void OnClose(bool bBack) override;
    void Rejoined() override;

    int32_t GetAdventTableIndex(int32_t monsterID) const { return uiFieldBoss->GetAdventTableIndex(monsterID); }

    LAYOUT_FIELDS(uiFieldBoss)
};
