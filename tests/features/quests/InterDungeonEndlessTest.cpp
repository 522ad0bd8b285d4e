/*
 * Plays through the endless tower on both sides of the connection: the window with its floors,
 * sweeps and rewards, and the fights on the floors themselves. Tests set the progress with
 * climbTo, which changes the service's record and sends it to the client, and then open the window
 * to read the result. Fights are decided by defeatAll, which works directly on the service's zone,
 * while isOn and hasResult tell what the client has noticed. Because the client lags behind the
 * service, most steps are followed by a short run or a waitFor.
 */
#include "features/quests/InterDungeonEndless.h"
#include "../../world/InZone.h"
#include "assets/AudioManager.h"
#include "engine/Scene.h"
#include "features/quests/InterStageClear.h"
#include "features/quests/InterTutorial.h"
#include "hud/InterMainJoystick.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/World.h"
#include "player/Dates.h"
#include "player/Progress.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "ui/MessageBox.h"
#include "world/TowerBell.h"

namespace
{
class InterDungeonEndlessTest : public InZone
{
protected:
    // Floor IDs are consecutive, so an ID minus `first` is the index of the floor in the records
    // and in the list of nodes: 703 has index 2 and is shown as 3F.
    static constexpr int32_t first = 701, last = 710;
    using Tower = InterDungeonEndless;

    InterDungeonEndlessTest() { MessageBox::Inst(); }

    static Ref<Tower> open()
    {
        Pilot::openWindow("DungeonEndless");
        run(0.5);
        return window<Tower>(NGType::DungeonEndless);
    }
    /// Marks all floors up to `floor` as cleared. `sweeps`: number of sweeps (instant completions of the cleared floors) used
    /// today.
    void climbTo(int32_t floor, int32_t sweeps = 0) const
    {
        // Entries above `floor` keep their old content. To go from a high floor to a lower one,
        // the records must be emptied first.
        for (int32_t id = first; id <= floor; ++id)
            player.record.DungeonData[static_cast<size_t>(id - first)] = {.nDungeonID = id, .nClearCount = sweeps};
        player.send(_PACKET_BROADCAST_DUNGEON_INFO{.DungeonData = player.record.DungeonData});
        run(0.3);
    }
    /// Returns a letter for each floor: C cleared, N next, L locked. A "*" follows the letter of the selected floor.
    static std::string states(const Tower& tower)
    {
        std::string states;
        for (const auto& node : tower.uiDungeonEndlessList->nodeList) {
            // The index of the sprite selects the letter: 0 is locked, 1 is cleared and 2 is next.
            // A floor with no state sprite on adds no letter, which shortens the text and fails
            // the comparison.
            for (size_t i = 0; i < 3; ++i)
                if (node->spriteState[i]->object()->isOn()) states += "LCN"[i];
            if (node->spriteSelect->object()->isOn()) states += '*';
        }
        return states;
    }
    bool isOn(int32_t floor) const { return hasArrived() && GameData::Inst()->curZoneID == floor; }
    void defeatAll() const
    {
        // Reaches just the creatures that exist now. Where monsters come in groups, it must be
        // called again after the next group has appeared.
        auto& zone = player.zone();
        for (auto& [sequence, creature] : zone.creatures)
            if (creature.isAlive()) zone.hurt(creature, 1'000'000, player);
    }
    static bool hasResult()
    {
        const auto result = window<InterStageClear>(NGType::StageClear);
        // The window can exist and be active before its result part is shown, so all three
        // conditions are needed.
        return result && result->IsActive() && result->clearWindow->isActive();
    }
    static bool canEnter(const Tower& tower) { return tower.uiDungeonEndlessInfo->btnStart->isEnabled(); }
    static bool canSweep(const Tower& tower) { return tower.uiDungeonEndlessInfo->btnClear->isEnabled(); }
};
} // namespace

TEST_F(InterDungeonEndlessTest, AllowsOnlyNextFloor)
{
    auto tower = open();
    // Without any cleared floor, the first one is next and also selected; the other nine are
    // locked.
    EXPECT_EQ(states(*tower), "N*LLLLLLLLL");
    EXPECT_TRUE(canEnter(*tower));
    EXPECT_FALSE(canSweep(*tower));
    Pilot::press("InterDungeon_endless.uiTitlebar.Star.buttonAdd");
    run(0.5);
    EXPECT_TRUE(tower->IsActive()) << "star button keeps the tower window";
    tower->OnButtonClose();
    run(0.3);

    climbTo(first + 4);
    tower = open();
    // climbTo(705) clears five floors, which gives five C. The sixth is next, and the window
    // selects it by itself.
    EXPECT_EQ(states(*tower), "CCCCCN*LLLL");
    EXPECT_TRUE(canEnter(*tower));
    EXPECT_TRUE(canSweep(*tower));
    Finger().tap(tower->uiDungeonEndlessList->nodeList[2]->object()->find("OnClick"));
    run(0.3);
    // The star moves to the third floor, but the N stays on the sixth: selecting a floor does not
    // change the progress.
    EXPECT_EQ(states(*tower), "CCC*CCNLLLL");
    EXPECT_EQ(tower->uiDungeonEndlessInfo->labelName->text(), "3F The First Bell");
    EXPECT_FALSE(canEnter(*tower));
    // The button is disabled for a cleared floor, yet a tap on it must still explain why.
    tap(tower->uiDungeonEndlessInfo->btnStart);
    EXPECT_NE(Pilot::text("InterMessage.labelMessage").find("You have won this floor"), std::string::npos);
    tower->OnButtonClose();
    run(0.3);

    climbTo(last);
    tower = open();
    // No floor is next after the last one is cleared, so the selection falls on the last floor.
    EXPECT_EQ(states(*tower), "CCCCCCCCCC*");
    EXPECT_FALSE(canEnter(*tower));
}

TEST_F(InterDungeonEndlessTest, SweepTutorialLeadsToNextFloor)
{
    constexpr size_t howToSweep = 203; // tutorial key
    player.point(ePOINT::LEVEL) = 30;
    // Loading has to be finished before the tutorial counters are changed.
    ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
    // The service and the client hold separate copies of the counters, and both must say that this
    // tutorial has not been seen.
    for (_USER_DATA* user : {&player.record, GameData::Inst()->_UserData.get()}) user->nTutorial.at(howToSweep) = 0;
    const auto tutorial = window<InterTutorial>(NGType::Tutorial);
    climbTo(last);
    open()->OnButtonClose();
    run(3);
    EXPECT_FALSE(tutorial->IsActive()) << "all floors are cleared";
    // climbTo(702) would leave the entries of floors 703 to 710 in place, and the tower would
    // still count as finished.
    player.record.DungeonData = {};
    climbTo(first + 1);
    const auto tower = open();
    ASSERT_TRUE(waitFor([&] { return tutorial->contents->isActive(); }, 5));
    Finger finger;
    // Presses the place on the screen instead of addressing the button, as a player does while the
    // tutorial is showing.
    finger.pressAt(Vec2(tower->uiDungeonEndlessInfo->btnStart->object()->worldPosition()));
    finger.release();
    EXPECT_TRUE(waitFor([this] { return isOn(first + 2); }));
    EXPECT_FALSE(tutorial->IsActive());
    // The tutorial leads into the next floor and must not use up a sweep on the way.
    EXPECT_EQ(service.count<_PACKET_REQUEST_DUNGEON_AUTO>(), 0);
}

TEST_F(InterDungeonEndlessTest, SweepShowsFloorsAndGivesRewards)
{
    constexpr int32_t blueStar = 8;
    climbTo(first + 4);
    const auto stars = [] { return GetItemData_ItemCount(*GameData::Inst()->_UserData, blueStar); };
    const auto before = stars();
    auto tower = open();
    // `list` and `reward` refer to members of the window and are used after it has been closed and
    // opened again, so they depend on the window object staying the same.
    const auto& list = tower->uiDungeonEndlessList;
    tap(tower->uiDungeonEndlessInfo->btnClear);
    EXPECT_TRUE(list->preventTouch->isActive());
    EXPECT_FALSE(canSweep(*tower));

    std::string lit;
    const auto& reward = tower->uiDungeonClearReward;
    // Short frames let the polling below notice the effect of each floor, even when it is lit
    // briefly.
    Time::setFrameStep(0.02);
    EXPECT_TRUE(waitFor(
        [&] {
            for (const auto& node : list->nodeList) {
                // Turns the floor into one digit, for example 703 into '2'. A floor seen in
                // several polls in a row is written once, so the text shows the order in which the
                // floors light up.
                const char floor = static_cast<char>('0' + node->GetZoneID() - first);
                if (node->fxClear->isOn() && (lit.empty() || lit.back() != floor)) lit += floor;
            }
            return reward.goClearReward->isActive();
        },
        8));
    EXPECT_EQ(lit, "01234");
    EXPECT_FALSE(list->preventTouch->isActive());
    run(1);
    const auto icons = reward.uiRewardList->uiTable->items();
    ASSERT_EQ(icons.size(), 3) << "with a red star";
    EXPECT_EQ(icons[0]->get<UIDungeonIcon>()->labelCount->text(), "2,500") << "gold";
    EXPECT_EQ(icons[1]->get<UIDungeonIcon>()->labelCount->text(), "17");
    // The client's stock must grow by the same number that the icon promises.
    EXPECT_EQ(stars(), before + 17);

    // The aura gives two more sweeps. If the window closes during the animation, it shows the rewards when it opens again.
    service.zone(player.record.Pos.nZone).restartAura(player.sequence, 36, 60, 2);
    run(0.3);
    Pilot::press("InterDungeon_endless.uiDungeonClearReward.goClearReward.OnClose");
    tower->OnButtonClose();
    run(0.3);
    tower = open();
    EXPECT_EQ(tower->uiDungeonEndlessInfo->labelEnableClear->text(), "Sweeps left today: 2");
    // With 0.5 the reply has time to arrive before the window closes; with 0.0 the window closes
    // right after the tap. In both cases the six seconds that follow outlast the animation, and
    // the reopened window must show the rewards instead of blocking touches.
    for (const double seconds : {0.5, 0.0}) { // after the reply, and before
        Finger().tap(tower->uiDungeonEndlessInfo->btnClear->object());
        run(seconds);
        tower->OnButtonClose();
        run(6);
        tower = open();
        EXPECT_FALSE(list->preventTouch->isActive());
        ASSERT_TRUE(reward.goClearReward->isActive());
        EXPECT_EQ(reward.uiRewardList->uiTable->items().size(), 3);
        Pilot::press("InterDungeon_endless.uiDungeonClearReward.goClearReward.OnClose");
        run(0.3);
    }
    EXPECT_EQ(tower->uiDungeonEndlessInfo->labelEnableClear->text(), "Sweeps left today: 0");
    // One sweep at the beginning and two from the aura. Opening the window again must not send a
    // further request.
    EXPECT_EQ(service.count<_PACKET_REQUEST_DUNGEON_AUTO>(), 3);
}

TEST_F(InterDungeonEndlessTest, BadgeDependsOnCharacter)
{
    climbTo(first + 4);
    open()->OnButtonClose();
    EXPECT_EQ(Tower::EnableDungeonClear(true), 1);
    // The new data has no cleared floors. The badge must therefore be worked out from the current
    // character, not kept from the one before.
    GameData::Inst()->SetUserData(std::make_shared<_USER_DATA>()); // another character
    EXPECT_EQ(Tower::EnableDungeonClear(true), 0);
}

TEST_F(InterDungeonEndlessTest, SweepAnimationLastsLongerForMoreFloors)
{
    // From 5 to 20 floors the expected times fit 0.5 + 0.015 * floors and 1 + 0.075 * floors: 12
    // floors give 0.68 and 1.9. Four floors stay at 0.5 and 1. Above 20 the times go up in steps,
    // so 21 and 40 floors share the same values while 41 has higher ones.
    const struct
    {
        int32_t floors;
        float first, reward;
    } cases[] = {{4, 0.5f, 1},  {5, 0.575f, 1.375f}, {12, 0.68f, 1.9f}, {20, 0.8f, 2.5f}, {21, 0.9f, 3},
                 {40, 0.9f, 3}, {41, 1.1f, 4},       {61, 1.2f, 4.5f},  {81, 1.3f, 5}};
    // Here `first` is the time from the table and hides the floor constant of the fixture.
    for (const auto& [floors, first, reward] : cases) {
        const auto time = UIDungeonEndlessList::TimeFor(floors);
        EXPECT_NEAR(time.first, first, 0.001f) << floors;
        EXPECT_NEAR(time.reward, reward, 0.001f) << floors;
    }
}

TEST_F(InterDungeonEndlessTest, ClimbsFloorsAndContinuesAfterReconnect)
{
    player.point(ePOINT::LEVEL) = 30;
    // Meant to be polled: each call defeats whatever has appeared since the last one, so later
    // groups fall too, until the result is shown.
    const auto isThrough = [this] {
        defeatAll();
        return hasResult();
    };
    climbTo(first + 1);
    auto tower = open();
    tap(tower->uiDungeonEndlessInfo->btnStart);
    ASSERT_TRUE(waitFor([&] { return isOn(first + 2); }));
    ASSERT_TRUE(waitFor(isThrough, 30));
    const auto icons = window<InterStageClear>(NGType::StageClear)->uiRewardList->uiTable->items();
    ASSERT_EQ(icons.size(), 3) << "gold, blue stars, a red star";
    EXPECT_EQ(icons[1]->get<UIDungeonIcon>()->labelCount->text(), "20");
    ASSERT_TRUE(waitFor([&] { return isOn(first + 3); })) << "enters the next floor automatically";
    run(0.5);
    EXPECT_TRUE(window<InterMainJoystick>(NGType::MainJoystick)->GetAuto()) << "auto play stays on";

    // The connection is lost before the result arrives.
    service.dropConnections();
    // After the loss, the fight can go on only when the service has the character in a zone again.
    ASSERT_TRUE(waitFor([&] { return player.isInZone; }));
    ASSERT_TRUE(waitFor(isThrough, 30));
    // This time the connection breaks while the result is showing. The climb must still go on to
    // the next floor.
    service.dropConnections();
    ASSERT_TRUE(waitFor([&] { return isOn(first + 4); }));
    Pilot::goTo(101);
    ASSERT_TRUE(waitFor([&] { return isOn(101); }));
    EXPECT_EQ(player.dungeon(first + 3).nDungeonID, first + 3);
    player.send(_PACKET_BROADCAST_DUNGEON_INFO{.DungeonData = player.record.DungeonData});
    run(0.3);
    tower = open();
    // Two floors come from climbTo and two were won in the fights, so 705 is next.
    EXPECT_EQ(states(*tower), "CCCCN*LLLLL");
    constexpr int32_t top = 709;
    // The count rises by one if the request really reached the service. Together with the
    // unchanged zone, this shows that the service itself refuses a floor beyond the next one.
    const int asked = service.count<_PACKET_REQUEST_CHANGE_ZONE>();
    EntityMgr::instance()->_MyChar->ChangeZone(top, {}); // not offered by the window
    run(1);
    EXPECT_EQ(service.count<_PACKET_REQUEST_CHANGE_ZONE>(), asked + 1);
    EXPECT_EQ(player.record.Pos.nZone, 101);
}

TEST_F(InterDungeonEndlessTest, BellRingsWhenBossIsDefeated)
{
    player.point(ePOINT::LEVEL) = 30;
    climbTo(first + 1);
    tap(open()->uiDungeonEndlessInfo->btnStart);
    ASSERT_TRUE(waitFor([this] { return isOn(first + 2); }));
    const auto bell = Scenes::findComponent<TowerBell>();
    ASSERT_TRUE(bell);
    const auto body = bell->object()->find("Body");
    // std::remainder maps the angle to the range from -180 to 180. An angle of 359 degrees becomes
    // -1 and does not count as a swing.
    const auto swings = [&] { return std::abs(std::remainder(body->rotation().toEuler().z, 360.0f)) > 4; };
    const auto isHeard = [] {
        // Sounds are looked up by name among the children of the audio manager's object.
        return std::ranges::any_of(AudioManager::instance()->object()->children(), [](const auto& sound) {
            return sound->name.find("tower_bell") != std::string::npos;
        });
    };
    run(2);
    defeatAll(); // the first group of monsters
    run(4);
    // Checks that the bell is still and silent after the first group, so that the later ringing
    // can be tied to the second one.
    EXPECT_FALSE(swings() || isHeard());
    defeatAll();
    ASSERT_TRUE(waitFor(swings, 30));
    EXPECT_TRUE(isHeard());
    EXPECT_FALSE(hasResult()) << "result would cover the bell";
    // The bell must be near the middle of the picture, at most a tenth of the screen's width to
    // either side. There may be no screen position at all, hence the assertion before it is read.
    const auto seen = Camera::main()->toScreen(body->worldPosition());
    ASSERT_TRUE(seen);
    EXPECT_NEAR(seen->x, Screen::width() / 2, Screen::width() / 10);
    EXPECT_TRUE(waitFor(&hasResult, 4));
    EXPECT_TRUE(waitFor([this] { return isOn(first + 3); })) << "next floor starts without delay";
}
