// Quests, and the search for field bosses.

#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Quests.h"
#include "player/Prices.h"
#include "server/features/quests/Quests.h"
#include "server/net/Answer.h"
#include "server/world/Bosses.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/ItemRows.h"

using namespace server;

ANSWER(_PACKET_REQUEST_QUEST_REGIST, _PACKET_RESPONSE_QUEST_REGIST)
{
    // A condition that is not met leaves accept() as a Refusal, so `reply.QuestData` is set only
    // for a quest that was accepted.
    reply.QuestData = Quests(player).accept(request.nQuestID);
}

ANSWER(_PACKET_REQUEST_QUEST_REWARD, _PACKET_RESPONSE_QUEST_REWARD)
{
    reply.nQuestID = request.nQuestID;
    reply.NextQuestData = Quests(player).reward(request.nQuestID);
    // Read after reward(), so that the reply carries the counters as they stand once the reward
    // has been given.
    reply.nQuestCount = player.record.nQuestCount;
}

/// Counts progress of quests that require the player to open a window, which only the client knows. Ignores all other triggers.
HEAR(_PACKET_REQUEST_QUEST_TRIGGER)
{
    if (request.eQuestTrigger == eQUESTTRIGGER::QUESTTRIGGER_OPEN_UI)
        Quests(player).count(request.eQuestTrigger, request.nTriggerValue);
}

ANSWER(_PACKET_REQUEST_QUEST_POSITION, _PACKET_RESPONSE_QUEST_POSITION)
{
    TableManager& tables = player.service.tables;
    const auto places = tables.Query("npcID1 = {0}", tables.mTablePosition, request.nNPCID);
    // Must precede front(), which requires a nonempty result. If the NPC has several spawn points,
    // the first matching row decides.
    if (places.empty()) throw Refusal{ErrorCode::ERROR_NULL};
    const _TABLE_POSITION& place = *places.front();
    reply.nQuestID = request.nQuestID;
    reply.nNPCID = request.nNPCID;
    reply.nZoneID = place.nZone_Number;
    // The table supplies only X and Z here; the terrain of the zone provides the position on the
    // ground.
    reply.vPos = player.service.terrain->onGround(place.nZone_Number, place.fCoordinate01X, place.fCoordinate01Z);
}

ANSWER(_PACKET_REQUEST_QUEST_REFRESH, _PACKET_RESPONSE_QUEST_REFRESH)
{
    // Every refresh type other than 0 is charged in rubies.
    const bool forGold = request.nRefreshType == 0;
    // copy() does not check the size of its target, so the reply needs room for all daily quests
    // that changeQuests() returns.
    std::ranges::copy(Quests(player).changeQuests(eQUESTTYPE::QUESTTYPE_DAILY, forGold ? ePOINT::GOLD : ePOINT::RUBY,
                                                  forGold ? Prices::dailyQuests.gold : Prices::dailyQuests.rubies),
                      reply.QuestData.begin());
    reply.nRefreshType = request.nRefreshType;
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nQuestCount = player.record.nQuestCount;
}

ANSWER(_PACKET_REQUEST_QUEST_COMPLETE, _PACKET_RESPONSE_QUEST_COMPLETE)
{
    reply.QuestData = Quests(player).complete(request.nQuestID);
    // Both balances are read after complete(), so they already include its price.
    reply.nGold = player.point(ePOINT::GOLD);
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nQuestCount = player.record.nQuestCount;
}

ANSWER(_PACKET_REQUEST_QUEST_CANCEL, _PACKET_RESPONSE_QUEST_CANCEL)
{
    reply.QuestData = Quests(player).cancel(request.nQuestID);
}

// ---- Scrolls

ANSWER(_PACKET_REQUEST_QUEST_ITEM, _PACKET_RESPONSE_QUEST_ITEM)
{
    _ITEM_DATA& scroll = player.item(request.nItemSerial);
    const _TABLE_ITEM* const row = player.service.tables.mTableItem.Find(scroll.nItemID);
    if (!row) throw Refusal{ErrorCode::ERROR_TABLE};
    // start() comes before take(): if it refuses the quest, the exception leaves the player's
    // scroll unused.
    reply.QuestData = Quests(player).start(*row);
    reply.nQuestCount = player.record.nQuestCount;
    // Copied before take() changes the stack, then reduced by hand: a stack of 3 is reported as 2,
    // and the last scroll as 0.
    reply.ItemData = scroll; // keeps the serial of the last one
    --reply.ItemData.nCount;
    player.take(scroll);
}

ANSWER(_PACKET_REQUEST_QUEST_ITEM_RESET, _PACKET_RESPONSE_QUEST_ITEM_RESET)
{
    // A reference into the player's record, so the assignments below change the stored counters
    // directly.
    auto& counts = player.record.nQuestCount;
    if (counts[+eQUESTCOUNT::QUESTCOUNT_ITEM] > 0) throw Refusal{ErrorCode::ERROR_CHANGED}; // after the daily reset
    // This counter rises with each purchase, so a second one is refused while it is above 0.
    if (counts[+eQUESTCOUNT::QUESTCOUNT_ITEM_RESET] > 0) throw Refusal{ErrorCode::ERROR_MAX_ROULETTE};
    // Payment follows both checks, so a refused request costs nothing.
    player.pay(ePOINT::RUBY, Prices::moreScrollQuests);
    counts[+eQUESTCOUNT::QUESTCOUNT_ITEM] = Quests::scrolls;
    ++counts[+eQUESTCOUNT::QUESTCOUNT_ITEM_RESET];
    reply.nRuby = player.point(ePOINT::RUBY);
    reply.nQuestCount = counts;
}

// ---- Field bosses

ANSWER(_PACKET_REQUEST_FIELD_BOSS, _PACKET_RESPONSE_FIELD_BOSS)
{
    reply.nBossID = request.nBossID;
    // A single boss that is there is enough. A boss that is found but for which isThere() is false
    // does not count.
    for (const auto& [zone, boss] : findBosses(player.service, request.nBossID, player.channel))
        if (zone.isThere(boss)) reply.nExist = 1;
}
