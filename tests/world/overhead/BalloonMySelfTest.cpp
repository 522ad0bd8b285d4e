/*
 * Plays conversations with NPCs through the real client, by the button above the player's
 * character or by touching the person. Each test first calls `meet`, which stores a quest in the
 * player's record, enters the game again and places the character beside an NPC. Then it waits
 * until a dialogue, a speech bubble or the inventory appears. The record must be changed before
 * entering, as the client learns of the quest on entry.
 */
#include "world/overhead/BalloonMySelf.h"
#include "../../features/quests/WithQuests.h"
#include "../../SampleIds.h"
#include "features/items/InterInventory.h"
#include "world/overhead/UIEntityText.h"

/// Fixture for the "Talk" button above the player's character.
class BalloonMySelfTest : public WithQuestWindow
{
protected:
    static constexpr int32_t wu = 2071;

    BalloonMySelfTest()
    {
        MessageBox::Inst();
        reachLevel(player, 12);
    }
    /// Sets the main quest to `quest`, and places the player's character beside the NPC `person`.
    void meet(const _QUEST_DATA& quest, int32_t person)
    {
        run(1);
        // Closes windows left over from the previous case. `tryPress` allows for a button that is
        // not there.
        for (const char* const open : {"InterNpcTalk.skipButton", "InterNpcQuest.btnClose"})
            if (Pilot::tryPress(open)) run(1);
        player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC] = quest;
        enterAgain();
        ASSERT_TRUE(waitFor([&] { return entities->CheckNotNullNPC(person); }));
        while (waitFor([] { return shows(NGType::QuestResult); }, 8)) Pilot::press("InterQuestResult.btnContinue");
        standBefore(person, 1.5f);
    }
    Vec3 placeOf(int32_t person) const { return entities->GetEntityFromNPC_ID(person)->entityGO->worldPosition(); }
    void standBefore(int32_t person, float distance)
    {
        entities->_MyChar->SetPos(placeOf(person) + Vec3(0, 0, -distance), {}, true);
        entities->_MyChar->MoveStop();
        run(1);
    }
    void touchPerson(int32_t person) { InZone::touch(placeOf(person) + Vec3(0, 1, 0)); }
    Ref<BalloonMySelf> prompt() const { return entities->_MyChar->entityText->balloonMySelf; }
    void pressTalk()
    {
        ASSERT_TRUE(waitFor([this] { return prompt()->object()->isActive(); }, 10));
        tap(prompt()->button);
    }
    static bool speaks(double seconds = 5)
    {
        return waitFor([] { return shows(NGType::NpcTalk); }, seconds);
    }
    // The text of the person's speech bubble, or an empty string while the bubble is hidden, even
    // if it still holds old words.
    std::string wordsOf(int32_t person) const
    {
        const auto words = entities->GetEntityFromNPC_ID(person)->entityText->balloonText;
        return words->object()->isActive() ? words->text->text() : "";
    }
};

TEST_F(BalloonMySelfTest, QuestNpcTalksAboutTheQuest)
{
    constexpr int32_t sparks = 1002, boars = 1003;
    const struct
    {
        const char* when;
        _QUEST_DATA quest;
    } cases[] = {{"Lin has sent him", {sparks, QUESTSTATE_REWARD, {1}}},
                 {"he has the next quest", {boars, QUESTSTATE_NONE}},
                 {"the player is at it", {boars, QUESTSTATE_REGIST, {1}}},
                 {"it is done", {boars, QUESTSTATE_REWARD, {4, 1}}}};
    for (const auto& [when, quest] : cases)
        for (const bool byButton : {true, false}) {
            meet(quest, smith);
            byButton ? pressTalk() : touchPerson(smith);
            EXPECT_TRUE(speaks()) << when << (byButton ? ", by the button" : ", touched");
            EXPECT_FALSE(shows(NGType::Inventory)) << when;
            // Only a quest in progress leads on to the smith's service. The other states end with
            // the dialogue.
            if (quest.eQuestState != QUESTSTATE_REGIST) continue;
            run(0.5);
            // At most three taps, so a dialogue that never ends fails the check below instead of
            // blocking the test.
            for (int taps = 0; taps < 3 && shows(NGType::NpcTalk); ++taps) Pilot::press("InterNpcTalk.OnNext");
            EXPECT_TRUE(waitFor([] { return shows(NGType::Inventory); }, 3))
                << "the smith offers his service after the dialogue";
        }
}

TEST_F(BalloonMySelfTest, TalkButtonAddressesTheTouchedNpc)
{
    constexpr int32_t promotion = 1012; // a quest of Old Lin
    meet({promotion, QUESTSTATE_REGIST}, wu);
    touchPerson(wu);
    run(2);
    // At 0.66 of the way, the character is closer to Old Lin than to Wu. A button that chose the
    // nearest NPC would address the wrong one.
    entities->_MyChar->SetPos(lerp(placeOf(wu), placeOf(elder), 0.66f), {}, true);
    run(8); // until Wu's speech bubble has closed
    ASSERT_EQ(wordsOf(wu), "");
    pressTalk();
    EXPECT_TRUE(waitFor([this] { return !wordsOf(wu).empty(); }, 5));
    EXPECT_FALSE(speaks(2)) << "the button has addressed Old Lin";
    standBefore(elder, 1);
    // The character walks this time instead of being placed, and that makes it forget the touched
    // NPC.
    entities->_MyChar->MoveToPos(placeOf(elder) + Vec3(0.5f, 0, -1), true);
    run(2);
    pressTalk();
    EXPECT_TRUE(speaks()) << "the last touched NPC is forgotten after walking away";
}

TEST_F(BalloonMySelfTest, TalkingToAnNpcEndsAutoQuest)
{
    constexpr int32_t bridge = 1013; // to be reported to another NPC
    meet({bridge, QUESTSTATE_REWARD, {1}}, smith);
    const auto character = entities->_MyChar;
    // Places the character 6 units from the smith, on the side away from the elder.
    character->SetPos(placeOf(smith) + (placeOf(smith) - placeOf(elder)).normalized() * 6, {}, true);
    run(1);
    // Touching the main quest starts auto quest, which the talk by the button must end.
    touch(window<InterQuickQuest>(NGType::QuickQuest)->mainQuestItem());
    pressTalk();
    EXPECT_TRUE(waitFor([] { return shows(NGType::Inventory); }, 5)) << "the smith offers his service";
    EXPECT_EQ(character->_currentBehaviour(), EntityMyself::CurrentBehaviour::Normal) << "auto quest would continue";
}
