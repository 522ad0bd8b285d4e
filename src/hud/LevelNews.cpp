// Notifications about the player's progress: levels, experience and abilities.

#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "features/events/InterActivity.h"
#include "features/events/InterEvent.h"
#include "features/growth/InterSkillList.h"
#include "features/growth/SkillManager.h"
#include "features/quests/DungeonSkullAlarm.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "features/social/InterTeacher.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterMainStatus.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "packets/PacketDispatcher.h"
#include "player/GameData.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

namespace
{
// Refreshes what depends on the own level. Each lookup can come back empty, and that part is then
// skipped without holding up the others.
void showOwnLevel(int32_t level)
{
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) {
        // The sub item is refreshed only from level 30 on and while no sub quest is held: at 29
        // just the main item is updated, at 30 without a sub quest both are.
        if (level >= 30 && !QuestManager::instance()->hasSubQuest()) quests->UpdateSubItem();
        quests->UpdateMainItem();
    }
    if (const auto status = window<InterMainStatus>(NGType::MainStatus)) status->CheckNewContent(false);
    if (const auto activity = window<InterActivity>(NGType::Activity)) activity->PlayerLevelup();
    if (const auto alarm = DungeonSkullAlarm::Get()) alarm->CheckDungeonEnable();
    checkBadge(NGType::SkillList);
}
} // namespace

// The ID decides about the stored record and the windows. The search by ID further down has no
// such condition, so it handles whichever player has levelled up.
RECV(_PACKET_BROADCAST_PLAYER_LEVEL)
{
    const auto game = GameData::Inst();
    const auto entities = EntityMgr::instance();
    if (data->nCreatureID == game->SequenceID) {
        // The record is written before showOwnLevel() runs, so whatever is read from it there
        // already has the new level. It is kept up to date even while _MyChar is null.
        game->_UserData->nPoint[+ePOINT::LEVEL] = data->nLevel;
        game->_UserData->fAbility = data->fAbility;
        if (const auto own = entities->_MyChar) {
            if (own->info) own->info->nLevel = data->nLevel;
            own->UpdateAbility(data->fAbility);
            Analytics::LogEvent(Analytics::Event::LEVEL_UP,
                                {{Analytics::Param::LEVEL, data->nLevel}, {Analytics::Param::CHARACTER, own->Name}});
        }
        AppsFlyerSingleton::SendEventLevelup(data->nLevel);
        showOwnLevel(data->nLevel);
    }
    // Null for an unknown ID, and for an entity that is not a player.
    if (const auto entity = entities->FindID(data->nCreatureID).as<EntityPlayer>()) {
        if (entity->info) entity->info->nLevel = data->nLevel;
        entity->UpdateAbility(data->fAbility);
        entity->LevelUp(); // restores health and mana
    }
    return 0;
}

RECV(_PACKET_BROADCAST_PLAYER_EXP)
{
    // Has to come before llExp is overwritten: during this call the record still holds the old
    // experience.
    InterMainStatus::UpdateExpAcquire(data->llExp);
    _USER_DATA& user = *GameData::Inst()->_UserData;
    user.llExp = data->llExp;
    // Captures the record by reference, so that the same lambda reads the old pair before the copy
    // and the new pair after it. A change from (3, 5) to (3, 6) marks the event as new; an equal
    // pair does not.
    const auto coins = [&user] {
        return std::pair(user.nPoint[+ePOINT::LUCKYCOIN], user.nPoint[+ePOINT::ROULETTEPOINT2]);
    };
    const auto before = coins();
    user.nPoint = data->nPoint;
    if (coins() != before) InterEvent::MarkNew();
    const auto own = EntityMgr::instance()->_MyChar;
    if (own && own->info) own->info->nLevel = data->nPoint[+ePOINT::LEVEL];
    if (const auto status = window<InterMainStatus>(NGType::MainStatus)) status->UpdateAttackMode();
    return 0;
}

RECV(_PACKET_BROADCAST_PLAYER_ABILITY)
{
    if (const auto own = EntityMgr::instance()->_MyChar) {
        own->UpdateAbility(data->fAbility);
        GameData::Inst()->UpdateMyCreaturePC(own->info, false);
    }
    GameData::Inst()->_UserData->fAbility = data->fAbility;
    return 0;
}

RECV(_PACKET_SEND_ABILITY_UPDATE, News::FromLogin)
{
    if (!PacketDispatcher::hasUserRecord()) return 0;
    const auto game = GameData::Inst();
    const auto own = EntityMgr::instance()->_MyChar;
    const auto coolTime = +eABILITY::COOLTIME_REDUCE;
    // Must be worked out before the record takes over the new abilities below. Afterwards both
    // sides would be equal and the cool times in the windows would never be refreshed.
    const bool coolTimesChange = game->_UserData->fAbility[coolTime] != data->fAbility[coolTime];
    if (own) {
        own->UpdateAbility(data->fAbility);
        // False means that the equipment is unchanged. The windows follow later, as GameData
        // limits how often it passes the record on.
        game->UpdateMyCreaturePC(own->info, false);
    }
    game->_UserData->fAbility = data->fAbility;
    SkillManager::instance()->UpdatePassiveLevelUp(true); // socketed stones can expire
    if (own && coolTimesChange) {
        if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->UpdateEquipSkill();
        if (const auto skills = window<InterSkillList>(NGType::SkillList))
            skills->uiSkillActiveList->UpdateCoolTimeData();
    }
    if (const auto teacher = shownWindow<InterTeacher>(NGType::Teacher)) teacher->RefreshList({});
    return 0;
}
