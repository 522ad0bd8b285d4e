/*
 * Combines quest type, party, activity, chat and windows into the answers that automatic questing
 * asks for.
 */
#include "features/quests/MaySetOut.h"

#include "features/quests/QuestManager.h"
#include "features/social/InterChatting.h"
#include "features/social/PartyManager.h"
#include "player/GameData.h"
#include "ui/Interruptions.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

bool goesOnAlone(const QuestInfo& quest)
{
    return !quest.isType(eQUESTTYPE::QUESTTYPE_EPIC) || !PartyManager::instance()->HasCompany();
}

bool isFree() { return ownCharacter() && mayInterrupt(anythingBut(PlayerActivity::Errand)); }

bool isHeldByWords()
{
    const auto windows = NGUIManager::instance();
    // A result holds the quest only for a player with company outside a dungeon; typing in the
    // chat holds it anywhere.
    const bool isResultNear = QuestManager::instance()->zoneClear || windows->IsLoadedActive(NGType::QuestResult) ||
                              windows->IsLoadedActive(NGType::QuestAZMessage);
    return InterChatting::Now() == InterChatting::Writes ||
           (isResultNear && PartyManager::instance()->HasCompany() && !GameData::Inst()->isInDungeon());
}
