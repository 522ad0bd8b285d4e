/*
 * Checks how the server answers quest requests, with a plain client and no user interface. Tests
 * write a quest's state straight into the player's record, send a request, and then compare three
 * things: the reply, the updates the client was sent, and the record itself. Progress comes from
 * real kills, upgrades and cleared zones, or from renew, which brings stored quests up to date.
 * The updates are counted from the client's last request, so news has to be called before the next
 * one. A return code of 1 means success.
 */
#include "../../engine/TemporaryFolder.h"
#include "../../SampleIds.h"
#include "../../server/Beside.h"
#include "../../server/PlainClient.h"
#include "engine/Time.h"
#include "net/protocol/ErrorCode.h"
#include "net/protocol/packets/Dungeons.h"
#include "net/protocol/packets/Events.h"
#include "net/protocol/packets/Quests.h"
#include "net/protocol/packets/Skills.h"
#include "net/protocol/packets/System.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/UserItems.h"
#include "server/features/quests/Quests.h"
#include "server/world/Dungeons.h"
#include "server/world/Parties.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "tables/rows/QuestRows.h"
#include "tables/Story.h"

namespace server
{
using enum eQUESTSTATE;

namespace
{
// The old sow counts as a boar for the quest fiveBoars, although it is a creature with its own id.
constexpr int32_t oldSow = 3090;
constexpr int32_t firstQuest = 1001, fiveBoars = 1003, dailyWork = 1006, lastOfChapter = 1007;

/// Fixture with the character Gao and requests for quests.
class QuestAnswersTest : public testing::Test
{
protected:
    // The order of these members matters. The service stores its data in the folder, the client
    // talks to the service, and gao refers to the player the client has entered with. They are
    // destroyed in the reverse order, so the folder goes last.
    const TemporaryFolder folder;
    GameService service{{.data = folder.path}};
    const int32_t lastQuest = Story(service.tables).quests().back()->dwID;
    PlainClient client{service};
    Player& gao = client.enter("Gao");

    // Returns a reference into the server's record, so a test can put a quest into any state
    // without playing up to it. Without an argument it is the slot of the main quest.
    _QUEST_DATA& quest(eQUESTSLOT slot = eQUESTSLOT::QUESTSLOT_EPIC) { return gao.record.QuestData.at(+slot); }
    // How many quests of this kind the player may still do today, also as a reference, so that
    // tests can use the limit up.
    int32_t& left(eQUESTCOUNT kind) { return gao.record.nQuestCount.at(+kind); }
    // Returns a copy for comparisons. To change a value, the tests assign to gao.point instead.
    int32_t point(ePOINT kind) { return gao.point(kind); }

    Held<_PACKET_RESPONSE_QUEST_REGIST> accept(int32_t id)
    {
        return client.ask<_PACKET_RESPONSE_QUEST_REGIST>(_PACKET_REQUEST_QUEST_REGIST{.nQuestID = id});
    }
    Held<_PACKET_RESPONSE_QUEST_REWARD> reward(int32_t id)
    {
        return client.ask<_PACKET_RESPONSE_QUEST_REWARD>(_PACKET_REQUEST_QUEST_REWARD{.nQuestID = id});
    }
    /// Returns the quest updates since the client's last request, with id and state. Omits season and activity quests.
    std::vector<std::pair<int32_t, eQUESTSTATE>> news()
    {
        std::vector<std::pair<int32_t, eQUESTSTATE>> news;
        // The type comes from the quest table, so a quest that a test makes up needs a row there
        // before it can appear in an update.
        for (const auto& update : client.all<_PACKET_BROADCAST_QUEST_UPDATE>()) {
            const _QUEST_DATA& quest = update->QuestData;
            const auto type = static_cast<eQUESTTYPE>(service.tables.mTableQuest.Find(quest.nQuestID)->dwQuestType);
            if (type != eQUESTTYPE::QUESTTYPE_DAILY_POINT && type != eQUESTTYPE::QUESTTYPE_DAILY_POINT_REWARD &&
                type != eQUESTTYPE::QUESTTYPE_SEASON_DAILY && type != eQUESTTYPE::QUESTTYPE_SEASON_WEEKLY)
                news.emplace_back(quest.nQuestID, quest.eQuestState);
        }
        return news;
    }
    /// Kills a living creature whose table id is `creature`, with one attack.
    void defeat(int32_t creature)
    {
        Time::setFrameStep(0.1);
        // Raises the minimum and maximum attack together, so that a single strike kills whatever
        // the damage roll is.
        gao.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MIN] = gao.record.fAbility[+eABILITY::PHYSICAL_OFFENCE_MAX] =
            100'000;
        // Takes the first living match, moves Gao next to it, and returns after one strike. The
        // failure below is reached when no creature matches.
        for (const auto& [sequence, other] : gao.zone().creatures) {
            if (other.row->dwID != creature || !other.isAlive()) continue;
            goBeside(gao, sequence);
            client.strike(sequence);
            return;
        }
        FAIL() << "no such creature is alive";
    }
    using News = std::vector<std::pair<int32_t, eQUESTSTATE>>;
};
} // namespace

TEST_F(QuestAnswersTest, DialogueQuestCompletesOnAcceptance)
{
    // The quest hasn't been accepted, so there is nothing to claim yet.
    EXPECT_EQ(reward(firstQuest)->nReturnCode, ErrorCode::ERROR_CHANGED);
    // The reply still shows the quest as running. The update that follows moves it to the reward,
    // as a quest that is just a dialogue has nothing left to do.
    EXPECT_EQ(accept(firstQuest)->QuestData.eQuestState, QUESTSTATE_REGIST);
    EXPECT_EQ(news(), (News{{firstQuest, QUESTSTATE_REWARD}}));
    EXPECT_EQ(accept(firstQuest)->nReturnCode, ErrorCode::ERROR_CHANGED);

    const auto reply = reward(firstQuest);
    // The reply brings quest 1002, offered but not accepted.
    EXPECT_EQ(reply->NextQuestData.nQuestID, firstQuest + 1);
    EXPECT_EQ(reply->NextQuestData.eQuestState, QUESTSTATE_NONE);
    const auto goods = client.all<_PACKET_BROADCAST_PLAYER_REWARD>();
    ASSERT_EQ(goods.size(), 1);
    EXPECT_EQ(goods[0]->nExp, 60);
    EXPECT_EQ(goods[0]->RewardData.ItemData[0].nItemID, 10001);
    // The experience of the first quest is enough for level 2, which quest fiveBoars requires in
    // the next test.
    EXPECT_EQ(point(ePOINT::LEVEL), 2);
}

TEST_F(QuestAnswersTest, KillsCountForQuestsAndAreSaved)
{
    // The state is left out, so the quest is offered but not accepted.
    quest() = {.nQuestID = fiveBoars};
    gao.point(ePOINT::LEVEL) = 1;
    EXPECT_EQ(accept(fiveBoars)->nReturnCode, ErrorCode::ERROR_INVALID_LEVEL);
    gao.point(ePOINT::LEVEL) = 2;
    defeat(boar);
    EXPECT_EQ(news(), News()) << "the quest is not accepted yet";
    accept(fiveBoars);
    for (int i = 0; i < 4; ++i) defeat(boar);
    // There is one entry for four kills, since news goes back just to the client's last request.
    // The quest is still running, with four of five.
    EXPECT_EQ(news(), (News{{fiveBoars, QUESTSTATE_REGIST}}));
    service.save();
    {
        const TemporaryFolder copy;
        // The first service is still using its folder, so the second one gets a copy to load from.
        std::filesystem::copy(folder.path, copy.path, std::filesystem::copy_options::recursive);
        GameService again({.data = copy.path});
        PlainClient returned(again);
        const _QUEST_DATA found = returned.play("Gao", "Gao")->UserData.QuestData[0];
        // The four kills must have been saved with the quest, not just the quest's id.
        EXPECT_EQ(std::pair(found.nQuestID, found.nCount[0]), std::pair(fiveBoars, 4));
    }
    // The sow is the fifth boar, which completes the quest.
    defeat(oldSow);
    EXPECT_EQ(news(), (News{{fiveBoars, QUESTSTATE_REWARD}}));

    // Giving up puts the quest back to offered and drops its count, so it would start again from
    // zero.
    client.ask<_PACKET_RESPONSE_QUEST_CANCEL>(_PACKET_REQUEST_QUEST_CANCEL{.nQuestID = fiveBoars});
    EXPECT_EQ(quest().eQuestState, QUESTSTATE_NONE);
    EXPECT_EQ(quest().nCount[0], 0);
}

TEST_F(QuestAnswersTest, LoweredQuestGoalsCompleteRunningQuests)
{
    constexpr int32_t fiveBandits = 3001; // as if it had asked for ten boars before
    // The count of 9 is above the goal of 5, so renew must accept more than the exact number as
    // complete.
    quest(eQUESTSLOT::QUESTSLOT_DAILY_1) = {.nQuestID = fiveBandits, .eQuestState = QUESTSTATE_REGIST, .nCount = {9}};
    // Four of five is still short, so renew must leave this one running. The sow then brings it to
    // five.
    quest() = {
        .nQuestID = fiveBoars, .eQuestState = QUESTSTATE_REGIST, .nCount = {4}}; // as if the sow had counted as a boar
    server::Quests(gao).renew();
    EXPECT_EQ(quest(eQUESTSLOT::QUESTSLOT_DAILY_1).eQuestState, QUESTSTATE_REWARD);
    EXPECT_EQ(quest().eQuestState, QUESTSTATE_REGIST);
    defeat(oldSow);
    EXPECT_EQ(quest().eQuestState, QUESTSTATE_REWARD);
}

TEST_F(QuestAnswersTest, EarlierProgressCountsForStoryQuests)
{
    using enum eQUESTTRIGGER;
    constexpr int32_t keeper = 7083, keepersFloor = 703, fang = 4003, seal = 5131, bristles = 4005;
    // Experience and gold for the upgrades below, which would otherwise be refused for lack of
    // level or money.
    gao.addExperience(100'000);
    gao.point(ePOINT::GOLD) = 100'000;
    // The id is built from the class: for class 4 it is 4,000,000 + 20,101 = 4,020,101.
    const int32_t skill = +gao.record.eClass * 1'000'000 + 20'101;
    // Counts a floor as cleared without a fight.
    const auto climb = [&](int32_t floor) { Dungeons(gao).countClear(*service.tables.mTableZone.Find(floor)); };
    // Each case has a mission, given as trigger, target and required count, and an action that
    // fulfils it. A target of 0 stands for no particular one.
    const struct
    {
        const char* what;
        _TABLE_Quest::_Mission mission;
        std::function<void()> act;
    } cases[]{
        {"the keeper has fallen",
         {+QUESTTRIGGER_KILL_MONSTER_ID, keeper, 1},
         [&] {
             // Clears the floors 701, 702 and 703 in order; the keeper stands on the last one.
             for (int32_t floor = 701; floor <= keepersFloor; ++floor) climb(floor);
         }},
        {"risen",
         {+QUESTTRIGGER_GRADEUP, 0, 1},
         [&] {
             gao.give(seal, 3), gao.give(fang, 10);
             EXPECT_EQ(client.ask<_PACKET_RESPONSE_GRADE_UP>(_PACKET_REQUEST_GRADE_UP{})->nReturnCode, 1);
         }},
        {"learnt",
         {+QUESTTRIGGER_LEARN_SKILL, 0, 2}, // includes the first skill of the class
         [&] {
             const _PACKET_REQUEST_PASSIVE_LEARN learn{.nSkillBookID = skill};
             EXPECT_EQ(client.ask<_PACKET_RESPONSE_PASSIVE_LEARN>(learn)->nReturnCode, 1);
         }},
        {"enchanted",
         {+QUESTTRIGGER_ITEM_ENCHANT, 0, 1},
         [&] {
             client.send(_PACKET_REQUEST_ITEM_ENCHNAT{.nItemSerial = gao.record.DeckData[0].nEquipItem[0],
                                                      .nNeedItemSerial = gao.give(bristles, 9).nSerial});
         }},
        {"a daily quest done",
         {+QUESTTRIGGER_CLEAR_QUEST_TYPE, +eQUESTTYPE::QUESTTYPE_DAILY, 1},
         [&] {
             // Puts a daily quest at its reward and claims it, because it is the claim that counts
             // as a finished daily quest.
             quest(eQUESTSLOT::QUESTSLOT_DAILY_1).eQuestState = QUESTSTATE_REWARD;
             EXPECT_EQ(reward(quest(eQUESTSLOT::QUESTSLOT_DAILY_1).nQuestID)->nReturnCode, 1);
         }},
    };
    // Each case gets a quest id of its own, from 90001 upwards, so that no case sees the progress
    // of another.
    for (int32_t asked = 90001; const auto& each : cases) {
        SCOPED_TRACE(each.what);
        _TABLE_Quest row{.dwID = asked, .dwQuestType = +eQUESTTYPE::QUESTTYPE_EPIC, .dwQuestLevel = 1};
        row.QuestMission[0] = each.mission;
        service.tables.mTableQuest.Add(asked, std::move(row));
        // Cancels the quest and returns the count that remains. It shows whether earlier progress
        // survives, and makes the quest ready to be accepted again.
        const auto giveUp = [&] {
            return client.ask<_PACKET_RESPONSE_QUEST_CANCEL>(_PACKET_REQUEST_QUEST_CANCEL{.nQuestID = asked})
                ->QuestData.nCount[0];
        };
        quest() = {.nQuestID = asked};
        // Proves that the mission isn't fulfilled yet. Otherwise the later success could come from
        // something the character had from the start.
        EXPECT_EQ(accept(asked)->QuestData.eQuestState, QUESTSTATE_REGIST) << "not done yet";
        EXPECT_EQ(giveUp(), 0);
        each.act();
        // The quest isn't accepted at this point, yet the action must produce an update with its
        // new count.
        EXPECT_EQ(news(), (News{{asked, QUESTSTATE_NONE}}))
            << "the client is notified of the progress before the quest is offered again";
        EXPECT_EQ(quest().nCount[0], each.mission._dwClearCount);
        // Now acceptance leads straight to the reward, since the work was done before.
        EXPECT_EQ(accept(asked)->QuestData.eQuestState, QUESTSTATE_REWARD);
        // A cancelled story quest of this kind keeps its count, unlike the boar quest, whose kills
        // are dropped.
        EXPECT_EQ(giveUp(), each.mission._dwClearCount);

        // accepted in an earlier version, which did not count the progress
        quest() = {.nQuestID = asked, .eQuestState = QUESTSTATE_REGIST};
        // Renew has to find the progress by itself here, because the stored quest has no count.
        Quests(gao).renew();
        EXPECT_EQ(quest().eQuestState, QUESTSTATE_REWARD);
        ++asked;
    }
}

/// Given: Yun lands the last hit on each monster.
TEST_F(QuestAnswersTest, KillsCountForPartyMembersAndContributors)
{
    PlainClient yunsClient(service);
    Player& yun = yunsClient.enter("Yun");
    // Lets a monster fall in Yun's zone, with an optional share of the damage by Gao. His hit has
    // to come first, as Yun's kills the creature. The creature is then removed, so that the next
    // call finds another one with the same id.
    const auto fell = [&](int32_t monster, int32_t gaosPart) {
        Zone& zone = yun.zone();
        Creature& creature = std::ranges::find(zone.creatures, monster, [](const auto& entry) {
                                 return entry.second.row->dwID;
                             })->second;
        if (gaosPart > 0) zone.hurt(creature, gaosPart, gao);
        zone.hurt(creature, 1'000'000, yun);
        zone.creatures.erase(creature.sequence);
    };
    quest() = {.nQuestID = fiveBoars, .eQuestState = QUESTSTATE_REGIST};
    fell(boar, 0);
    EXPECT_EQ(quest().nCount[0], 0) << "Gao had no part in the kill";
    fell(boar, 1);
    EXPECT_EQ(quest().nCount[0], 1) << "Gao has attacked first";
    // From here on they are in one party, so Gao's count rises even though he does no damage.
    service.parties->join(service.parties->create(yun, 0), gao);
    const int32_t gold = point(ePOINT::GOLD);
    // A copy, to compare with after the kill. The shared kill may advance the quest but not Gao's
    // achievements.
    const auto achievements = gao.record.AchieveData;
    fell(boar, 0);
    EXPECT_EQ(quest().nCount[0], 2);
    EXPECT_EQ(point(ePOINT::GOLD), gold) << "the gold belongs to Yun";
    EXPECT_TRUE(
        std::ranges::equal(gao.record.AchieveData, achievements, {}, &_ACHIEVE_DATA::nCount, &_ACHIEVE_DATA::nCount));

    constexpr int32_t nineFingerWu = 3006;
    // Both are moved to the forest, because fell searches the zone that Yun is in and the monster
    // lives there.
    for (Player* player : {&gao, &yun}) player->record.Pos.nZone = forest;
    quest() = {.nQuestID = lastOfChapter, .eQuestState = QUESTSTATE_REGIST};
    // Without the party, Gao's single point of damage is all that can make the kill count for him.
    service.parties->leave(gao);
    fell(nineFingerWu, 1);
    EXPECT_EQ(quest().eQuestState, QUESTSTATE_REWARD);
}

TEST_F(QuestAnswersTest, FullBagKeepsTheQuestReward)
{
    quest() = {.nQuestID = fiveBoars, .eQuestState = QUESTSTATE_REWARD};
    while (EmptyInvenSlotCount(gao.record) > 1) gao.give(1101);
    const int64_t experience = gao.record.llExp;
    // The loop has left one free slot. The claim must be refused as a whole: neither one of the
    // items nor the experience may be given.
    EXPECT_EQ(reward(fiveBoars)->nReturnCode, ErrorCode::ERROR_MAX_INVENTORY) << "the reward has two items";
    EXPECT_EQ(EmptyInvenSlotCount(gao.record), 1);
    EXPECT_EQ(gao.record.llExp, experience);
    // Frees a second slot. The same claim now succeeds and its two items fill the bag, which
    // leaves 0.
    gao.take(gao.record.ItemData[0]);
    EXPECT_EQ(reward(fiveBoars)->nReturnCode, 1);
    EXPECT_EQ(EmptyInvenSlotCount(gao.record), 0);
}

/// The client requests zone rewards automatically, even with a full bag.
TEST_F(QuestAnswersTest, ZoneRewardComesByMailWhenTheBagIsFull)
{
    // A main quest's claim is refused when the bag is full, but this one must go through and send
    // the goods by mail.
    quest(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR) = {.nQuestID = 1901, .eQuestState = QUESTSTATE_REWARD};
    while (EmptyInvenSlotCount(gao.record) > 0) gao.give(1101);
    const size_t mails = gao.mails.size();
    EXPECT_EQ(reward(1901)->nReturnCode, 1);
    EXPECT_GT(gao.mails.size(), mails);
}

TEST_F(QuestAnswersTest, ZonesAndChaptersHaveRewards)
{
    constexpr int32_t zone = 1901, nextZone = 1902, oneZone = 1801, twoZones = 1802;
    EXPECT_EQ(quest(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR).nQuestID, zone) << "the next zone reward is visible before";
    // Completing this quest clears the first zone, which makes the zone reward and the first
    // chapter reward available together.
    quest() = {.nQuestID = letter, .eQuestState = QUESTSTATE_REWARD};
    EXPECT_EQ(reward(letter)->NextQuestData.nQuestID, herbs);
    EXPECT_EQ(news(), (News{{zone, QUESTSTATE_REWARD}, {oneZone, QUESTSTATE_REWARD}}));

    // After a late reward, the next one is already available.
    quest() = {.nQuestID = lastOfChapter, .eQuestState = QUESTSTATE_REWARD};
    EXPECT_EQ(reward(lastOfChapter)->NextQuestData.nQuestID, lastOfChapter + 1);
    const auto reply = reward(zone);
    EXPECT_EQ(reply->NextQuestData.nQuestID, nextZone);
    // The reply shows the next zone reward as still running, and the update below already offers
    // it, since the last quest of the chapter was claimed before.
    EXPECT_EQ(reply->NextQuestData.eQuestState, QUESTSTATE_REGIST);
    EXPECT_EQ(news(), (News{{zone, QUESTSTATE_COMPLETE}, {nextZone, QUESTSTATE_REWARD}}));
    const int32_t rubies = point(ePOINT::RUBY);
    // Claimed although the reward for one zone was not. The 30 rubies are paid, and a second claim
    // is refused.
    EXPECT_EQ(reward(twoZones)->nReturnCode, 1);
    EXPECT_EQ(point(ePOINT::RUBY), rubies + 30);
    EXPECT_EQ(reward(twoZones)->nReturnCode, ErrorCode::ERROR_CHANGED) << "paid once";

    // With all rewards taken, new quests of the story bring the next reward.
    quest(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR) = {.nQuestID = nextZone, .eQuestState = QUESTSTATE_COMPLETE};
    quest() = {.nQuestID = lastQuest, .eQuestState = QUESTSTATE_REWARD};
    // A next quest id of 0 marks the end of the story. The slot then keeps the finished quest.
    EXPECT_EQ(reward(lastQuest)->NextQuestData.nQuestID, 0);
    EXPECT_EQ(quest().eQuestState, QUESTSTATE_COMPLETE) << "the end of the story";
    // The refresh makes the server look at the finished zone reward again. The slot moves on from
    // 1902 to 1903, which can be claimed at once.
    client.ask<_PACKET_RESPONSE_REFRESH>(_PACKET_REQUEST_REFRESH());
    EXPECT_EQ(quest(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR).nQuestID, nextZone + 1);
    EXPECT_EQ(quest(eQUESTSLOT::QUESTSLOT_ZONE_CLEAR).eQuestState, QUESTSTATE_REWARD);
}

TEST_F(QuestAnswersTest, DailyQuestsAreLimitedAndCanBeCompletedForGold)
{
    using enum eQUESTCOUNT;
    using enum eQUESTSLOT;
    gao.point(ePOINT::GOLD) = 1'000;
    gao.point(ePOINT::LEVEL) = 12;
    EXPECT_EQ(left(QUESTCOUNT_DAILY), 12);
    constexpr int32_t first = 3004,
                      second = 3005; // quests of the first levels cannot be completed for gold or by waiting
    // Sets known quests in the first two slots, so that the test doesn't depend on which ones were
    // offered.
    quest(QUESTSLOT_DAILY_1) = {.nQuestID = first};
    quest(QUESTSLOT_DAILY_2) = {.nQuestID = second};
    // A running main quest that needs one finished daily quest, which the claim below provides.
    quest() = {.nQuestID = dailyWork, .eQuestState = QUESTSTATE_REGIST};
    client.ask<_PACKET_RESPONSE_REFRESH>(_PACKET_REQUEST_REFRESH());
    accept(first);
    const auto dates = client.all<_PACKET_BROADCAST_DATETIME_UPDATE>();
    ASSERT_EQ(dates.size(), 1);
    EXPECT_GT(dates[0]->DateTime[+eDATETIME::DATETIME_DAILY_QUEST_1].nDate, 0)
        << "the time at which the quest completes by itself";

    // Completion for gold.
    const auto done = client.ask<_PACKET_RESPONSE_QUEST_COMPLETE>(_PACKET_REQUEST_QUEST_COMPLETE{.nQuestID = first});
    EXPECT_EQ(done->QuestData.eQuestState, QUESTSTATE_REWARD);
    EXPECT_LT(done->nGold, 1'000);
    const auto reply = reward(first);
    // One of the twelve daily quests is used up, and a different one takes its place in the same
    // slot.
    EXPECT_EQ(reply->nQuestCount[+QUESTCOUNT_DAILY], 11);
    EXPECT_NE(reply->NextQuestData.nQuestID, first);
    EXPECT_EQ(quest(QUESTSLOT_DAILY_1).nQuestID, reply->NextQuestData.nQuestID);
    EXPECT_EQ(news(), (News{{dailyWork, QUESTSTATE_REWARD}})) << "the main quest requires a daily quest";

    // New offers for rubies replace only quests that are not accepted.
    accept(second);
    const _PACKET_REQUEST_QUEST_REFRESH change{.nRefreshType = 1};
    // The price is 20 rubies: 19 are refused, and 20 leave nothing.
    gao.point(ePOINT::RUBY) = 19;
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_QUEST_REFRESH>(change)->nReturnCode, ErrorCode::ERROR_NEED_RUBY);
    gao.point(ePOINT::RUBY) = 20;
    const auto changed = client.ask<_PACKET_RESPONSE_QUEST_REFRESH>(change);
    EXPECT_EQ(changed->nRuby, 0);
    // Index 1 is the second slot. Its quest was accepted, so it must survive the exchange.
    EXPECT_EQ(changed->QuestData[1].nQuestID, second);
    EXPECT_EQ(changed->QuestData[1].eQuestState, QUESTSTATE_REGIST);

    // The second slot is already accepted, so now all three are, and there is nothing to replace.
    for (const auto slot : {QUESTSLOT_DAILY_1, QUESTSLOT_DAILY_3}) quest(slot).eQuestState = QUESTSTATE_REGIST;
    EXPECT_EQ(client.ask<_PACKET_RESPONSE_QUEST_REFRESH>(change)->nReturnCode, ErrorCode::ERROR_ALL_ACCEPTED);
    quest(QUESTSLOT_DAILY_1).eQuestState = QUESTSTATE_NONE;

    // The daily limit. On the next day it is reset, and accepted quests are completed.
    left(QUESTCOUNT_DAILY) = 1;
    // One quest is left for today, but the second and third slots hold accepted quests that
    // haven't been finished. They count against the limit, so another can't be accepted.
    EXPECT_EQ(accept(quest(QUESTSLOT_DAILY_1).nQuestID)->nReturnCode, ErrorCode::ERROR_MAX_ROULETTE);
    service.setNow(service.now() + TimeSpan::days(1));
    // The first request after the date has changed shows the new day: twelve quests again, and the
    // accepted one ready to be claimed.
    const auto morning = client.ask<_PACKET_RESPONSE_REFRESH>(_PACKET_REQUEST_REFRESH());
    EXPECT_EQ(morning->UserData.nQuestCount[+QUESTCOUNT_DAILY], 12);
    EXPECT_EQ(morning->UserData.QuestData[+QUESTSLOT_DAILY_2].eQuestState, QUESTSTATE_REWARD);
    // Offers the same main quest again. If the claim of the day before still counted, it would be
    // complete on acceptance.
    quest() = {.nQuestID = dailyWork};
    EXPECT_EQ(accept(dailyWork)->QuestData.eQuestState, QUESTSTATE_REGIST)
        << "daily quests of the day before do not count";
}

TEST_F(QuestAnswersTest, QuestScrollsAreLimitedPerDay)
{
    using enum eQUESTCOUNT;
    // Three ordinary scrolls in one stack, and one golden scroll that doesn't use the daily count.
    const int32_t scrolls = gao.give(3421, 3).nSerial, golden = gao.give(3401).nSerial;
    const auto use = [&](int32_t serial) {
        return client.ask<_PACKET_RESPONSE_QUEST_ITEM>(_PACKET_REQUEST_QUEST_ITEM{.nItemSerial = serial});
    };
    // The character's level is too low at first; level 30 is enough.
    EXPECT_EQ(use(scrolls)->nReturnCode, ErrorCode::ERROR_INVALID_LEVEL);
    gao.point(ePOINT::LEVEL) = 30;
    const auto reply = use(scrolls);
    EXPECT_EQ(reply->QuestData.nQuestID, 2001);
    // One scroll of the three is consumed, and one of the ten uses for the day.
    EXPECT_EQ(reply->ItemData.nCount, 2);
    EXPECT_EQ(reply->nQuestCount[+QUESTCOUNT_ITEM], 9);

    const auto reset = [&] {
        return client.ask<_PACKET_RESPONSE_QUEST_ITEM_RESET>(_PACKET_REQUEST_QUEST_ITEM_RESET())->nReturnCode;
    };
    // Enough for two resets at 200 rubies each, so the second refusal below can't be for lack of
    // rubies.
    gao.point(ePOINT::RUBY) = 400;
    EXPECT_EQ(reset(), ErrorCode::ERROR_CHANGED) << "some are left";
    left(QUESTCOUNT_ITEM) = 0;
    EXPECT_EQ(use(scrolls)->nReturnCode, ErrorCode::ERROR_MAX_ROULETTE);
    // Works although no uses are left for today.
    EXPECT_EQ(use(golden)->QuestData.nQuestID, 2003) << "this scroll is not limited";
    EXPECT_EQ(reset(), 1);
    EXPECT_EQ(left(QUESTCOUNT_ITEM), 10);
    // The refused attempt above must have cost nothing, so 200 of the 400 remain after one reset.
    EXPECT_EQ(point(ePOINT::RUBY), 200);
    left(QUESTCOUNT_ITEM) = 0;
    EXPECT_EQ(reset(), ErrorCode::ERROR_MAX_ROULETTE) << "one reset a day";
}

TEST_F(QuestAnswersTest, ReportsWhetherAFieldBossExists)
{
    constexpr int32_t boss = 3005;
    const auto exists = [&] {
        return client.ask<_PACKET_RESPONSE_FIELD_BOSS>(_PACKET_REQUEST_FIELD_BOSS{.nBossID = boss})->nExist;
    };
    EXPECT_EQ(exists(), 0);
    // At 16:00 the boss is there. The client asks again after the clock has moved, as the answer
    // depends on the time of the request.
    service.setNow(service.now().date() + TimeSpan::hours(16));
    EXPECT_EQ(exists(), 1);
}

/// Each quest is available after the one before, and its NPCs exist.
TEST_F(QuestAnswersTest, MainQuestsFormAChain)
{
    TableManager& tables = service.tables;
    // Checks the talk lines from first to last, both included: each needs a row and a creature
    // that speaks it. It uses expectations, so that one run lists all the broken lines.
    const auto speaks = [&](int32_t first, int32_t last) {
        for (int32_t line = first; line <= last; ++line) {
            const _TABLE_QuestTalk* const row = tables.mTableQuestTalk.Find(line);
            EXPECT_TRUE(row && tables.mTableCreature.Find(row->dwCreatureIndex)) << line;
        }
    };
    int32_t count = 0;
    // Follows the next ids until one is 0 or has no row. The rewards are claimed on the way, so
    // the character grows as a player would.
    for (const _TABLE_Quest* row = tables.mTableQuest.Find(firstQuest); row;
         row = row->dwQuestNextID ? tables.mTableQuest.Find(row->dwQuestNextID) : nullptr, ++count)
    {
        SCOPED_TRACE(row->dwID);
        // The level comes from the rewards of the quests before. A quest that needs more than they
        // give would leave a gap in the story.
        EXPECT_LE(row->dwQuestLevel, point(ePOINT::LEVEL));
        // Each NPC needs exactly one position, or the way to it would be missing or ambiguous.
        for (const int32_t npc : {row->dwNavigationTargetIndex, row->dwRewordTagetindex})
            EXPECT_EQ(tables.Query("npcID1 = {0}", tables.mTablePosition, npc).size(), 1) << npc;
        speaks(row->dwTalkStart_1, row->dwTalkEnd_1);
        speaks(row->dwTalkStart_2, row->dwTalkEnd_2);
        // Skips the work of the quest and goes straight to its reward, which has to be paid for
        // the next level check to be right.
        quest() = {.nQuestID = row->dwID, .eQuestState = QUESTSTATE_REWARD};
        EXPECT_EQ(reward(row->dwID)->nReturnCode, 1);
    }
    // Holds when the chain visits as many quests as there are ids from the first to the last. A
    // chain that breaks off early gives a smaller count.
    EXPECT_EQ(count, lastQuest - firstQuest + 1);
    // The query for ids above 0 returns the tutorial steps, which are checked for their texts and
    // for links to steps that don't exist.
    for (int32_t step = 0; const _TABLE_TUTORIAL* row : tables.Query("dwID > {0}", tables.mTableTutorial, step)) {
        // A step with a single line can leave dwTalkEnd at 0. The maximum then gives the start
        // itself, so that one line is still checked.
        speaks(row->dwTalkStart, std::max(row->dwTalkStart, row->dwTalkEnd));
        EXPECT_TRUE(row->dwNextIndex == 0 || tables.mTableTutorial.Find(row->dwNextIndex)) << row->dwID;
    }
    for (int32_t window = 2000; window <= 2900; window += 100) // tutorials for the first opening of a window
        EXPECT_TRUE(tables.mTableTutorial.Find(window)) << window;
}
} // namespace server
