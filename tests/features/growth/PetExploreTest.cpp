/*
 * Sends pets on expeditions, moves the service's clock forward and then collects the reward or
 * recalls the pets. Each test gets hold of the window in `explore` first, through `open` or the
 * menu; the first area is then selected. For the selected area the window shows one of three
 * panels: making, progress or result. `service.forcedRoll` fixes the outcome and may be set after
 * the pets have left, as long as the reward has not been collected. Client and service keep
 * separate records, and the helpers `held` and `isFree` look at both.
 */
#include "../../SampleIds.h"
#include "../../world/InZone.h"
#include "features/growth/ExploreDada.h"
#include "features/growth/InterPetExplore.h"
#include "hud/InterMainSubMenu.h"
#include "net/SocketMng.h"
#include "packets/PacketManager.h"
#include "player/Pets.h"
#include "player/Progress.h"
#include "player/UserItems.h"

namespace
{
constexpr int32_t boarPet = 5040, snowHorse = 5050, lostPet = 5990; // without a table row
constexpr int32_t riverBanks = 1, bambooDepths = 2, mineArea = 3;
constexpr int32_t strongTea = 10002, travelScroll = 36, boarBristles = 4001;

class PetExploreTest : public InZone
{
protected:
    _USER_DATA& user = *GameData::Inst()->_UserData;
    Ref<InterPetExplore> explore;

    PetExploreTest()
    {
        // Both records get the same pets. `lostPet` comes first, so in each test the window has to
        // cope with a pet it can't look up. Level 5 opens the first two areas but not the mine,
        // which asks for 40.
        for (_USER_DATA* const record : {&player.record, &user}) {
            for (const int32_t pet : {lostPet, wolfPet, boarPet, snowHorse})
                UpdatePetData(*record, {.nPetID = pet, .nLevel = 1});
            record->nPoint[+ePOINT::LEVEL] = 5;
        }
    }
    void open()
    {
        Pilot::openWindow("PetExplore");
        explore = window<InterPetExplore>(NGType::PetExplore);
        run(0.5);
    }
    UIPetExploreMake& making() const { return *explore->uiPetExplore->uiPetExploreMake; }
    UIPetExploreProgress& progress() const { return *explore->uiPetExplore->uiPetExploreProgress; }
    UIPetExploreResult& result() const { return *progress().uiPetExploreResult; }
    static bool shows(const Component& panel) { return panel.object()->isActive(); }

    // Returns null for an area that is not listed; `choose` dereferences the result, so it needs
    // an id from the table.
    Ref<MonsterArea> area(int32_t id) const
    {
        for (const auto& row : explore->uiPetExplore->uiTableArea->items())
            if (const auto found = row->get<MonsterArea>(); found->GetTblId() == id) return found;
        return nullptr;
    }
    void choose(int32_t id) const { tap(area(id)->toggle); }
    // Cards are taken from the making panel, so this is meant for an area without a running
    // expedition.
    Ref<PetItem> item(int32_t pet) const
    {
        for (const auto& card : making().uiTablePet->items())
            if (const auto found = card->get<PetItem>(); found->petdata->nPetID == pet) return found;
        return nullptr;
    }
    /// Sends `pets` to the selected area.
    void sendOut(std::initializer_list<int32_t> pets) const
    {
        // A tap toggles the selection, so a pet that is already selected would be left behind.
        for (const int32_t pet : pets) tap(item(pet));
        tap(making().buttonExplore);
    }
    void passHours(double hours)
    {
        // Moves the clock in one jump, then runs briefly so that the window can notice.
        // Expeditions here last 3 hours; 3.01 passes the end by 36 seconds.
        service.setNow(service.now() + TimeSpan::hours(hours));
        run(1.5);
    }
    int64_t held(int32_t item) const
    {
        // Reports a difference between the two records, then returns the service's count.
        EXPECT_EQ(GetItemData_ItemCount(user, item), GetItemData_ItemCount(player.record, item)) << item;
        return GetItemData_ItemCount(player.record, item);
    }
    // True just when both records agree that the pet is at home. A false result therefore means
    // that at least one of them has it away.
    bool isFree(int32_t pet) const { return !IsPetAdventure(user, pet) && !IsPetAdventure(player.record, pet); }
};
} // namespace

TEST_F(PetExploreTest, ExpeditionOfTwoPetsBringsReward)
{
    Pilot::press("InterMainMenu.uiButtons0");
    run(1);
    const auto menu = window<InterMainSubMenu>(NGType::MainSubMenu);
    for (const auto& icon : menu->object()->getAllBelow<SubMenuIcon>())
        if (icon->object()->name == "ui_icon_quest_petExplore") tap(icon);
    run(1);
    explore = window<InterPetExplore>(NGType::PetExplore);
    ASSERT_TRUE(explore && shows(making())) << "first area is selected";
    EXPECT_TRUE(item(fox)->IsCondition()) << "pet belongs to a preset";
    EXPECT_FALSE(making().buttonExplore->isEnabled());
    // The fox is barred, so the wolf and the snow horse fill the two places and the boar is turned
    // away. The 44% belongs to that pair. Swapping the wolf for the boar below sends out the snow
    // horse and the boar.
    for (const int32_t pet : {fox, wolfPet, snowHorse, boarPet}) tap(item(pet));
    EXPECT_FALSE(item(boarPet)->IsSelect()) << "at most two pets for this area";
    EXPECT_EQ(making().labelProbability->text(), "Success: 44%");
    tap(item(wolfPet));
    tap(item(boarPet));
    tap(making().buttonExplore);

    ASSERT_TRUE(shows(progress()));
    EXPECT_FALSE(isFree(boarPet));
    EXPECT_TRUE(isFree(wolfPet));
    run(1);
    // About a second has passed of 3 hours, so the time reads 02:59 and some seconds; four
    // characters are compared to keep the check independent of the exact moment.
    EXPECT_EQ(progress().labelTime->text().substr(0, 4), "02:5");
    EXPECT_EQ(progress().petsObj->goModel->childCount(), 2u);
    // The pets walk on the spot while the scenery slides to the left, which lowers its x.
    const float before = progress().scenery->position().x;
    run(0.2);
    EXPECT_LT(progress().scenery->position().x, before);

    // Set after departure and still effective: the outcome is not settled when the pets are sent.
    service.forcedRoll = true;
    passHours(3.01);
    EXPECT_TRUE(area(riverBanks)->completeStemp->object()->isActive());
    EXPECT_EQ(progress().ingLabel->text(), "They are back!");
    tap(progress().buttonResult);
    ASSERT_TRUE(shows(result()));
    EXPECT_EQ(result().labelSuccessText->text(), "A great treasure!");
    EXPECT_EQ(held(boarBristles), 9) << "triple reward";
    EXPECT_EQ(user.nPoint[+ePOINT::GOLD], player.point(ePOINT::GOLD));
    tap(result().buttonDone);
    EXPECT_TRUE(isFree(boarPet));
    EXPECT_TRUE(shows(making())) << "area is free again";
}

TEST_F(PetExploreTest, FullBagDelaysRewardWithoutLoss)
{
    service.forcedRoll = true;
    open();
    choose(bambooDepths);
    sendOut({wolfPet, snowHorse, boarPet});
    passHours(3.01);
    // Shrinks the bag in the service's record alone and remembers the old size. The client still
    // sees room and sends the request, so the refusal has to come from the service.
    const int32_t places = std::exchange(player.record.nBuySlot[+eBUYSLOT::BUYSLOT_INVENTORY], 1);
    tap(progress().buttonResult);
    EXPECT_FALSE(shows(result()));
    EXPECT_FALSE(isFree(wolfPet)) << "pet keeps its reward";

    player.record.nBuySlot[+eBUYSLOT::BUYSLOT_INVENTORY] = places;
    tap(progress().buttonResult);
    ASSERT_TRUE(shows(result()));
    const int64_t tea = held(strongTea), scrolls = held(travelScroll);
    EXPECT_EQ(tea, 3);
    EXPECT_GE(scrolls, 3) << "fifth item of the reward, not displayed";

    // Sent past the window, which already shows the result. A second claim for the same expedition
    // must add nothing, so both counts stay as they were.
    SocketMng::Inst()->PacketManager->Send_PetAdventureReward({}, bambooDepths); // repeats the request
    run(0.3);
    EXPECT_EQ(held(strongTea), tea);
    EXPECT_EQ(held(travelScroll), scrolls);

    // Selecting another area closes the result.
    choose(riverBanks);
    EXPECT_TRUE(isFree(wolfPet));
    choose(bambooDepths);
    EXPECT_TRUE(shows(making()));
    EXPECT_FALSE(shows(result()));
}

TEST_F(PetExploreTest, RecallAfterReturnKeepsReward)
{
    service.forcedRoll = true;
    open();
    sendOut({wolfPet});
    passHours(3.01);
    // Sent directly, as the window would now offer the reward. The service must ignore a recall
    // after the return: the pet stays bound until its reward of 9 bristles has been collected.
    SocketMng::Inst()->PacketManager->Send_PetAdventureCancle({}, riverBanks); // pressed just before the pets returned
    run(0.3);
    EXPECT_FALSE(isFree(wolfPet));
    tap(progress().buttonResult);
    ASSERT_TRUE(shows(result()));
    EXPECT_EQ(held(boarBristles), 9);
    // Closing the window while the result is shown counts as confirming it, which frees the pet.
    explore->OnClose(false);
    run(0.3);
    EXPECT_TRUE(isFree(wolfPet));
}

TEST_F(PetExploreTest, RecalledOrFailedExpeditionFreesPets)
{
    open();
    EXPECT_FALSE(area(mineArea)->IsEnableCollider());
    EXPECT_EQ(area(mineArea)->labelLevel->text(), "Lv. 40");
    // Goes to `riverBanks`, the area selected on opening.
    sendOut({wolfPet});
    choose(bambooDepths);
    EXPECT_TRUE(item(wolfPet)->IsCondition()) << "pet is on an expedition";
    sendOut({boarPet});
    choose(riverBanks);
    EXPECT_EQ(progress().petsObj->goModel->childCount(), 1u);
    // Recalls the expedition of the selected area; the boar's, running at the same time elsewhere,
    // must go on.
    tap(progress().buttonCallBack);
    EXPECT_TRUE(isFree(wolfPet));
    EXPECT_FALSE(isFree(boarPet));
    EXPECT_TRUE(shows(making()));

    service.forcedRoll = false;
    // The window is closed while time passes, so the badge has to be worked out from the records.
    explore->OnClose(false);
    passHours(3.01);
    bool isMarked = false;
    // The callback must run during the call, since `isMarked` is read right after it.
    InterPetExplore::CheckBadgePath([&](bool marks) { isMarked = marks; });
    EXPECT_TRUE(isMarked);
    open();
    choose(bambooDepths);
    tap(progress().buttonResult);
    EXPECT_TRUE(result().goFail->isActive());
    tap(result().buttonDone);
    EXPECT_TRUE(isFree(boarPet));
    EXPECT_EQ(held(strongTea), 0);
}
