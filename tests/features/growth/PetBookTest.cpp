/*
 * Plays through the pet book with simulated taps: registering a pet with essences, raising its
 * level, equipping it and fitting items to it. Results are read from the window, from the client's
 * record `user`, from the service's record `player.record`, and from the figures `own->_pet` and
 * `own->_ride`. Tests first hand out items, then open the window, which sets `book`; the helpers
 * that look up lists and slots dereference `book` and therefore have to come after that. Requests
 * and animations need time, so taps are followed by `run` or `waitFor` where a check depends on
 * them.
 */
#include "../../SampleIds.h"
#include "../../world/InZone.h"
#include "features/growth/InterPetBook.h"
#include "features/items/InterInventory.h"
#include "features/quests/InterTutorial.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/packets/Items.h"
#include "player/Pets.h"
#include "player/Presets.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/ItemRows.h"
#include "ui/MessageBox.h"
#include "world/EntityPet.h"

namespace
{
constexpr int32_t copperRing = 8610, silverRing = 8611, saddle = 8630, jadeRing = 2301;

class PetBookTest : public InZone
{
protected:
    const Ref<EntityMyself> own = entities->_MyChar;
    _USER_DATA& user = *GameData::Inst()->_UserData;
    Ref<InterPetBook> book;

    PetBookTest() { MessageBox::Inst(); }

    // Copies the service's item list over the client's after adding, so the serial numbers that
    // `slotOf` looks up in `user` are those the service knows.
    void give(int32_t item, int32_t count = 1)
    {
        player.give(item, count);
        user.ItemData = player.record.ItemData;
    }
    void open()
    {
        Pilot::openWindow("PetBook");
        book = window<InterPetBook>(NGType::PetBook);
        run(0.5);
    }
    UIPet& pets() const { return *book->uiPet; }
    UIPetInventory& list() const { return *book->uiPetInventory; }
    // Serves as a progress sign for the registration animation: the value is below 1 while it
    // plays and exactly 1 once it has ended.
    float light() const { return pets().petObj->nomalLight->intensity; }
    // Finds the pet among the rows of the current tab, so a mount needs tab 1 first. `FAIL()`
    // leaves just this helper; the calling test goes on.
    void choose(int32_t pet) const
    {
        for (const auto& row : pets().uiTable->items())
            if (const auto item = row->get<UIPetListItem>(); item->_id == pet) return tap(item->btnClick);
        FAIL() << "pet is missing in the list";
    }
    int32_t held(int32_t item) const { return static_cast<int32_t>(GetItemData_ItemCount(user, item)); }
    // Slots are found by serial number, not item id, so the item has to be in the client's record
    // when this is called.
    Ref<IconSlot> slotOf(int32_t item) const { return list().GetSlot(GetItemData_ItemID(user, item, 1)->nSerial); }
    /// Taps the item in the list, and then one of its actions.
    void use(int32_t item, size_t button = 0) const
    {
        // For an item that is not worn, button 0 equips it and button 1 sells it, the latter after
        // a confirmation. The first tap has to come first because it fills `uiItemInfo`.
        tap(slotOf(item));
        tap(list().uiItemInfo->buttons[button]);
    }
};
} // namespace

TEST_F(PetBookTest, RegistersAndRaisesPetWithEssences)
{
    // Four essences cover the whole test: one registers the pet, two raise it to level 2, and the
    // last one counts towards level 3.
    give(wolfPet, 4);
    // The slot is emptied in both records; with a companion in it, the quick slot button would
    // have a pet to summon and no reason to open the book.
    player.record.DeckData[0].nEquipPet[0] = user.DeckData[0].nEquipPet[0] = 0;
    Pilot::press("InterMainQuickSlot.goPetSlot.companion");
    book = window<InterPetBook>(NGType::PetBook);
    ASSERT_TRUE(book && book->IsOpened()) << "no pet is equipped";
    run(0.5);
    choose(wolfPet);
    EXPECT_FALSE(pets().btnEquip->isEnabled());
    EXPECT_FALSE(pets().petObj->nomalLight->object()->isActive());

    tap(pets().btnRegist);
    EXPECT_LT(light(), 1);
    run(3);
    EXPECT_EQ(light(), 1);
    EXPECT_EQ(pets().labelLevel->text(), "Lv. 1");
    // Reads as 0 collected, 3 still held and 2 needed for the next level: 4 given less 1 for
    // registering.
    EXPECT_EQ(pets().labelJungsu->text(), "0(3) / 2 ");
    // Quick repeated taps must leave the pet equipped, not take it off again.
    tapThrice(pets().btnEquip);
    EXPECT_EQ(player.record.DeckData[0].nEquipPet[0], wolfPet);
    ASSERT_TRUE(waitFor([&] { return own->_pet != nullptr; })) << "summoned at once";
    EXPECT_EQ(own->_pet->_TblID, wolfPet);

    // The second tap completes the 2 essences of this level while the first one's animation may
    // still play; 3 - 2 leaves the 1 checked below.
    tap(pets().btnRegist);
    tap(pets().btnRegist);
    // The tab changes during the animation.
    EXPECT_LT(light(), 1);
    // Leaving the tab has to finish the animation at once, as no time is run between the tap and
    // the check of the light.
    tap(book->tab[1]);
    EXPECT_EQ(light(), 1);
    tap(book->tab[0]);
    EXPECT_EQ(pets().labelLevel->text(), "Lv. 2");
    EXPECT_TRUE(waitFor([&] { return own->_pet && own->_pet->_PetData.nLevel == 2; }, 10))
        << "summoned again with the new level";
    EXPECT_EQ(held(wolfPet), 1);
    EXPECT_EQ(held(wolfPet), GetItemData_ItemCount(player.record, wolfPet));

    // Closing the window in the middle of the animation must not lose the essence: it ends up in
    // `nCount`, and none is left in the bag.
    tap(pets().btnRegist);
    book->OnClose(false);
    run(0.5);
    EXPECT_EQ(light(), 1);
    EXPECT_EQ(GetPet(user, wolfPet)->nCount, 1);
    EXPECT_EQ(held(wolfPet), 0);
}

TEST_F(PetBookTest, CountsEssencesReceivedWhileOpen)
{
    open();
    choose(wolfPet);
    ASSERT_FALSE(pets().btnRegist->isEnabled());
    // The fixture's `give` would overwrite the client's list silently. Here the service announces
    // the gain, which is what the open window has to react to.
    server::Gains(player).tell(std::array{player.give(wolfPet, 3)});
    run(0.5);
    EXPECT_TRUE(pets().labelJungsu->text().starts_with("0(3)")) << pets().labelJungsu->text();
    EXPECT_TRUE(pets().btnRegist->isEnabled());
}

TEST_F(PetBookTest, ActivePetAndMountStaySummoned)
{
    constexpr int32_t snowHorse = 5050;
    // Builds a condition for `waitFor`. The inner lambda copies `pet` and `level`, because it is
    // called after these parameters have gone out of scope.
    const auto rides = [&](int32_t pet, int32_t level) {
        return [=, this] {
            return own->_ride && own->_ride->_PetData.nPetID == pet && own->_ride->_PetData.nLevel == level;
        };
    };
    // The tapping loops below end just when the level rises or the pet can be equipped, so 20
    // essences of each kind must be enough for that.
    give(horse, 20);
    give(snowHorse, 20);
    give(wolfPet, 20);
    Pilot::press("InterMainQuickSlot.goPetSlot.mount");
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }, 10));
    const int32_t level = own->_ride->_PetData.nLevel;
    open();
    tap(book->tab[1]);
    choose(horse);
    while (GetPet(user, horse)->nLevel == level) tap(pets().btnRegist);
    // Raising the level of the mount being ridden has to replace it by one of the new level
    // without the player mounting again.
    EXPECT_TRUE(waitFor(rides(horse, level + 1), 10));

    choose(snowHorse);
    while (!pets().btnEquip->isEnabled()) tap(pets().btnRegist);
    // Equipping another mount while riding swaps the figure; level 1 shows that the horse's level
    // is not carried over.
    tap(pets().btnEquip);
    EXPECT_TRUE(waitFor(rides(snowHorse, 1), 10));
    tap(book->tab[0]);
    choose(wolfPet);
    while (!pets().btnEquip->isEnabled()) tap(pets().btnRegist);
    tap(pets().btnEquip);
    EXPECT_TRUE(waitFor([&] { return own->_pet && own->_pet->_TblID == wolfPet; }, 10));
    // Companion and mount are separate figures, so summoning the wolf must not end the ride.
    EXPECT_TRUE(own->_ride);
}

TEST_F(PetBookTest, EssenceOpensItsPet)
{
    give(wolfPet);
    open();
    EXPECT_EQ(pets().CurrentUIPetInfo()->nPetID, wolfPet) << "the other pets have no essences";
    EXPECT_TRUE(pets().btnRegist->isEnabled());
    book->OnClose(false);
    // The book is closed now, and the essence is used from the bag instead. `book` is kept, since
    // the same window object is expected to reappear, with the mount tab and the horse selected.
    give(horse);
    Pilot::openWindow("Inventory");
    const auto bag = window<InterInventory>(NGType::Inventory)->uiInventory;
    run(2);
    tap(bag->GetSlot(GetItemData_ItemID(user, horse, 1)->nSerial));
    tap(bag->uiItemInfo->buttons[0]);
    EXPECT_TRUE(book->IsActive());
    EXPECT_TRUE(book->tab[1]->value());
    EXPECT_EQ(pets().CurrentUIPetInfo()->nPetID, horse);
}

TEST_F(PetBookTest, TutorialPointsToEssences)
{
    ASSERT_TRUE(waitFor([] { return SceneChanger::Inst()->allDoneAfterLoading; }));
    // Tutorial progress is wiped in both records, so that the tutorial counts as not yet seen.
    player.record.nTutorial = user.nTutorial = {};
    user.DeckData[0].nEquipPet[0] = 0;
    Pilot::press("InterMainQuickSlot.goPetSlot.companion");
    run(0.5);
    Pilot::press("MessagePopup.buttonDatas1.button");
    const auto tutorial = window<InterTutorial>(NGType::Tutorial);
    EXPECT_TRUE(waitFor([&] { return tutorial->contents->isActive(); }, 5));
    book = window<InterPetBook>(NGType::PetBook);
    EXPECT_FALSE(pets().btnRegist->isEnabled()) << "no essences yet";
    // With no essences the register button stays disabled, so the tutorial has to end by itself
    // and not wait for a tap on it.
    EXPECT_TRUE(waitFor([&] { return !tutorial->IsActive(); }, 12));
}

TEST_F(PetBookTest, EquipsPetAndExcludesItsItemsFromSale)
{
    for (const int32_t item : {copperRing, silverRing, jadeRing, saddle}) give(item);
    player.service.forcedRoll = true;
    open();
    tap(list().toggleTab[1]);
    EXPECT_TRUE(slotOf(copperRing)->labelBetter->object()->isActive());
    EXPECT_TRUE(slotOf(jadeRing)->IsBlock()) << "for characters only";
    use(copperRing);
    use(silverRing);
    // `pet` refers to the service's live entry, not a snapshot: the same variable shows the ring's
    // removal further down.
    const auto pet = GetPet(player.record, fox);
    EXPECT_NE(pet->nEquipPetItem[1], 0);
    // The second ring goes into the free slot 2 and does not push the first one out of slot 1.
    EXPECT_NE(pet->nEquipPetItem[2], 0);
    EXPECT_EQ(pets().equipPetItem[2]->tblItem->dwID, silverRing);

    tap(slotOf(copperRing));
    EXPECT_FALSE(list().uiItemInfo->buttons[1]->object()->isActive()) << "equipped items cannot be sold";
    // The item info is closed before the next step, which works with the info panel of the pet's
    // own slots.
    list().uiItemInfo->OnClose();
    tap(pets().equipPetItem[1]);
    tap(pets().uiItemInfo->buttons[0]);
    EXPECT_EQ(pet->nEquipPetItem[1], 0);
    // With the ring taken off, the sell button is available again; the message box then asks for
    // confirmation.
    use(copperRing, 1);
    Pilot::press("MessagePopup.buttonDatas1.button");
    run(0.5);
    EXPECT_EQ(held(copperRing), 0);
}

TEST_F(PetBookTest, KeepsItemFilterAndPetTabInSync)
{
    give(saddle);
    open();
    // Filter and tab drive each other: item filter 3 switches to the mount tab and picks the
    // horse, and going back to tab 0 below resets the filter to 0 and picks the fox.
    tap(list().toggleTab[3]);
    EXPECT_TRUE(book->tab[1]->value());
    EXPECT_EQ(pets().CurrentUIPetInfo()->nPetID, horse);
    // A copy, taken before the saddle is fitted and before mounting, as the baseline for the final
    // checks.
    const auto before = player.record.fAbility;
    EXPECT_TRUE(slotOf(saddle)->labelBetter->object()->isActive());
    const auto speed = [&] { return std::stof(pets().labelPower->text()); };
    const float without = speed();
    use(saddle);
    EXPECT_NE(GetPet(player.record, horse)->nEquipPetItem[+ePETEQUIPSLOT::PETEQUIPSLOT_PET_SADDLE], 0);
    EXPECT_EQ(speed(), without + 0.5f);
    tap(book->tab[0]);
    EXPECT_EQ(list().GetFilterType(), 0);
    EXPECT_EQ(pets().CurrentUIPetInfo()->nPetID, fox);

    book->OnClose(false);
    Pilot::press("InterMainQuickSlot.goPetSlot.mount");
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }));
    run(0.5);
    // Mounting must add both parts to the running speed: 3 + 0.5 = 3.5 above the baseline. Battle
    // power stays the same.
    constexpr float ofHorse = 3, ofSaddle = 0.5f;
    EXPECT_EQ(player.record.fAbility[+eABILITY::RUN_SPEED], before[+eABILITY::RUN_SPEED] + ofHorse + ofSaddle);
    EXPECT_EQ(player.record.fAbility[+eABILITY::BATTLE_POWER], before[+eABILITY::BATTLE_POWER])
        << "no fight on a mount";
}
