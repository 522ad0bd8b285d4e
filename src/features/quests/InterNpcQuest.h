#pragma once

#include "engine/Slots.h"
#include "engine/Unbuilt.h"
#include "features/quests/QuestInfo.h"
#include "ui/NGUIBehaviour.h"

/// Somebody offers a quest, or its reward.
class InterNpcQuest : public NGUIBehaviour
{
public:
    using NGUIBehaviour::OnOpen;
    void OnOpen(const Held<QuestInfo>& questdata) { UNBUILT(); }
};
