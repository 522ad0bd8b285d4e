#include "ui/BadgeManager.h"

#include "assets/AudioManager.h"
#include "core/StringMng.h"
#include "engine/GameObject.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/Timed.h"
#include "features/arena/InterArenaList.h"
#include "features/events/InterEvent.h"
#include "features/growth/InterAchievement.h"
#include "features/growth/InterConstellation.h"
#include "features/growth/InterItemBook.h"
#include "features/growth/InterMonsterBook.h"
#include "features/growth/InterPetBook.h"
#include "features/growth/InterPetExplore.h"
#include "features/growth/InterReceiving.h"
#include "features/growth/InterSkillList.h"
#include "features/growth/InterTitle.h"
#include "features/guild/InterGuild.h"
#include "features/items/InterInventory.h"
#include "features/quests/InterDungeonList.h"
#include "features/quests/InterPartyDungeonList.h"
#include "features/quests/InterQuest.h"
#include "features/shop/InterShop.h"
#include "features/shop/InterShopEffect.h"
#include "features/social/InterFriend.h"
#include "features/social/InterMail.h"
#include "features/social/InterTeacher.h"
#include "net/protocol/records/User.h"
#include "player/Forget.h"
#include "player/GameData.h"
#include "player/PlayerAbilityTool.h"
#include "ui/BadgeItem.h"
#include "ui/UICommon.h"

namespace
{
FORGET
{
    BadgeManager::checkCount = 0;
    if (const auto badges = BadgeManager::Get()) badges->Forget();
}
} // namespace

const BadgeManager::CheckKind BadgeManager::checks[] = {
    {NGType::Inventory, InterInventory::CheckBadgePath, BadgeCheckType::Start},
    {NGType::ItemBook, InterItemBook::CheckBadgePath, BadgeCheckType::Start},
    {NGType::PartyDungeonList, InterPartyDungeonList::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Quest, InterQuest::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Guild, InterGuild::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::SkillList, InterSkillList::CheckBadgePath, BadgeCheckType::Start},
    {NGType::MonsterBook, InterMonsterBook::CheckBadgePath, BadgeCheckType::Start},
    {NGType::Mail, InterMail::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Receiving, InterReceiving::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::PetBook, InterPetBook::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::PetExplore, InterPetExplore::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Constellation, InterConstellation::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Shop, InterShop::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::ShopEffect, InterShopEffect::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Achievement, InterAchievement::CheckBadgePath, BadgeCheckType::Start},
    {NGType::Title, InterTitle::CheckBadgePath, BadgeCheckType::Start},
    {NGType::Friend, InterFriend::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Teacher, InterTeacher::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::Event, InterEvent::CheckBadgePath, BadgeCheckType::Start},
    {NGType::DungeonList, InterDungeonList::CheckBadgePath, BadgeCheckType::Repeat},
    {NGType::ArenaList, InterArenaList::CheckBadgePath, BadgeCheckType::Start},
};

// ---- Looking for news

void BadgeManager::StartCheck()
{
    StopCheck();
    startTask(CheckAll(BadgeCheckType::Start));
    CallEvery(1, 60, {this, [this] { startTask(CheckAll(BadgeCheckType::Repeat)); }});

    // What some of them look at.
    PlayerAbilityTool::playerAbilityInfo.Send_ReqAbilityInfo();
    UIInventory::Send_ReqInventorySort(0);
    UIShop::UpdateShowGoods(true);
    InterTeacher::GetSajeList();
}

void BadgeManager::StopCheck()
{
    stopTasks();
    CancelCalls(this);
}

void BadgeManager::Forget()
{
    StopCheck();
    for (const auto& data : std::vector(dicBadgePath)) ShowBadgePath(data.ngType, false);
}

Task BadgeManager::CheckAll(BadgeCheckType type)
{
    co_await NextFrame();
    const size_t count = dicBadgePath.size();
    for (size_t i = 0; i < count; ++i) {
        if (dicBadgePath[i].type != type || !dicBadgePath[i].actionCheck) continue;
        Guard("looking for news", [&] { CheckBadgePath(dicBadgePath[i].ngType); });
        co_await NextFrame();
        if (dicBadgePath.size() != count) co_return;
    }
    ++checkCount;
}

void BadgeManager::CheckBadgePath(NGType ngType)
{
    const auto data = std::ranges::find(dicBadgePath, ngType, &BadgePathData::ngType);
    if (data != dicBadgePath.end() && data->actionCheck)
        data->actionCheck({this, [this, ngType](bool hasNews) { ShowBadgePath(ngType, hasNews); }});
}

void BadgeManager::CheckBadgePath(NGType ngType, float seconds)
{
    dicReserve[ngType].stop();
    if (seconds < 0)
        CheckBadgePath(ngType);
    else
        dicReserve[ngType] = startTask(CheckLater(ngType, seconds));
}

Task BadgeManager::CheckLater(NGType ngType, float seconds)
{
    co_await Seconds(seconds + 2);
    CheckBadgePath(ngType);
}

void BadgeManager::ShowBadgePath(NGType ngType, bool show)
{
    BadgePathData& data = Register(ngType);
    if (!std::exchange(data.show, show) && show && ngType == NGType::Mail)
        AudioManager::instance()->PlayOneShot("Quest", "1");
    for (const auto& badge : data.listBadgeItem)
        if (badge) badge->ShowBadgePath(ngType, show);
}

// ---- The badges that lead to windows

BadgeManager::BadgePathData& BadgeManager::Register(NGType ngType)
{
    const auto found = std::ranges::find(dicBadgePath, ngType, &BadgePathData::ngType);
    if (found != dicBadgePath.end()) return *found;
    BadgePathData& data = dicBadgePath.emplace_back(ngType);
    if (const auto check = std::ranges::find(checks, ngType, &CheckKind::ngType); check != std::end(checks)) {
        data.actionCheck = check->actionCheck;
        data.type = check->type;
    }
    return data;
}

void BadgeManager::SetBadgePath(const Ref<GameObject>& go)
{
    for (const auto& badge : go->getAllBelow<BadgeItem>(true)) {
        if (badge->badgeType != BadgeItem::BadgeType::Path) continue;
        for (const std::string& name : badge->listPath) {
            const auto ngType = enumValue<NGType>(name);
            if (!ngType) continue;
            BadgePathData& data = Register(*ngType);
            if (std::ranges::find(data.listBadgeItem, badge) != data.listBadgeItem.end()) continue;
            data.listBadgeItem.push_back(badge);
            badge->ShowBadgePath(*ngType, data.show);
        }
    }
}

void BadgeManager::RemoveBadgePath(const Ref<GameObject>& go)
{
    for (const auto& badge : go->getAllBelow<BadgeItem>(true))
        for (BadgePathData& data : dicBadgePath) std::erase(data.listBadgeItem, badge);
}

bool BadgeManager::IsExists(NGType ngType) const
{
    const auto found = std::ranges::find(dicBadgePath, ngType, &BadgePathData::ngType);
    return found != dicBadgePath.end() && found->actionCheck;
}

// ---- What the character has seen

std::string BadgeManager::GetBadgeKey(NGType ngType)
{
    const auto game = GameData::Get();
    if (!game || !game->_UserData) return {};
    return StringMng::Format("{0}_badge_{1}", game->_UserData->dwPlayerID, ngType);
}

BadgeTabData BadgeManager::GetBadgeData(NGType ngType)
{
    const std::string key = GetBadgeKey(ngType), text = key.empty() ? "" : Settings::text(key);
    if (text.empty()) return {};
    try {
        return fromJson<BadgeTabData>(Json::parse(text));
    } catch (const JsonError&) {
        return {}; // all is new to him
    }
}

BadgeTabData BadgeManager::SaveBadgeData(NGType ngType, const std::vector<Ref<BadgeItem>>& listBadgeItem)
{
    BadgeTabData seen;
    try {
        for (const auto& badge : listBadgeItem)
            if (badge->badgeType == BadgeItem::BadgeType::SaveTab) seen.tab.push_back({badge->curData()});
    } catch (const NoneError& error) {
        std::string paths;
        for (const auto& badge : listBadgeItem) paths += (badge ? UICommon::GetPath(badge->object()) : "none") + '\n';
        Log::error(error.what());
        Log::error(paths);
    }
    if (const std::string key = GetBadgeKey(ngType); !key.empty()) {
        Settings::setText(key, toJson(seen).text());
        Settings::save();
    }
    return seen;
}
