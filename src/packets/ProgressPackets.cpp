#include "packets/ProgressPackets.h"

#include "core/CoroutineAgent.h"
#include "device/Analytics.h"
#include "device/AppsFlyerSingleton.h"
#include "features/arena/InterArenaSingle.h"
#include "features/arena/InterArenaTeam.h"
#include "features/events/InterActivity.h"
#include "features/events/InterAttend.h"
#include "features/events/SeasonpassMng.h"
#include "features/growth/InterSkillList.h"
#include "features/quests/DungeonSkullAlarm.h"
#include "features/quests/InterDungeonCollection.h"
#include "features/quests/InterDungeonEndless.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterDungeonNormal.h"
#include "features/quests/InterDungeonWeek.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/QuestManager.h"
#include "features/shop/InterShop.h"
#include "features/social/InterTeacher.h"
#include "hud/InterItemAcquire.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterMainStatus.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "net/protocol/records/User.h"
#include "packets/News.h"
#include "player/GameData.h"
#include "player/Progress.h"
#include "player/RecordTables.h"
#include "player/UserItems.h"
#include "tables/rows/ItemRows.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"

#include <algorithm>

namespace
{
void showOwnLevel(int32_t level)
{
    if (const auto quests = window<InterQuickQuest>(NGType::QuickQuest)) {
        if (level >= 30 && !QuestManager::instance()->hasSubQuest()) quests->UpdateSubItem();
        quests->UpdateMainItem();
    }
    if (const auto status = window<InterMainStatus>(NGType::MainStatus)) status->CheckNewContent(false);
    if (const auto activity = window<InterActivity>(NGType::Activity)) activity->PlayerLevelup();
    if (const auto alarm = DungeonSkullAlarm::Get()) alarm->CheckDungeonEnable();
    checkBadge(NGType::SkillList);
}

/// Puts them into the bag, and shows the player what has come.
void takeRewardItems(_USER_DATA& user, std::span<const _ITEM_DATA> items, int32_t from)
{
    bool skills = false;
    UpdateItemData(user, items, [&](int32_t, const _ITEM_DATA& stored, const _ITEM_DATA& item) {
        GameData::Inst()->tempInvenHistory[item.nSerial] = stored.nCount;
        for (const _ITEM_DATA* each : {&stored, &item}) // a new book comes into an empty place
            if (const _TABLE_ITEM * row; TryGetTable(*each, row))
                skills |= row->dwItemType == eITEMTYPE::ITEMTYPE_SKILLBOOK_MATERIAL ||
                          row->dwItemType == eITEMTYPE::ITEMTYPE_SKILLBOOK;
        if (stored.nSerial != 0 && (stored.nSerial != item.nSerial || stored.nCount == item.nCount)) return;
        Analytics::LogEvent("item_acquire");
        InterItemAcquire::AddTextAcquire(item, std::max(1, item.nCount - stored.nCount));
        if (from != 0) InterItemAcquire::AddFxAcquire(from);
    });
    if (skills) checkBadge(NGType::SkillList);
}
} // namespace

void ProgressPackets::Send_ReqRefresh()
{
    request(_PACKET_REQUEST_REFRESH{}, PacketListener<_PACKET_RESPONSE_REFRESH>(this, &ProgressPackets::onRefresh));
}

void ProgressPackets::Send_ReqNicknameChange(const PacketListener<_PACKET_RESPONSE_NICKNAME_CHANGE>& action,
                                             int32_t nItemSerial, int32_t nCount, std::string_view szChangeNickName)
{
    request(_PACKET_REQUEST_NICKNAME_CHANGE{.nItemSerial = nItemSerial,
                                            .nCount = nCount,
                                            .szChangeNickName = szChangeNickName},
            action);
}

void ProgressPackets::Send_ReqTableSchedule(const PacketListener<_PACKET_RESPONSE_TABLE_SCHEDULE>& action,
                                            int32_t nTablelID)
{
    request(_PACKET_REQUEST_TABLE_SCHEDULE{.nTablelID = nTablelID}, action);
}

void ProgressPackets::Send_ReqCharacterInfo(const PacketListener<_PACKET_RESPONSE_CHARACTER_INFO>& action)
{
    request(_PACKET_REQUEST_CHARACTER_INFO{}, action);
}

void ProgressPackets::Send_ReqAbilityInfoID(const PacketListener<_PACKET_RESPONSE_ABILITY_INFO>& action)
{
    request(_PACKET_REQUEST_ABILITY_INFO{}, action);
}

// ---- What the server says unasked

RECV(_PACKET_SEND_ABILITY_UPDATE, News::FromLogin)
{
    if (!PacketDispatcher::hasUserRecord()) return 0;
    const auto game = GameData::Inst();
    const auto own = EntityMgr::instance()->_MyChar;
    const auto coolTime = +eABILITY::COOLTIME_REDUCE;
    const bool coolTimesChange = game->_UserData->fAbility[coolTime] != data->fAbility[coolTime];
    if (own) {
        own->UpdateAbility(data->fAbility);
        game->UpdateMyCreaturePC(own->info, false);
    }
    game->_UserData->fAbility = data->fAbility;
    if (own && coolTimesChange) {
        if (const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot)) slots->UpdateEquipSkill();
        if (const auto skills = window<InterSkillList>(NGType::SkillList))
            skills->uiSkillActiveList->UpdateCoolTimeData();
    }
    if (const auto teacher = shownWindow<InterTeacher>(NGType::Teacher)) teacher->RefreshList({});
    return 0;
}

RECV(_PACKET_BROADCAST_PLAYER_LEVEL)
{
    const auto game = GameData::Inst();
    const auto entities = EntityMgr::instance();
    if (data->nCreatureID == game->SequenceID) {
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
    if (const auto entity = entities->FindID(data->nCreatureID).as<EntityPlayer>()) {
        if (entity->info) entity->info->nLevel = data->nLevel;
        entity->UpdateAbility(data->fAbility);
        entity->LevelUp(); // fills what it can have now
    }
    return 0;
}

RECV(_PACKET_BROADCAST_PLAYER_REWARD)
{
    const auto game = GameData::Inst();
    _USER_DATA& user = *game->_UserData;
    InterMainStatus::UpdateExpAcquire(data->nExp);
    user.llExp = data->nExp;

    const auto showGold = [](int32_t gained) {
        InterItemAcquire::AddTextAcquire(GameData::priceTypeItemID[1], gained);
    };
    game->UpdatePoint(ePOINT::GOLD, data->nGold, showGold);
    game->UpdatePoint(ePOINT::RUBY, data->nRuby);
    game->UpdatePoint(ePOINT::CASH, data->nCash);
    game->UpdatePoint(ePOINT::SKILLPOINT, data->nSkillPoint);
    game->UpdatePoint(ePOINT::SOCIALPOINT, data->nSocialPoint);
    game->UpdatePoint(ePOINT::MUNPAPOINT, data->nMunpaPoint);

    constexpr int32_t luckyCoin = 82;
    int32_t coins = user.nPoint[+ePOINT::LUCKYCOIN];
    for (const _ITEM_DATA& item : data->RewardData.ItemData) {
        if (item.nItemID == 0) break;
        if (item.nItemID == luckyCoin) coins += item.nCount;
    }
    game->UpdatePoint(ePOINT::LUCKYCOIN, coins);
    SeasonpassMng::instance()->AddPoint(data->RewardData.nPoint[+ePOINT::SEASONPASS]);

    takeRewardItems(user, data->RewardData.ItemData, data->nTargetID);
    return 0;
}

RECV(_PACKET_SEND_GOLD_INFO)
{
    const auto game = GameData::Inst();
    game->UpdatePoint(ePOINT::GOLD, data->nGold);
    game->UpdatePoint(ePOINT::RUBY, data->nRuby);
    game->UpdatePoint(ePOINT::CASH, data->nCash);
    game->UpdatePoint(ePOINT::SOCIALPOINT, data->nSocialPoint);
    game->UpdatePoint(ePOINT::MILEAGE, data->nMileage);
    game->UpdatePoint(ePOINT::MUNPAGOLD, data->nMunpaGold);
    SeasonpassMng::instance()->UpdatePoint(data->nSeasonPass);
    return 0;
}

RECV(_PACKET_BROADCAST_DATETIME_UPDATE)
{
    auto& stored = GameData::Inst()->_UserData->DateTime;
    const auto changes = [&](eDATETIME type) {
        return stored[+type].nDate != data->DateTime[+type].nDate || stored[+type].nTime != data->DateTime[+type].nTime;
    };
    const bool freeGoods =
        changes(eDATETIME::DATETIME_SHOP_FREE_PREMIUM) || changes(eDATETIME::DATETIME_SHOP_FREE_SOCIAL);
    stored = data->DateTime;
    if (freeGoods) checkBadge(NGType::Shop);
    return 1;
}

RECV(_PACKET_BROADCAST_DAILY_INFO)
{
    _USER_DATA& user = *GameData::Inst()->_UserData;
    user.DateTime = data->DateTime;
    user.AttendData = data->AttendData;
    InterAttend::Renew();
    user.ArenaData = data->ArenaData;
    if (const auto arena = shownWindow<InterArenaSingle>(NGType::ArenaSingle)) arena->UpdateData();
    if (const auto arena = shownWindow<InterArenaTeam>(NGType::ArenaTeam)) arena->UpdateData();

    user.ShopData = data->ShopData;
    CoroutineAgent::OnNextFrameRoutine(InterShop::UpdateGoods);

    UpdateDungeonData(user, data->DungeonData);
    showOrMark<InterDungeonList>(NGType::DungeonList, [](InterDungeonList& list) { list.CheckNewContent(false); });
    if (const auto endless = shownWindow<InterDungeonEndless>(NGType::DungeonEndless))
        endless->UpdateData();
    else if (const auto week = shownWindow<InterDungeonWeek>(NGType::DungeonWeek))
        week->UpdateData();
    else if (const auto normal = shownWindow<InterDungeonNormal>(NGType::DungeonNormal))
        normal->UpdateData();
    else if (const auto collection = shownWindow<InterDungeonCollection>(NGType::DungeonCollection))
        collection->UpdateData();
    return 1;
}

RECV(_PACKET_BROADCAST_PLAYER_EXP)
{
    InterMainStatus::UpdateExpAcquire(data->llExp);
    _USER_DATA& user = *GameData::Inst()->_UserData;
    user.llExp = data->llExp;
    user.nPoint = data->nPoint;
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

RECV(_PACKET_BROADCAST_NICKNAME_CHANGE)
{
    const auto entity = EntityMgr::instance()->FindID(data->nSequenceID).as<EntityPlayer>();
    if (entity && entity->info) {
        entity->info->szName = data->szChangeNickName;
        entity->Name = data->szChangeNickName.ToString();
        entity->SetNameText(entity->Name);
    }
    return 0;
}

int32_t ProgressPackets::onRefresh(const Held<_PACKET_RESPONSE_REFRESH>& reply)
{
    if (reply->nReturnCode < 1) return reply->nReturnCode; // its record is an empty one
    const auto game = GameData::Inst();
    game->SetUserData(part(reply, reply->UserData));
    game->SetServerTime(reply->ServerTime);
    InterAttend::Renew();
    SeasonpassMng::instance()->RefreshQuest();
    QuestManager::instance()->Renew();
    return reply->nReturnCode;
}
