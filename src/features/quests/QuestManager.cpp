#include "features/quests/QuestManager.h"

void QuestManager::UpdateLanguage()
{
    for (const auto& quest : {_mainQeust, _subQeust, _weeklyQeust, _eventQeust})
        if (quest) quest->UpdateTexts();
    for (const QuestMap* quests : {&_dailyQeust, &_guildQeust, &_dungeonEnter})
        for (const auto& quest : quests->All()) quest->UpdateTexts();
}
