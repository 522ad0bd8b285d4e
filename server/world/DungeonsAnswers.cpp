// Requests in dungeons, and before entering one.

#include "net/protocol/packets/Books.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Player.h"
#include "server/features/guild/GuildDungeon.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/SharedState.h"
#include "server/world/Dungeons.h"
#include "server/world/HuntingGround.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/GrowthRows.h"
#include "tables/rows/ZoneRows.h"

using namespace server;

ANSWER(_PACKET_REQUEST_DUNGEON_DATA, _PACKET_RESPONSE_DUNGEON_DATA) { reply.DungeonData = player.record.DungeonData; }

ANSWER(_PACKET_REQUEST_DUNGEON_INIT, _PACKET_RESPONSE_DUNGEON_INIT)
{
    constexpr int32_t byRubies = 0, byGuildGold = 1, byDiamonds = 2;
    const _TABLE_ZONE& dungeon = found(player.service.tables.mTableZone.Find(request.nDungeonID));
    const bool isForGuild = dungeon.dwZoneType == eZONETYPE::ZONETYPE_MUNPA_DUNGEON;
    // Rubies are accepted for all dungeons, guild gold only for guild dungeons and diamonds only
    // for the others.
    demand(request.nType == byRubies || request.nType == (isForGuild ? byGuildGold : byDiamonds));
    if (isForGuild)
        GuildDungeon::buyTime(player, dungeon, request.nType == byRubies ? ePOINT::RUBY : ePOINT::MUNPAGOLD);
    else
        Dungeons(player).buyEntries(dungeon, request.nType == byRubies ? ePOINT::RUBY : ePOINT::CASH);
    // Filled in after the purchase, so the reply shows the new limits and what is left of each
    // currency.
    reply.nDungeonID = dungeon.dwID;
    reply.DungeonData = player.record.DungeonData;
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nCash = player.point(ePOINT::CASH);
    reply.nMunpaGold = player.point(ePOINT::MUNPAGOLD);
}

/// Selects the monster for the hunting ground.
ANSWER(_PACKET_REQUEST_REGIST_VIP_DUNGEON, _PACKET_RESPONSE_REGIST_VIP_DUNGEON)
{
    constexpr int32_t levelsAhead = 10;
    auto& tables = player.service.tables;
    const auto& entry = found(tables.mTableMonsterBook.Find(request.nMonsterBookIndex));
    const _TABLE_CREATURE& monster = found(tables.mTableCreature.Find(static_cast<int32_t>(entry.dwID)));
    if (!HuntingGround::hasPermit(player)) throw Refusal{ErrorCode::ERROR_EXPIRATION_OVER};
    // A player of level 40 may choose monsters up to level 50; 51 is refused.
    if (monster.dwLevel_Max > player.point(ePOINT::LEVEL) + levelsAhead) throw Refusal{ErrorCode::ERROR_INVALID_LEVEL};
    // Dungeons::checkEntry() refuses entry to the hunting ground until this is set, and checks the
    // permit again.
    player.prey = monster.dwID;
}

/// Gathers a plant. If several players try, only the first one gets it.
HEAR(_PACKET_REQUEST_PLAYER_COLLECT)
{
    Zone& zone = player.zone();
    Dungeons records(player);
    const _TABLE_ZONE& valley = found(player.service.tables.mTableZone.Find(zone.id));
    const auto plant = zone.creatures.find(request.nTargetID);
    // Has to come before isNear() is called, which judges by the position in the player's record.
    // The lambda holds a reference to it and so sees later changes.
    player.service.sharedState->movementCheck.confirmPosition(player);
    const auto isNear = [&from = player.record.Pos.vPos](const _VECTOR3& to) {
        // Ignores the height. An offset of 6 and 8 gives exactly 10 and is still near enough.
        return std::hypot(to.x - from.x, to.z - from.z) <= 10;
    };
    // The test for end() must come before those that read the plant. Requests that fail are
    // dropped without an answer, as happens to the slower of two players once the plant is no
    // longer alive.
    if (!player.isAlive() || plant == zone.creatures.end() || !plant->second.isAlive() ||
        plant->second.row->dwType != eCREATURETYPE::COLLECT || records.left(valley) == 0 ||
        !isNear(plant->second.position))
        return;
    Gains(player).tell(std::array{player.give(plant->second.row->dwItem_index)}, request.nTargetID);
    // Uses up one item of the daily limit, which the check of left() above has made sure of.
    // tell() follows so that the player sees the new amount.
    records.use(valley);
    records.tell();
    zone.gathered(plant->second, player);
    Quests quests(player);
    quests.defeated(*plant->second.row);
    quests.count(eQUESTTRIGGER::QUESTTRIGGER_COLLECT_ITEM_ID, plant->second.row->dwItem_index);
    quests.count(eQUESTTRIGGER::QUESTTRIGGER_COUNT_DUNGEON_COLLECT, 0);
    quests.goOnToday();
}
