/*
 * Feeds quest records to the running client and checks what the quest manager then holds and what
 * the player sees of it. Most tests pass one record at a time through tell() and read the
 * manager's quest fields, the tracker or the marks above NPCs. The login test instead hands over
 * whole lists before a zone is entered, because the quests are built only later. Some tests add
 * rows to the quest table first, since chains, talks and targets are derived from it.
 */
#include "features/quests/QuestManager.h"
#include "net/protocol/packets/Player.h"
#include "WithQuests.h"
#include "world/overhead/Exclamation.h"
#include "world/overhead/UIEntityText.h"

namespace
{
class QuestManagerTest : public WithQuests
{
protected:
    // Keeps the order of All(), so a test can check which place a quest took as well as which
    // quests are held.
    std::vector<int32_t> dailyIds() const
    {
        std::vector<int32_t> ids;
        for (const auto& quest : quests->_dailyQeust.All()) ids.push_back(quest->QuestID);
        return ids;
    }
    // Copies all entries of clearCount, unused ones included, so expected lists are padded with
    // zeros to five numbers.
    static std::vector<int32_t> counts(const Held<QuestInfo>& quest)
    {
        std::vector<int32_t> counts;
        for (const auto& count : quest->clearCount) counts.push_back(count._curValue);
        return counts;
    }
    bool isMarked() const { return tracker->questNew->isOn(); }
};

/// The character has logged in, but is in no zone yet.
class QuestLoginTest : public Playing, protected SampleQuestRows
{
};
} // namespace

// QuestInit runs twice before any zone is loaded. Only the second list may count: hunt must not
// become the main quest, and the first daily quest must not stay beside the second.
TEST_F(QuestLoginTest, UsesOnlyQuestsOfLastLogin)
{
    const auto quests = QuestManager::instance();
    quests->QuestInit(std::array{_QUEST_DATA{hunt, QUESTSTATE_REGIST}, _QUEST_DATA{daily, QUESTSTATE_REGIST}});
    // The list starts with an empty record, which must not keep the ones behind it from being
    // used.
    quests->QuestInit(std::array{_QUEST_DATA{}, _QUEST_DATA{talk, QUESTSTATE_REGIST},
                                 _QUEST_DATA{zone, QUESTSTATE_REWARD}, _QUEST_DATA{daily + 1, QUESTSTATE_REGIST}});
    run(1);
    EXPECT_FALSE(quests->_mainQeust) << "rewards are still unknown";

    // Entering the zone is what turns the stored records into quests, now with their rewards.
    SceneChanger::Inst()->ChangeScene(player.record.Pos.nZone);
    ASSERT_TRUE(Pilot::until([&] { return quests->_mainQeust != nullptr; }, 60));
    EXPECT_EQ(quests->_mainQeust->QuestID, talk);
    EXPECT_EQ(quests->_mainQeust->listReward[0]._itemIndex, cup);
    EXPECT_EQ(quests->_dailyQeust.All().size(), 1);
    // The unclaimed zone reward must not open its window as soon as the quests exist. It has to
    // come up later by itself.
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::QuestResult));
    EXPECT_TRUE(Pilot::until(
        [&] {
            Pilot::closeGreeting();
            return NGUIManager::instance()->IsLoadedActive(NGType::QuestResult);
        },
        60))
        << "unclaimed zone reward";
}

TEST_F(QuestManagerTest, UpdatesQuestsOfEachType)
{
    tell({hunt, QUESTSTATE_REGIST, {1, 4}});
    tell({hunt, QUESTSTATE_REGIST, {0, 5}});
    // The main quest merges the counts: {1, 4} followed by {0, 5} gives {1, 5}, as the 0 is
    // skipped.
    EXPECT_EQ(counts(quests->_mainQeust), (std::vector{1, 5, 0, 0, 0})) << "0 leaves the count unchanged";
    EXPECT_EQ(tracker->mainQuestItem()->labelCount->text(), "1/2");

    tell({daily, QUESTSTATE_REGIST, {1, 4}});
    tell({daily, QUESTSTATE_REGIST, {0, 5}});
    // A daily quest takes the counts as sent, zeros included: the same two records give {0, 5},
    // not {1, 5}.
    EXPECT_EQ(counts(quests->_dailyQeust.Find(daily)), (std::vector{0, 5, 0, 0, 0}));
    for (int32_t i = 1; i < 4; ++i) tell({daily + i});
    EXPECT_EQ(dailyIds(), (std::vector{daily, daily + 1, daily + 2})) << "at most three";
    // Removal frees the middle place, and the quest that was turned away before now gets it. The
    // others keep their places.
    quests->RemoveQuest(daily + 1);
    tell({daily + 3});
    EXPECT_EQ(dailyIds(), (std::vector{daily, daily + 3, daily + 2}));
    EXPECT_FALSE(isMarked());
    tell({daily + 3, QUESTSTATE_REWARD, {2}});
    EXPECT_TRUE(isMarked());

    tell({weekly, QUESTSTATE_REGIST});
    // Puts the character to work on the weekly quest, so that the reward state has something to
    // end: the behaviour must return to Normal.
    own->SetCurrentBehaviour(EntityMyself::CurrentBehaviour::WeeklyQuest);
    run(0.2);
    tell({weekly, QUESTSTATE_REWARD, {2}});
    EXPECT_EQ(own->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal);
    EXPECT_EQ(quests->_weeklyQeust->eQuestState, QUESTSTATE_REWARD);

    tell({scroll, QUESTSTATE_REGIST});
    // A COMPLETE record leaves the held sub quest in its REGIST state.
    tell({scroll, QUESTSTATE_COMPLETE});
    EXPECT_EQ(quests->_subQeust->eQuestState, QUESTSTATE_REGIST);
    tell({zone, QUESTSTATE_REGIST});
    EXPECT_EQ(quests->_currentClearQuestID, 0);
    // Only the reward state makes a zone quest the one whose clearing is to be shown. Registering
    // it leaves the id at 0.
    tell({zone, QUESTSTATE_REWARD});
    EXPECT_EQ(quests->_currentClearQuestID, zone);
    // There is no expectation here: an id without a table row just has to be survived.
    tell({77777, QUESTSTATE_REWARD}); // quest of a newer version
}

TEST_F(QuestManagerTest, DelaysRewardStateAndDropsItWithQuest)
{
    tell({hunt, QUESTSTATE_REGIST});
    tell({hunt, QUESTSTATE_REWARD, {2}});
    run(1);
    // The repeated record must not restart the wait. The state changes during the next run(1),
    // counted from the first record.
    tell({hunt, QUESTSTATE_REWARD, {2}});
    EXPECT_EQ(quests->_mainQeust->eQuestState, QUESTSTATE_REGIST) << "last monster is still dying";
    EXPECT_FALSE(isMarked());
    run(1);
    EXPECT_EQ(quests->_mainQeust->eQuestState, QUESTSTATE_REWARD);
    EXPECT_TRUE(isMarked());
    EXPECT_EQ(tracker->mainQuestItem()->objComplete->isActive(), true);

    quests->QuestClear();
    tell({hunt, QUESTSTATE_REGIST});
    tell({hunt, QUESTSTATE_REWARD, {2}});
    // The quest goes while its reward state is still pending. The delayed change must not hit
    // talk, which takes over the main quest field, so run(3) waits longer than the delay seen
    // above.
    quests->RemoveQuest(hunt);
    tell({talk});
    run(3);
    EXPECT_EQ(quests->_mainQeust->eQuestState, QUESTSTATE_NONE);
}

TEST_F(QuestManagerTest, DerivesStateFromQuestOrder)
{
    EXPECT_EQ(quests->GetQuestState(hunt), QUESTSTATE_NONE);
    EXPECT_FALSE(quests->IsClearQuest(hunt));
    // No record of hunt ever arrives. It counts as complete because talk comes later in the same
    // chain, while the daily quest is outside that chain and stays at NONE.
    tell({talk, QUESTSTATE_REGIST});
    EXPECT_EQ(quests->GetQuestState(hunt), QUESTSTATE_COMPLETE);
    EXPECT_EQ(quests->GetQuestState(talk), QUESTSTATE_REGIST);
    EXPECT_EQ(quests->GetQuestState(daily), QUESTSTATE_NONE);
    EXPECT_TRUE(quests->IsClearQuest(hunt));
    constexpr int32_t before = 90003; // ids of a chain need not be in order
    // The last argument names the following quest, so the chain is now 90003, hunt, talk. With
    // talk current, both earlier ones are cleared.
    add(before, QUESTTYPE_EPIC, {}, hunt);
    EXPECT_TRUE(quests->IsClearQuest(before));
    EXPECT_FALSE(quests->IsClearQuest(talk));
    EXPECT_TRUE(tracker->mainQuestItem()->isActive());

    tell({talk, QUESTSTATE_REWARD});
    ASSERT_TRUE(waitFor([this] { return entities->CheckNotNullNPC(seller); }));
    // Kept in a variable, so the same mark can be checked again after the quest is gone.
    const auto mark = entities->GetEntityFromNPC_ID(seller)->entityText->exclamation;
    EXPECT_TRUE(mark->object()->isOn());
    quests->RemoveQuest(talk);
    EXPECT_FALSE(mark->object()->isOn());
    EXPECT_TRUE(quests->IsClearQuest(talk)) << "last quest of the chain stays known";
    EXPECT_FALSE(tracker->mainQuestItem()->isActive());
}

TEST_F(QuestManagerTest, HandlesInvalidQuestTables)
{
    constexpr auto ofTreasures = static_cast<eQUESTTYPE>(20);
    constexpr int32_t circle = 90060, longTalk = 90061;
    // The two quests name each other as successor. Following the links never meets an end, so the
    // search has to notice this and return false.
    add(circle, ofTreasures, {}, circle + 2);
    add(circle + 2, ofTreasures, {}, circle);
    EXPECT_FALSE(quests->IsClearQuest(circle));

    _TABLE_Quest row = *TableManager::instance()->mTableQuest.Find(talk);
    row.dwID = longTalk;
    // Counting up to this end would take about two billion steps, and an int32_t counter would
    // overflow behind it. The third talk must still be 902.
    row.dwTalkEnd_1 = row.dwTalkEnd_2 = row.dwTalkEnd_3 = std::numeric_limits<int32_t>::max();
    TableManager::instance()->mTableQuest.Add(longTalk, std::move(row));
    tell({longTalk, QUESTSTATE_REGIST});
    ASSERT_EQ(quests->_mainQeust->QuestID, longTalk);
    EXPECT_EQ(quests->_mainQeust->listTalk.at(2), 902u);
}

TEST_F(QuestManagerTest, QuestTargetFollowsMovedNpc)
{
    constexpr int32_t suInTheForest = 2004, suAtTheTable = 2072, tea = 1017, ofHers = 90031;
    _TABLE_Quest row{.dwID = ofHers, .dwQuestType = +QUESTTYPE_EVENT};
    row.dwNavigationTargetIndex = row.dwRewordTagetindex = suInTheForest;
    TableManager::instance()->mTableQuest.Add(ofHers, std::move(row));
    tell({tea});
    tell({ofHers, QUESTSTATE_REGIST});
    EXPECT_EQ(quests->_eventQeust->rewardTarget, suInTheForest);
    // Registering the main quest moves the target of an event quest that is already held: 2004
    // becomes 2072.
    tell({tea, QUESTSTATE_REGIST});
    EXPECT_EQ(quests->_eventQeust->rewardTarget, suAtTheTable);
    EXPECT_EQ(quests->_mainQeust->Target, suInTheForest) << "a cancelled quest starts at the NPC's first place";
}

TEST_F(QuestManagerTest, MarksNpcOfQuestAfterLogin)
{
    constexpr int32_t sparks = 1002; // the elder starts the quest, the smith gives its reward
    player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC] = {.nQuestID = sparks};
    enterAgain();
    // Hides the fixture's method of the same name, which looks at the tracker. This one looks at
    // the mark above an NPC.
    const auto isMarked = [this](int32_t npc) {
        return entities->GetEntityFromNPC_ID(npc)->entityText->exclamation->object()->isOn();
    };
    // Both NPCs must exist before their marks are read, because the lambda uses the entity without
    // a null check.
    ASSERT_TRUE(waitFor([this] { return entities->CheckNotNullNPC(smith) && entities->CheckNotNullNPC(elder); }));
    EXPECT_TRUE(isMarked(elder));
    EXPECT_FALSE(isMarked(smith));
}

TEST_F(QuestManagerTest, MarksNewQuests)
{
    auto& left = GameData::Inst()->_UserData->nQuestCount;
    left[+eQUESTCOUNT::QUESTCOUNT_DAILY] = left[+eQUESTCOUNT::QUESTCOUNT_WEEKLY] = 1;
    // The daily and weekly quests are unlocked.
    own->info->nLevel = 35;
    quests->_mainQeust = std::make_shared<QuestInfo>();
    quests->_mainQeust->QuestID = 1 << 30;

    tell({daily});
    tell({weekly});
    quests->UpdateNewCondition(0);
    EXPECT_TRUE(quests->_newDailyCondition && quests->_newWeeklyCondition);
    EXPECT_FALSE(quests->_newMainCondition || quests->_newSubCondition);
    // This takes the only daily quest that was left, yet the flag stays up through the call with 7
    // and falls with the call with 6.
    tell({daily + 1, QUESTSTATE_REGIST});
    quests->UpdateNewCondition(7);
    EXPECT_TRUE(quests->_newDailyCondition) << "not seen yet";
    quests->UpdateNewCondition(6);
    EXPECT_FALSE(quests->_newDailyCondition) << "last daily quest";
}
