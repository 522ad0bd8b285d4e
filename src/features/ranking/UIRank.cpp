#include "features/ranking/UIRank.h"

#include "device/Analytics.h"
#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "net/Leaderboard.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/ArenaRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/UICommon.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIRank.json", UIRank)

constexpr int32_t levelOfAccount = 101;

/// Value by which players or guilds are ranked: its type in the request, and its keys in the reply.
struct Kind
{
    eRANKING_TYPE type;
    const char* key;
    const char* secondKey = "";
};

const std::map<int32_t, Kind> dicTypeTable{{levelOfAccount, {eRANKING_TYPE::eRANKING_TYPE_LEVEL, "sumlevel"}},
                                           {102, {eRANKING_TYPE::eRANKING_TYPE_EXP, "level", "exp"}},
                                           {103, {eRANKING_TYPE::eRANKING_TYPE_BATTLEPOWER, "battlepower"}},
                                           {104, {eRANKING_TYPE::eRANKING_TYPE_PHYSICALOFFENCE, "physicaloffence"}},
                                           {105, {eRANKING_TYPE::eRANKING_TYPE_PHYSICALDEFENCE, "physicaldefence"}},
                                           {106, {eRANKING_TYPE::eRANKING_TYPE_MAGICALDOFFENCE, "magicaloffence"}},
                                           {107, {eRANKING_TYPE::eRANKING_TYPE_MAGICALDEFFENCE, "magicaldefence"}},
                                           {108, {eRANKING_TYPE::eRANKING_TYPE_HEALTHPOINT, "healthpoint"}},
                                           {109, {eRANKING_TYPE::eRANKING_TYPE_MANAPOINT, "manapoint"}},
                                           {110, {eRANKING_TYPE::eRANKING_TYPE_STARSIGN, "starlevel"}},
                                           {201, {eRANKING_TYPE::eRANKING_TYPE_ARENAPOINT, "arenapoint"}},
                                           {202, {eRANKING_TYPE::eRANKING_TYPE_ARENAWIN, "arenawin"}},
                                           {203, {eRANKING_TYPE::eRANKING_TYPE_ARENACOUNT, "arenacount"}},
                                           {204, {eRANKING_TYPE::eRANKING_TYPE_ARENAWINSTRAIGHT, "arenawinstraight"}},
                                           {301, {eRANKING_TYPE::eRANKING_TYPE_MUNPA_1, "level"}},
                                           {302, {eRANKING_TYPE::eRANKING_TYPE_MUNPA_2, "battlepower"}},
                                           {303, {eRANKING_TYPE::eRANKING_TYPE_MUNPA_3, "point"}},
                                           {304, {eRANKING_TYPE::eRANKING_TYPE_MUNPA_4, "gold"}},
                                           {401, {eRANKING_TYPE::eRANKING_TYPE_ACHIEVEMENTCOUNT, "achievementcount"}},
                                           {402, {eRANKING_TYPE::eRANKING_TYPE_ATTENDCOUNT, "attendcount"}},
                                           {403, {eRANKING_TYPE::eRANKING_TYPE_COLLECTCOUNT, "collectcount"}},
                                           {404, {eRANKING_TYPE::eRANKING_TYPE_QUESTCOUNT, "questcount"}},
                                           {405, {eRANKING_TYPE::eRANKING_TYPE_MONTHLYCOUNT, "monthlycount"}},
                                           {501, {eRANKING_TYPE::eRANKING_TYPE_DUNGEONCOUNT, "dungeoncount"}},
                                           {601, {eRANKING_TYPE::eRANKING_TYPE_ENCHANTCOUNT, "enchantcount"}},
                                           {602, {eRANKING_TYPE::eRANKING_TYPE_COBINECOUNT, "combinecount"}},
                                           {603, {eRANKING_TYPE::eRANKING_TYPE_EVOLUTIONCOUTN, "evolutioncount"}},
                                           {604, {eRANKING_TYPE::eRANKING_TYPE_COMBIANTIONCOUNT, "combinationcount"}},
                                           {605, {eRANKING_TYPE::eRANKING_TYPE_MAXTRADEPRICE, "maxtradeprice"}},
                                           {606, {eRANKING_TYPE::eRANKING_TYPE_TRADECOUNT, "tradecount"}},
                                           {701, {eRANKING_TYPE::eRANKING_TYPE_PETLEVEL, "petlevel"}},
                                           {702, {eRANKING_TYPE::eRANKING_TYPE_PETOFFENCE, "petoffence"}},
                                           {801, {eRANKING_TYPE::eRANKING_TYPE_RAID_FIELD_JOIN, "raidfieldjoin"}},
                                           {802, {eRANKING_TYPE::eRANKING_TYPE_RAID_FIELD_DAMAGE, "raidfielddamage"}},
                                           {803, {eRANKING_TYPE::eRANKING_TYPE_RAID_WORLD_JOIN, "raidworldjoin"}},
                                           {804, {eRANKING_TYPE::eRANKING_TYPE_RAID_WORLD_DAMAGE, "raidworlddamage"}}};

bool isOfGuilds(int32_t typeKey) { return typeKey / 100 == 3; }

/// Entry of the account ranking, which shows only one character of each account.
struct RankingLevel : RankingBase
{
    int32_t accountid = 0;
    explicit RankingLevel(const Json& row) : RankingBase(row), accountid(static_cast<int32_t>(row["accountid"].toInt()))
    {
    }
};

Held<RankingBase> toRanking(const Json& row, int32_t typeKey, const Kind& kind)
{
    const auto text = [&](const char* key) {
        return row.has(key) ? UICommon::GetDigitNumber(row[key].toDouble()) : std::string();
    };
    const Held<RankingBase> ranking =
        typeKey == levelOfAccount ? std::make_shared<RankingLevel>(row) : std::make_shared<RankingBase>(row);
    ranking->isGuild = isOfGuilds(typeKey);
    ranking->value1String = text(kind.key);
    ranking->value2String = text(kind.secondKey);
    return ranking;
}
} // namespace

// ---- Groups

void UIRank::OnGroupTab(int32_t rankGroup)
{
    if (Toggle::current()->value()) UpdateRankGroup(rankGroup);
}

void UIRank::UpdateRankGroup(int32_t rankGroup)
{
    if (rankGroup != 0) curRankGroup = rankGroup;
    toggleGroup.at(static_cast<size_t>(curRankGroup) - 1)->setWithoutNotice(true);
    constexpr std::array events{"ranking_hero",    "ranking_battle",     "ranking_guild", "ranking_achievement",
                                "ranking_dungeon", "ranking_belongings", "ranking_pets",  "ranking_raid"};
    Analytics::LogEvent(events.at(static_cast<size_t>(curRankGroup) - 1));
    UICommon::DestroyActiveChild(uiTableSubGroup->object());
    for (bool isFirst = true; const _TABLE_RANKING* row : TableHelper::GetRankGroup(curRankGroup)) {
        const auto toggle = baseSubGroup.copy(uiTableSubGroup->object());
        toggle->data = static_cast<int32_t>(row->dwID);
        toggle->actionChange = {this, &UIRank::OnSubGroupTab};
        toggle->SetData(row->SubGroupName(), std::exchange(isFirst, false));
    }
    uiTableSubGroup->reposition();
    if (const auto view = uiTableSubGroup->object()->getAbove<UIScrollView>()) view->resetPosition();
}

void UIRank::OnSubGroupTab(const Ref<NameToggle>& nameToggle)
{
    const _TABLE_RANKING* const row = TableManager::instance()->mTableRanking.Find(nameToggle->data);
    if (!row) return;
    curTypeKey = row->dwRankType * 100 + row->dwRankSubType;
    const auto known = dicRankingData.find(curTypeKey);
    if (known == dicRankingData.end() && dicTypeTable.contains(curTypeKey)) return RequestRanking(*row, curTypeKey);
    labelSubGroupInfo->setText(known == dicRankingData.end() ? "" : row->SubGroupInfo());
    UpdateRank(known == dicRankingData.end() ? Ranking() : known->second);
}

// ---- Ranking

void UIRank::RequestRanking(const _TABLE_RANKING& row, int32_t typeKey)
{
    const auto onReply = [this, info = row.SubGroupInfo(), typeKey](ReturnCode code, const Json& reply) {
        const Kind& kind = dicTypeTable.at(typeKey);
        Ranking ranking;
        if (code == ReturnCode::OK && reply["data"]["ranking"].isArray()) {
            for (const Json& entry : reply["data"]["ranking"].items())
                ranking.push_back(toRanking(entry, typeKey, kind));
            std::ranges::stable_sort(ranking, {}, [](const UIReuseGrid::Data& entry) {
                return static_cast<const RankingBase&>(*entry).ranking;
            });
            if (isActive()) dicRankingData.emplace(typeKey, ranking);
        }
        if (typeKey != curTypeKey) return; // another ranking was selected meanwhile
        labelSubGroupInfo->setText(info);
        UpdateRank(ranking);
    };
    Leaderboard::instance()->Request(
        "playerranking", Json::object({{"playerid", user().dwPlayerID}, {"type", +dicTypeTable.at(typeKey).type}}),
        {this, onReply});
}

void UIRank::UpdateRank(const Ranking& ranking)
{
    rankItem->SetBaseData(OwnRank(ranking));
    uiTableRank->ChangeItem(ranking);
    uiTableRank->SetPostion(0);
    uiTableRank->UpdateAllCellData();
}

/// Returns the entry of the player, or of the player's guild in a ranking of guilds. If there is none, makes one. The new entry
/// has no rank, except in the account ranking: there, it has the rank of the player's account, if any.
Held<RankingBase> UIRank::OwnRank(const Ranking& ranking) const
{
    const _USER_DATA& me = user();
    auto own = std::make_shared<RankingBase>();
    own->playerid = me.dwPlayerID;
    own->nickname = me.szNickName;
    own->munpaid = me.MunpaData.dwMunpaID;
    own->munpaname = me.MunpaData.szMunpaName;
    own->munpamark = me.MunpaData.szMark.str();
    own->wclass = me.eClass;
    own->gender = me.eGender;
    own->isGuild = isOfGuilds(curTypeKey);
    for (const auto& data : ranking) {
        const auto entry = std::static_pointer_cast<RankingBase>(data);
        if (own->isGuild ? entry->munpaid == own->munpaid : entry->playerid == own->playerid) return entry;
    }
    if (curTypeKey == levelOfAccount)
        for (const auto& data : ranking)
            if (const auto& entry = static_cast<const RankingLevel&>(*data);
                entry.accountid == GameData::Inst()->mainAccount)
            {
                own->ranking = entry.ranking;
                own->value1String = entry.value1String;
                break;
            }
    return own;
}
