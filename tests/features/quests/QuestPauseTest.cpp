/*
 * Interrupts a running hunt in two ways, by a lost line and by a return to the character
 * selection, and checks that it can go on. The fixture registers the quest in the player's record
 * and sends it to the client. Afterwards the tests compare that record with the count on the
 * screen.
 */
#include "../../world/InZone.h"
#include "engine/Scene.h"
#include "features/quests/QuestManager.h"
#include "hud/InterQuickQuest.h"
#include "net/protocol/packets/Quests.h"

namespace
{
/// The character hunts boars for its main quest.
class QuestPauseTest : public InZone
{
protected:
    // A reference into the player's record, so it shows progress made later.
    _QUEST_DATA& quest = player.record.QuestData[+eQUESTSLOT::QUESTSLOT_EPIC];

    QuestPauseTest()
    {
        constexpr int32_t fiveBoars = 1003;
        player.addExperience(1000); // old enough
        QuestManager::instance()->QuestClear();
        quest = {.nQuestID = fiveBoars, .eQuestState = eQUESTSTATE::QUESTSTATE_REGIST};
        player.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = quest});
        run(0.5);
    }
    static Ref<QuickQuestItem> row() { return window<InterQuickQuest>(NGType::QuickQuest)->mainQuestItem(); }
    static std::string count() { return row()->labelCount->text(); }
    /// Touches the quest until so many have fallen.
    bool hunt(int32_t boars) const
    {
        return waitFor([&] {
            const auto own = EntityMgr::instance()->_MyChar;
            // Presses only while the character is idle, so a hunt under way is not disturbed.
            if (quest.nCount[0] < boars && own->_currentBehaviour() == EntityMyself::CurrentBehaviour::Normal)
                Pilot::press("InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
            return quest.nCount[0] >= boars;
        });
    }
};
} // namespace

TEST_F(QuestPauseTest, WhoComesBackFindsTheQuestAsItWas)
{
    ASSERT_TRUE(hunt(1));
    // Taken before the line drops, so the wait can tell the new login from earlier ones.
    const int logins = service.count<_PACKET_REQUEST_LOGIN>();
    service.dropLines();
    ASSERT_TRUE(waitFor([&] { return service.count<_PACKET_REQUEST_LOGIN>() > logins && player.isInZone; }));
    run(3);
    // Compared with the record instead of a fixed 1, as more boars may have fallen meanwhile.
    EXPECT_EQ(count(), std::to_string(quest.nCount[0]) + "/5");
    ASSERT_TRUE(hunt(2)) << "it goes on";

    returnToCharacters();
    Pilot::press("InterCharacterSelect.viewselectchar.btnStart");
    ASSERT_TRUE(waitFor([&] { return Scenes::find("InGame") && hasArrived(); }));
    run(3);
    EXPECT_EQ(count(), std::to_string(quest.nCount[0]) + "/5");
    ASSERT_TRUE(hunt(5));
    EXPECT_EQ(quest.eQuestState, eQUESTSTATE::QUESTSTATE_REWARD);
}
