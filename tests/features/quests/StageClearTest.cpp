/*
 * Checks when and how the result window of a finished dungeon appears, by playing the service's
 * part against a running client. A test first sets the client's zone type, then sends packets for
 * deaths and for the end of the dungeon, lets time pass and inspects the windows. A dead boss
 * leads to a slow-motion effect and an animation before the window; chat can delay it further.
 * Leaving or continuing is measured by the zone change requests that reach the service. The zone
 * type, the party and the table rows are client state that the tests write directly, so they must
 * be set before the packet that depends on them.
 */
#include "../../world/InZone.h"
#include "engine/Animator.h"
#include "engine/ui/Input.h"
#include "engine/ui/TouchInput.h"
#include "features/quests/InterStageClear.h"
#include "features/quests/InterStageClearGuild.h"
#include "features/social/InterChatting.h"
#include "features/social/InterChattingMini.h"
#include "features/social/PartyManager.h"
#include "hud/InterItemAcquire.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/World.h"
#include "player/Creatures.h"
#include "player/UserItems.h"
#include "tables/rows/GuildRows.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "WithQuests.h"
#include "world/AnimationMgr.h"
#include "world/CameraManager.h"
#include "world/EntityPet.h"
#include "world/GameMain.h"
#include "world/overhead/UIEntityText.h"

namespace
{
using enum eZONETYPE;

/// The result window of a dungeon. The village acts as the dungeon. The creatures that add() creates exist only in the client.
class StageClearTest : public InZone
{
protected:
    // The last two are entity IDs for FindID() and the death packets. They are separate from the
    // creature rows 3004 and 3002 that are passed to add().
    static constexpr int32_t mine = 401, bossID = 1'000'000, banditID = 1'000'001;
    const Ref<EntityMyself> own = entities->_MyChar;
    const Held<_USER_DATA> user = GameData::Inst()->_UserData;

    // Changes only the client's field: nobody travels and the service is not told.
    static void isIn(eZONETYPE type) { GameData::Inst()->curZoneType = type; }
    Ref<Entity> add(int32_t id, int32_t creature) const
    {
        // The entity may appear later than the call, so its position can be set only after
        // FindID() returns it. EXPECT is used because ASSERT cannot stand in a function that
        // returns a value.
        entities->InsertNPC(id, creature);
        EXPECT_TRUE(waitFor([&] { return static_cast<bool>(entities->FindID(id)); }));
        const auto added = entities->FindID(id);
        added->SetPos(own->entityGO->worldPosition() + Vec3(2, 0, 0), {}, false);
        added->SetVisible(true);
        return added;
    }
    Ref<Entity> addBoss() const { return add(bossID, 3004); }
    void dies(int32_t id) const
    {
        // The player counts as the killer. The pause gives the client time to handle the packet.
        player.send(_PACKET_BROADCAST_CREATURE_DIE{.nAttackID = own->_ID, .nDeadID = id});
        run(0.3);
    }
    void ends(const _PACKET_BROADCAST_DUNGEON_CLEAR& result) const
    {
        player.send(result);
        run(0.3);
    }
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds, which the window must show as 01:02:05.
    void endsMine() const { ends({.nDungeonID = mine, .nClearTime = 3725}); }
    static Ref<InterStageClear> result() { return window<InterStageClear>(NGType::StageClear); }
    // An opened window is not enough: it is already open while the effect and the animation play,
    // and clearWindow becomes active only after them. The first check covers the time before the
    // window exists.
    static bool isShown() { return result() && result()->IsActive() && result()->clearWindow->isActive(); }
    static Ref<InterChatting> chat() { return window<InterChatting>(NGType::Chatting); }
    // Leaves the text in the input without sending it. A test that wants the message sent calls
    // submit() itself.
    static void write(const std::string& words)
    {
        tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
        tap(chat()->uiInput);
        Finger::type(words);
    }
    // The effect slows the character's animator, so a speed below 1 tells that slow motion is
    // still on.
    bool isSlow() const { return own->_animationMgr->_animator->speed < 1; }
    // The camera leaves the character for the animation. A distance below 2 shows that it has come
    // back.
    bool isFollowed() const
    {
        const auto& rig = GameData::Inst()->gamemain->cameramanager->object();
        return (rig->worldPosition() - own->entityGO->worldPosition()).length() < 2;
    }
    static void pressBack()
    {
        TouchInput::key(Key::Back, true);
        TouchInput::key(Key::Back, false);
        run(0.3);
    }
};
} // namespace

TEST_F(StageClearTest, BossDeathShowsFinishingBlowBeforeResult)
{
    isIn(ZONETYPE_GOLD_DUNGEON);
    const auto boss = addBoss();
    // A second creature that dies after the boss. It must not take the boss's place in the
    // animation.
    add(banditID, 3002);
    // The pet has to be visible first, or its hiding and return could not be checked.
    SocketMng::Inst()->PacketManager->Send_ReqPetSummon({}, player.record.PetData[0].nPetID);
    ASSERT_TRUE(waitFor([&] { return own->_pet && own->_pet->HasFigure(); }));
    // Kept for comparison, since the animation takes layers away from the camera and must give all
    // of them back.
    const int allLayers = Camera::main()->layers;
    dies(bossID);
    dies(banditID);
    // After a death, the client must keep the entity for the animation despite this packet.
    // Without a death the same packet removes it, as the next test shows.
    player.send(_PACKET_BROADCAST_CREATURE_REMOVE{.nSequenceID = bossID});
    run(3);
    ASSERT_TRUE(boss) << "boss was removed before the animation";
    // The death packet came more than 3 seconds ago, but the client holds the death back until the
    // animation plays it.
    EXPECT_FALSE(boss->_bIsDead);

    endsMine();
    EXPECT_TRUE(result()->fx->isActive());
    EXPECT_TRUE(isSlow());
    // Back must neither close the window nor skip the effect.
    pressBack();
    endsMine(); // repeated after a reconnect
    EXPECT_FALSE(isShown());
    EXPECT_TRUE(result()->IsOpened());

    // The effect comes first. When it ends, speed returns to normal and the animation starts with
    // the ground layer (bit 0) and the pet hidden.
    ASSERT_TRUE(waitFor([&] { return !result()->fx->isActive(); }, 4));
    EXPECT_FALSE(isSlow());
    EXPECT_FALSE(Camera::main()->layers & 1) << "ground is hidden";
    EXPECT_FALSE(own->_pet->HasFigure()) << "pet would cover the animation";
    pressBack();
    ASSERT_TRUE(waitFor([&] { return boss->_bIsDead; }, 10));
    const auto distance = [&] { return (boss->entityGO->position() - own->entityGO->position()).length(); };
    // Measured at the moment of death. The boss must then be thrown at least half a unit further
    // away before the window opens.
    const float before = distance();
    ASSERT_TRUE(waitFor(isShown, 2));
    pressBack();
    EXPECT_TRUE(isShown()) << "input right after the window opens is ignored";
    EXPECT_GT(distance(), before + 0.5f);
    EXPECT_EQ(result()->labelClearTime->text(), "01:02:05");
    EXPECT_FALSE(own->SkillLockActionMode);
    EXPECT_TRUE(own->_pet->HasFigure());
    run(1);
    EXPECT_EQ(Camera::main()->layers, allLayers);
    // Movement and camera must both work again behind the open window, so the character walks 4
    // units and the camera has to follow.
    EXPECT_TRUE(own->MoveToPos(own->entityGO->worldPosition() + Vec3(0, 0, 4), false));
    run(2);
    EXPECT_TRUE(isFollowed());

    endsMine();
    EXPECT_TRUE(isShown()) << "animation plays only once";
    // Unlike the press above, this one comes seconds after the window opened, so it counts: it
    // closes the window and asks for the zone change.
    pressBack();
    EXPECT_FALSE(result()->IsOpened());
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 1) << "leaves the cleared dungeon";
}

TEST_F(StageClearTest, ShowsResultAtOnceWithoutDeadBoss)
{
    isIn(ZONETYPE_GOLD_DUNGEON);
    const auto boss = addBoss();
    player.send(_PACKET_BROADCAST_CREATURE_REMOVE{.nSequenceID = bossID});
    run(0.2);
    // The reference turns false once the entity is gone, so no boss is left to animate.
    EXPECT_FALSE(boss) << "removed from view, not killed";
    // Opened beforehand to check that the result closes it.
    const auto fallen = NGUIManager::instance()->GetUI<InterRevive>(NGType::Revive, true);
    fallen->OnOpen(InterRevive::Death, "", 0);
    endsMine();
    EXPECT_TRUE(isShown());
    EXPECT_FALSE(fallen->IsOpened()) << "revive window would cover the result";
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::MainMenu));
    EXPECT_FALSE(isSlow());
    pressBack();

    // A boss that died in the previous zone has no effect.
    addBoss();
    dies(bossID);
    SceneChanger::Inst()->ChangeScene(player.record.Pos.nZone);
    // The character still counts as arrived right after the call. Without this first wait, the
    // second one would succeed at once, before the zone has been left.
    ASSERT_TRUE(waitFor([this] { return !hasArrived(); }));
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    isIn(ZONETYPE_GOLD_DUNGEON);
    endsMine();
    EXPECT_TRUE(isShown());
}

TEST_F(StageClearTest, DeadMemberLeavesAfterPartyVictory)
{
    isIn(ZONETYPE_PARTY_DUNGEON);
    // The service's record and the client have to agree that the player is dead, so the points are
    // set before the death is sent.
    player.point(ePOINT::HP) = 0;
    dies(own->_ID);
    endsMine();
    // Leaves enough time for a revive window to open, which must not happen.
    run(5);
    ASSERT_TRUE(isShown());
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::Revive)) << "no paid revival after the victory";
    pressBack();
    EXPECT_FALSE(isShown());
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 1);
}

TEST_F(StageClearTest, ShowsDeadBossAndThenPartyMembers)
{
    isIn(ZONETYPE_PARTY_DUNGEON);
    const auto party = std::make_shared<_PARTY>(_PARTY{.nPartyID = 7});
    party->PartyMember[0] = {
        .eMemberState = eMEMBERSTATE::MEMBERSTATE_MEMBER, .nOnline = 1, .PCInfo = player.creature()};
    for (const size_t i : {1, 2}) {
        // Copies the player's own entry into the slot and binds the name to that slot. Only the ID
        // (2001 or 2002) and the name are changed, so both friends share the player's zone until
        // the next change below.
        auto& friends = party->PartyMember.at(i) = party->PartyMember[0];
        friends.PCInfo.dwPlayerID = static_cast<uint32_t>(2000 + i);
        friends.PCInfo.szName = i == 1 ? "Mei" : "Bao";
    }
    party->PartyMember[2].PCInfo.Move.nZone = 102; // member outside the dungeon
    PartyManager::instance()->_selfParty = party;
    const auto boss = addBoss();
    dies(bossID);
    endsMine();
    run(3);
    EXPECT_TRUE(boss);
    EXPECT_FALSE(isShown());
    // The label must still name Mei later, so the victors have to be noted when the dungeon ends,
    // not when the window opens. Bao is missing there because of the other zone.
    PartyManager::instance()->_selfParty = nullptr; // the member leaves at once
    write("What a fight");
    run(8);
    EXPECT_FALSE(isShown()) << "waits for the message";
    chat()->uiInput->submit();
    ASSERT_TRUE(waitFor(isShown, 3));
    EXPECT_EQ(result()->labelVictors->text(), "Won together: " + player.record.szNickName.str() + ", Mei");
    run(0.3);
    EXPECT_FALSE(own->entityText->entityInfo->textName->isVisible()) << "names above characters are hidden";
    pressBack();

    // With no party left, the second result must not repeat the names of the first.
    endsMine();
    EXPECT_TRUE(isShown());
    EXPECT_EQ(result()->labelVictors->text(), "");
}

TEST_F(StageClearTest, TowerWaitsWhilePlayerWrites)
{
    isIn(ZONETYPE_ENDLESS_DUNGEON);
    addBoss();
    // Here the writing starts before the dungeon ends, so the window does not even open. The
    // effect has to wait as well, and the text must stay untouched.
    write("Which floor are you on");
    dies(bossID);
    endsMine();
    run(20);
    EXPECT_FALSE(result()->IsOpened());
    EXPECT_EQ(chat()->uiInput->text(), "Which floor are you on");
    chat()->uiInput->submit();
    run(0.5);
    EXPECT_TRUE(result()->IsOpened() && result()->fx->isActive());
    EXPECT_TRUE(waitFor(isShown, 20));
}

TEST_F(StageClearTest, OpenedChatDelaysResult)
{
    isIn(ZONETYPE_PARTY_DUNGEON);
    tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
    endsMine();
    // The open chat alone holds the result back at this point. Typing then has to extend the delay
    // beyond the 12 seconds that ReadingChatDelaysResultOnlyBriefly allows.
    run(5);
    EXPECT_FALSE(isShown());
    tap(chat()->uiInput);
    Finger::type("Wait");
    run(20);
    EXPECT_EQ(chat()->uiInput->text(), "Wait");
    EXPECT_FALSE(isShown());
}

TEST_F(StageClearTest, TypingNameInBlockListDelaysResult)
{
    isIn(ZONETYPE_PARTY_DUNGEON);
    tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
    tap(chat()->toggleTab.back()); // block list
    // Outlasts the delay for mere reading, so that time spent in the chat before the dungeon ends
    // is not what holds the result back.
    run(15);
    tap(chat()->chatNameList_Block->uiButtonAdd);
    endsMine();
    run(5);
    tap(chat()->chatNameList_Block->uiInputBox->input);
    Finger::type("Me");
    run(20);
    EXPECT_FALSE(isShown());
}

TEST_F(StageClearTest, ReadingChatDelaysResultOnlyBriefly)
{
    isIn(ZONETYPE_PARTY_DUNGEON);
    tap(window<InterChattingMini>(NGType::ChattingMini)->uiReuseContainer);
    endsMine();
    EXPECT_TRUE(waitFor(isShown, 12));
}

TEST_F(StageClearTest, FinishingBlowEndsAfterConnectionLoss)
{
    isIn(ZONETYPE_GOLD_DUNGEON);
    addBoss();
    dies(bossID);
    endsMine();
    // The animation is under way when the connection drops. The client must finish it on its own
    // and return the camera to the character after the new login.
    run(3.5);
    EXPECT_FALSE(isShown());
    service.dropConnections();
    ASSERT_TRUE(waitFor(isShown, 15));
    ASSERT_TRUE(waitFor([this] { return player.isInZone; }));
    run(1);
    EXPECT_TRUE(isFollowed());
    tap(result()->btnConfirm2);
    EXPECT_FALSE(result()->IsOpened());
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 1);
}

TEST_F(StageClearTest, ShowsGainedItemsNotTotals)
{
    isIn(ZONETYPE_EXP_DUNGEON);
    constexpr int32_t potion = 10001, tea = 10002;
    const auto stack = GetItemData_ItemID(*user, potion, 1);
    ASSERT_TRUE(stack);
    const int32_t had = stack->nCount;

    _REWARD_DATA reward;
    reward.nPoint[+ePOINT::GOLD] = 700;
    // The packet carries the new total of a stack, not the gain: with 20 potions before, it says
    // 25 and the window must show 5. The tea has a new serial, so its total of 3 is also its gain.
    reward.ItemData[0] = {.nSerial = stack->nSerial, .nItemID = potion, .nCount = had + 5};
    reward.ItemData[1] = {.nSerial = 900'000, .nItemID = tea, .nCount = 3};
    // Adds a space after each label, so an icon without a number shows up as two spaces in a row.
    const auto shown = [&] {
        ends({.nDungeonID = mine, .RewardData = reward});
        std::string counts;
        for (const auto& icon : result()->uiRewardList->uiTable->items())
            counts += icon->template get<UIDungeonIcon>()->labelCount->text() + " ";
        return counts;
    };
    InterItemAcquire::AddTextAcquire(potion, 5);
    const auto notice = window<InterItemAcquire>(NGType::ItemAcquire)->itemAcquires[0]->object();
    EXPECT_TRUE(notice->isOn());
    EXPECT_EQ(shown(), "700 5 3 ") << "items are not in the bag yet";
    EXPECT_FALSE(notice->isOn()) << "notice would cover the result";
    // Now the bag already holds the new totals. Comparing with the bag would give 0, so the client
    // has to remember the amounts from before.
    player.send(_PACKET_BROADCAST_PLAYER_REWARD{.RewardData = reward});
    EXPECT_EQ(shown(), "700 5 3 ") << "items are in the bag";

    // The items arrived during a connection loss, and came with the next login.
    player.give(potion, 5);
    service.dropConnections();
    player.give(potion, 4);
    // The service had counted 5 more before the loss and 4 more during it. The gain is had + 9
    // minus had + 5, which is 4.
    reward.ItemData[0].nCount = had + 9;
    ASSERT_TRUE(waitFor([&] { return player.isInZone; }));
    EXPECT_EQ(shown(), "700 4 3 ");

    // After a new login, the previous amounts are unknown.
    result()->OnClose(false);
    isIn(ZONETYPE_FIELD); // a dungeon has no way to the character selection
    enterAgain();
    isIn(ZONETYPE_EXP_DUNGEON);
    // The potion's label is empty rather than showing the total, hence the two spaces.
    EXPECT_EQ(shown(), "700  3 ");
}

TEST_F(StageClearTest, TowerContinuesToNextFloorAutomatically)
{
    isIn(ZONETYPE_ENDLESS_DUNGEON);
    auto& zones = TableManager::instance()->mTableZone;
    // Two floors with consecutive IDs: 9701 leads to 9702, and 9702 has no floor after it.
    for (const uint32_t floor : {9701u, 9702u})
        zones.Add(floor, {.dwID = static_cast<int32_t>(floor), .dwZoneType = ZONETYPE_ENDLESS_DUNGEON});
    const auto leaves = [] { return result()->btnConfirm2->isActive(); };

    ends({.nDungeonID = 9702});
    EXPECT_TRUE(leaves()) << "highest floor";
    // Longer than the countdown of 5 seconds, to show that the highest floor starts none.
    run(7);
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 0);
    result()->OnClose(false);

    ends({.nDungeonID = 9701});
    EXPECT_FALSE(leaves());
    EXPECT_EQ(result()->labelWaitNext->text(), "Next in 5");
    pressBack();
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 0) << "Back key must not leave the dungeon";
    MessageBox::Inst(); // as the lobby does
    MessageBox::Ask("Leave the dungeon?", [] {});
    // Also longer than the countdown. After the question is closed, the count must go on down to 1
    // and only then send the request.
    run(8);
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 0) << "open question pauses the countdown";
    Pilot::press("MessagePopup.buttonDatas2.button");
    EXPECT_TRUE(waitFor([] { return result()->labelWaitNext->text() == "Next in 1"; }, 5));
    ASSERT_TRUE(waitFor([this] { return service.count<_PACKET_REQUEST_CHANGE_ZONE>() == 1; }, 4));
    EXPECT_EQ(service.last<_PACKET_REQUEST_CHANGE_ZONE>()->nZoneID, 9702);
    EXPECT_FALSE(result()->IsOpened());
}

TEST_F(StageClearTest, TowerStopsWhenQuestIsComplete)
{
    constexpr int32_t floor = 703, keeper = 7083, quest = 9703;
    const SampleQuestRows rows;
    // The quest asks for two kills of the keeper. The two records below report one kill, then
    // both.
    rows.add(quest, eQUESTTYPE::QUESTTYPE_EPIC, {+eQUESTTRIGGER::QUESTTRIGGER_KILL_MONSTER_ID, keeper, 2});
    isIn(ZONETYPE_ENDLESS_DUNGEON);
    // Leaves the sample quest as the only one that can stop the tower.
    QuestManager::instance()->QuestClear();
    const auto tell = [this](const _QUEST_DATA& record) {
        player.send(_PACKET_BROADCAST_QUEST_UPDATE{.QuestData = record});
        run(0.2);
    };
    tell({quest, eQUESTSTATE::QUESTSTATE_REGIST, {1}});
    ends({.nDungeonID = floor});
    EXPECT_EQ(result()->labelWaitNext->text(), "Next in 5") << "one monster is missing";
    result()->OnClose(false);

    tell({quest, eQUESTSTATE::QUESTSTATE_REWARD, {2}});
    ends({.nDungeonID = floor});
    EXPECT_EQ(result()->labelWaitNext->text(), "Tea Mei is waiting for you.");
    run(7);
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 0);
    EXPECT_TRUE(result()->btnNext->isActive()) << "can still continue";
    // Without a countdown, Back leaves the dungeon. While the tower counts down, the same key
    // sends no request.
    pressBack();
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 1);
    EXPECT_FALSE(result()->IsOpened());
}

TEST_F(StageClearTest, ShowsTitleByDungeonType)
{
    auto& zones = TableManager::instance()->mTableZone;
    _REWARD_DATA two;
    two.nPoint[+ePOINT::GOLD] = two.nPoint[+ePOINT::RUBY] = 5;
    // An empty title means that the window shows a grade instead. For rank 4 that is the sprite
    // Grade_S02.
    const struct
    {
        eZONETYPE type;
        _REWARD_DATA reward;
        bool hasWon;
        std::string title, rewards;
    } cases[] = {{ZONETYPE_EXP_DUNGEON, {}, false, "", "Rewards"},
                 {ZONETYPE_COLLECT_DUNGEON, {}, false, "Done!", "Rewards"},
                 {ZONETYPE_FACTION_DUNGEON, two, false, "Reward for taking part", "Reward for taking part"},
                 // In this case, the inventory is full.
                 {ZONETYPE_MUNPA_BATTLE, {}, true, "Rewards for the victors", "Rewards for the victors"}};
    for (const auto& [type, reward, hasWon, title, rewards] : cases) {
        SCOPED_TRACE(+type);
        isIn(type);
        // The row ID is derived from the type, so the cases do not share a row. The value in
        // dwClearTypereward1 makes the dungeon one with grades; the last case below leaves it out.
        zones.Add(9000 + +type, {.dwID = 9000 + +type, .dwZoneType = type, .dwClearTypereward1 = 1});
        ends({.nDungeonID = 9000 + +type, .nClearRank = 4, .RewardData = reward});
        const auto window = result();
        // Called for all types, though only the war types may react: the first two cases must keep
        // their own titles.
        window->ShowFactionResult(hasWon); // result of a war, shown after the animation
        EXPECT_EQ(window->goTitleNoGrade->isActive() ? window->goTitleNoGrade->text() : "", title);
        EXPECT_EQ(window->uiDungeonGrade->spriteGrade->isActive(), title.empty());
        EXPECT_EQ(window->labelReward->text(), rewards);
        EXPECT_TRUE(!title.empty() || window->uiDungeonGrade->spriteGrade->spriteName() == "Grade_S02");
        pressBack();
    }

    isIn(ZONETYPE_EXP_DUNGEON);
    zones.Add(9100, {.dwID = 9100, .dwZoneType = ZONETYPE_EXP_DUNGEON});
    ends({.nDungeonID = 9100});
    EXPECT_FALSE(result()->goTitleGrade->isActive()) << "dungeon without grades";
    EXPECT_EQ(result()->goTitleNoGrade->text(), "Done!");
}

TEST_F(StageClearTest, GuildResultShowsSharedAndOwnRewards)
{
    isIn(ZONETYPE_MUNPA_DUNGEON);
    auto& levels = TableManager::instance()->mTableGuildDungeon;
    _TABLE_GUILD_DUNGEON level;
    // Slot 0 stays empty here, as does slot 1 of the individual rewards. Empty slots must not
    // produce icons, so the tables read "20 " and "3 4 ".
    level._RewardGuild[1] = {.dwReward = 10001, .dwRewardCount = 20};
    level.RewardIndividual[0] = {.dwReward = 10002, .dwRewardCount = 3};
    level.RewardIndividual[2] = {.dwReward = 10001, .dwRewardCount = 4};
    levels.Add(91, level);
    // The only difference between the levels 91 and 92, so the additional text has to come from
    // it.
    level.StoreProduct[1] = 7;
    levels.Add(92, level);

    // The rewards are chosen by this level. The dungeon ID in the packet is 601 both times.
    GameData::Inst()->nMunpaDungeonLevel = 91;
    ends({.nDungeonID = 601, .nClearTime = 59});
    // The new variable hides the method of the same name within its own initializer, so the call
    // needs this->.
    const auto window = this->window<InterStageClearGuild>(NGType::StageClearGuild);
    const auto counts = [](const Ref<Table>& table) {
        std::string counts;
        for (const auto& icon : table->items()) counts += icon->get<UIDungeonIcon>()->labelCount->text() + " ";
        return counts;
    };
    EXPECT_EQ(window->labelClearTime->text(), "00:00:59");
    EXPECT_EQ(counts(window->uiTable1), "20 ");
    EXPECT_EQ(counts(window->uiTable2), "3 4 ");
    EXPECT_FALSE(window->labelRewardText->isActive());

    GameData::Inst()->nMunpaDungeonLevel = 92;
    ends({.nDungeonID = 601});
    EXPECT_TRUE(window->labelRewardText->isActive());
    tap(window->btnConfirm);
    EXPECT_FALSE(window->IsOpened());
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), 1);
}
