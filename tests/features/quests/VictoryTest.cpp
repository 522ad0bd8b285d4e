/*
 * Checks the moment after a story boss falls, when he speaks his last words while loot notices and
 * the onward journey wait. comeWith() sets the scene, then strike() lets the character win or
 * othersFellHim() reports a foreign victory. The outcome is read from the client through isDown(),
 * words() and lines(). The pause is due only if the current quest asks for this boss and has made
 * progress.
 */
#include "features/quests/Victory.h"
#include "hud/InterItemAcquire.h"
#include "hud/InterMainJoystick.h"
#include "net/protocol/packets/World.h"
#include "server/world/Terrain.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "WithQuests.h"
#include "world/overhead/UIEntityText.h"

namespace
{
/// The boss fight against Nine-Finger Wu in the main story.
class VictoryTest : public InZone
{
protected:
    static constexpr int32_t forest = 102, wu = 3006, tenthFinger = 1007;

    VictoryTest()
    {
        while (player.point(ePOINT::LEVEL) < 7) player.addExperience(500);
        player.record.nTutorial.fill(1);
    }
    /// Places the player near Wu, with `quest` as the main quest.
    void comeWith(const _QUEST_DATA& quest)
    {
        // Quest and position are written to the server's record before the player enters again, so
        // that the client starts with both.
        player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC] = quest;
        player.record.Pos = {.nZone = forest, .vPos = player.service.terrain->onGround(forest, 99, 70)};
        enterAgain();
        // Tries once a second for 16 seconds to close a result window, which may or may not
        // appear.
        for (int seconds = 0; seconds < 16; ++seconds, run(1)) Pilot::tryPress("InterQuestResult.btnContinue");
    }
    /// Reduces Wu's health to 1, and waits until the character defeats him.
    void strike()
    {
        // The binding is a reference, so the zone's own creature is weakened. The character still
        // has to strike the last blow, which makes the victory count as the player's.
        for (auto& [sequence, creature] : player.zone().creatures)
            if (creature.row->dwID == wu) creature.points[0] = 1;
        EXPECT_TRUE(waitFor([this] { return isDown(); }));
    }
    /// Notifies the client that another player has defeated Wu.
    void othersFellHim() const
    {
        const auto boss = entities->FindTblID(wu);
        ASSERT_TRUE(boss);
        player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = 1, .nDeadID = boss->_ID});
    }
    bool isDown() const
    {
        // False while the boss lives and also once his body is gone, so a test can use it to see
        // the corpse disappear.
        const auto boss = entities->FindTblID(wu);
        return boss && boss->_bIsDead;
    }
    static std::string words()
    {
        // The boss must still be known to the client here. A balloon that is switched off gives an
        // empty text.
        const auto boss = EntityMgr::instance()->FindTblID(wu);
        const auto& balloon = boss->entityText->balloonText;
        return balloon->object()->isOn() ? balloon->text->text() : "";
    }
    static int lines()
    {
        int lines = 0;
        for (const auto& line : window<InterItemAcquire>(NGType::ItemAcquire)->itemAcquires)
            lines += line->object()->isOn();
        return lines;
    }
};
} // namespace

TEST_F(VictoryTest, StoryBossSpeaksBeforeLootAndTravel)
{
    comeWith({.nQuestID = tenthFinger, .eQuestState = eQUESTSTATE::QUESTSTATE_REGIST});
    const auto own = entities->_MyChar;
    Pilot::press("InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
    strike();
    // Noted right after the victory, to show four seconds later that the character has moved no
    // more than a distance of 1.
    const Vec3 place = own->entityGO->worldPosition();
    run(4);
    EXPECT_TRUE(isDown()) << "corpse is visible";
    EXPECT_NE(words().find("nine fingers"), std::string::npos) << words();
    EXPECT_EQ(lines(), 0) << "loot notices wait";
    EXPECT_TRUE(own->distanceCheck(place, 1)) << "character stays";

    EXPECT_TRUE(waitFor([] { return lines() > 0; }, 5));
    EXPECT_TRUE(waitFor([&] { return own->isTravelling(); }, 3)) << "travel continues";
    EXPECT_FALSE(isDown());
}

TEST_F(VictoryTest, NoLastWordsWithoutMatchingQuest)
{
    comeWith({.nQuestID = tenthFinger + 1});
    // The main quest is not about Wu this time, so auto play makes the character attack him.
    // Without a speech the loot notices have to appear within a second.
    window<InterMainJoystick>(NGType::MainJoystick)->SetAuto(true);
    strike();
    EXPECT_EQ(words(), "");
    EXPECT_TRUE(waitFor([] { return lines() > 0; }, 1));
}

TEST_F(VictoryTest, CelebratesOnlyVictoryThatCountsForQuest)
{
    const _QUEST_DATA quest{.nQuestID = tenthFinger, .eQuestState = eQUESTSTATE::QUESTSTATE_REGIST};
    comeWith(quest);
    othersFellHim();
    run(1.5);
    EXPECT_FALSE(Victory::IsMoment()) << "quest has no progress";
    EXPECT_EQ(words(), "");

    // Entering again brings back a living Wu for the second half.
    comeWith(quest);
    // Here the quest's progress arrives before the news of the death. The client has to connect
    // the two in this order as well.
    player.send(_PACKET_BROADCAST_QUEST_UPDATE{
        .QuestData = {.nQuestID = tenthFinger, .eQuestState = eQUESTSTATE::QUESTSTATE_REWARD, .nCount = {1}}});
    othersFellHim();
    run(1.5);
    EXPECT_TRUE(Victory::IsMoment()) << "order of notifications does not matter";
    EXPECT_NE(words(), "");
}
