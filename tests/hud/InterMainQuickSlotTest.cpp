/*
 * Tries the buttons around the attack button: potions, buff items, pet, mount, presets and skills.
 * The service's `player` record and the client's copy are separate, so helpers such as `give` and
 * `hurt` change both, and a test that changes one side alone has to bring the other up to date.
 * Slots follow the bag and the settings with a delay, which is why 1.1 s pass before a slot is
 * read. A tap uses an item, while holding for 0.4 s opens a list or a description. Counts of sent
 * requests show whether the client stopped an action itself.
 */
#include "hud/InterMainQuickSlot.h"
#include "../engine/ui/Touchables.h"
#include "../SampleIds.h"
#include "../world/InZone.h"
#include "core/UserSetting.h"
#include "hud/InterChannel.h"
#include "net/protocol/packets/Items.h"
#include "net/protocol/packets/Pets.h"
#include "net/protocol/packets/Upgrades.h"
#include "net/protocol/packets/World.h"
#include "player/Pets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/ItemRows.h"
#include "ui/MessagePopup.h"
#include "world/EntityPet.h"

namespace
{
class InterMainQuickSlotTest : public InZone
{
protected:
    const Ref<InterMainQuickSlot> slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
    const Ref<EntityMyself> own = entities->_MyChar;

    /// Gives the player items, in the service and in the client.
    void give(int32_t item, int32_t count)
    {
        player.give(item, count);
        // Copies the whole bag to the client without a packet. Earlier changes to the service's
        // bag, such as a `take`, reach the client with it.
        GameData::Inst()->_UserData->ItemData = player.record.ItemData;
        run(1.1);
    }
    /// Returns the item id of the potion in `slot`, or 0 if the slot is empty.
    uint32_t potion(int32_t slot) const
    {
        const auto* row = slots->potionItem[slot]->tblItem;
        return row ? row->dwID : 0;
    }
    void hurt(int32_t points)
    {
        player.point(ePOINT::HP) -= points;
        // Takes the service's value instead of subtracting again, so both sides are equal even if
        // they differed before.
        own->curHp = player.point(ePOINT::HP);
    }
};
} // namespace

TEST_F(InterMainQuickSlotTest, SelectsPotionByStrengthAndSetting)
{
    EXPECT_EQ(potion(0), 10001);
    EXPECT_EQ(potion(1), 11001);
    give(10002, 2);
    EXPECT_EQ(potion(0), 10002) << "strongest first";
    constexpr int32_t guildsWine = 5401;
    give(guildsWine, 1);
    EXPECT_EQ(potion(0), guildsWine) << "includes potions from the guild kitchen";
    // The setting reverses the order: with 0 the weakest potion comes first, although two stronger
    // ones are in the bag.
    GameData::userSetting.autoPotionHPType = 0;
    run(1.1);
    EXPECT_EQ(potion(0), 10001) << "setting: weakest first";

    tap(slots->potionItem[0]);
    EXPECT_FALSE(service.last<_PACKET_REQUEST_DRINK_POTION>()) << "full health";
    hurt(50);
    slots->lastPotionData[0].nForceItemID = 10001;
    run(1.1);
    Finger().tap(slots->potionItem[0]->object());
    ASSERT_TRUE(service.last<_PACKET_REQUEST_DRINK_POTION>());
    EXPECT_FALSE(NGUIManager::instance()->IsLoadedActive(NGType::Wait)) << "no waiting overlay in a fight";
    run(0.5);
    EXPECT_EQ(own->curHp, player.point(ePOINT::HP));
    EXPECT_EQ(own->curHp, own->info->fAbility[+eABILITY::HEALTH_POINT]);
    // The label shows 19 after one of 20 was drunk.
    EXPECT_EQ(slots->potionItem[0]->labelCount->text(), "19");

    hurt(50);
    // About half a second has passed since the last potion, so this call falls into the cooldown
    // and the 50 points stay missing. After 15 s more the same call heals.
    slots->OnPotion(0, true);
    run(0.5);
    EXPECT_LT(own->curHp, own->info->fAbility[+eABILITY::HEALTH_POINT]) << "cooldown";
    run(15);
    slots->OnPotion(0, true);
    run(0.5);
    EXPECT_EQ(own->curHp, own->info->fAbility[+eABILITY::HEALTH_POINT]);
}

TEST_F(InterMainQuickSlotTest, LongPressOnPotionSlotOffersOtherPotions)
{
    give(10002, 3);
    const auto shop = slots->uiQuickSlotShop;
    Finger thumb;
    thumb.press(slots->potionItem[0]->object());
    // Long enough to count as holding. Letting go must then not drink the potion as well, which
    // the request check below confirms.
    run(0.4);
    thumb.release();
    run(0.2);
    ASSERT_TRUE(shop->object()->isActive());
    EXPECT_EQ(shop->bg->width(), 266) << "two for sale, and the other potion from the bag";
    const auto isShown = [&](int32_t entry) { return shop->quickSlotItems[entry]->object()->isActive(); };
    EXPECT_TRUE(isShown(2));
    EXPECT_FALSE(isShown(3)) << "already in the slot";
    EXPECT_FALSE(service.last<_PACKET_REQUEST_DRINK_POTION>());

    tap(shop->quickSlotItems[2]->itemSlot);
    EXPECT_FALSE(shop->object()->isActive());
    run(1.1);
    // The choice outranks the order by strength, which would put 10002 here.
    EXPECT_EQ(potion(0), 10001);
    // The chosen potion stays while any are left.
    give(10002, 5);
    EXPECT_EQ(potion(0), 10001);
    const auto chosen = GetItemData_ItemID(player.record, 10001, 1);
    // Takes the last of the chosen potion from the service's bag. The following `give` tells the
    // client, and the slot goes back to the strongest.
    player.take(*chosen, chosen->nCount);
    give(10002, 1);
    EXPECT_EQ(potion(0), 10002);

    MessageBox::Inst();
    thumb.press(slots->potionItem[1]->object());
    run(0.4);
    thumb.release();
    run(0.2);
    // Two entries here against three above: 266 - 198 = 68 is the width one entry adds.
    EXPECT_EQ(shop->bg->width(), 198);
    tap(shop->quickSlotItems[1]->itemSlot);
    ASSERT_TRUE(MessageBox::top());
    EXPECT_FALSE(shop->object()->isActive());
    EXPECT_TRUE(MessageBox::top()->labelMessage->text().ends_with("\n300 Gold")) << "shows the price";
    // One gold less than the price of 300. The client has to notice this itself, so a box appears
    // and no purchase is requested.
    user().nPoint[+ePOINT::GOLD] = 299;
    tap(MessageBox::top()->buttonDatas[1].button);
    run(0.2);
    ASSERT_TRUE(MessageBox::top()) << "not enough gold";
    EXPECT_EQ(service.count<_PACKET_REQUEST_BUY_ITEM>(), 0);
}

TEST_F(InterMainQuickSlotTest, KeepsChosenPotionUntilUsedUp)
{
    constexpr int32_t weak = 10001, strong = 10002;
    // Looks up the window on each call, because it is also used after `enterAgain`. `slots` is
    // used only before that.
    const auto shown = [] {
        run(1.1);
        const auto* row = window<InterMainQuickSlot>(NGType::MainQuickSlot)->potionItem[0]->tblItem;
        return row ? static_cast<int32_t>(row->dwID) : 0;
    };
    give(strong, 5);
    ASSERT_EQ(shown(), strong);
    Finger thumb;
    thumb.press(slots->potionItem[0]->object());
    run(0.4);
    thumb.release();
    run(0.2);
    tap(slots->uiQuickSlotShop->quickSlotItems[2]->itemSlot);
    ASSERT_EQ(shown(), weak);
    enterAgain();
    EXPECT_EQ(shown(), weak);

    const auto left = GetItemData_ItemID(player.record, weak, 1);
    // Kept so that the same number can be given back below.
    const int32_t count = left->nCount;
    player.take(*left, count); // sold
    enterAgain();
    EXPECT_EQ(shown(), strong);
    // Changes the service's bag alone, as entering again brings the client the new content. The
    // potion is back, but the choice made for it is not.
    player.give(weak, count);
    enterAgain();
    EXPECT_EQ(shown(), strong) << "the choice ended with the last potion";
}

TEST_F(InterMainQuickSlotTest, UsesBuffItemsWithOneTap)
{
    const auto buffs = slots->uiQuickSlotBuff;
    player.addExperience(20'000); // unlocks the button
    run(1);
    EXPECT_FALSE(Pilot::find("InterMainQuickSlot.btnPotionBuff")) << "no buff item in the bag";

    constexpr int32_t bellPowder = 5201;
    give(bellPowder, 2);
    Pilot::press("InterMainQuickSlot.btnPotionBuff");
    run(0.5);
    ASSERT_EQ(buffs->uiTable->items().size(), 1u);
    const auto slot = buffs->uiTable->items()[0]->get<IconSlot>();
    Finger thumb;
    // Holding shows the description instead of using the item. While it is open, taps on the slot
    // do nothing, so it is closed before the next step.
    thumb.press(slot->object());
    run(0.4);
    thumb.release();
    run(0.5);
    ASSERT_TRUE(buffs->itemInfoUse->object()->isActive());
    EXPECT_EQ(buffs->itemInfoUse->labelDescription->text(), "Nothing can harm you for fifteen seconds. Once a minute.");
    tap(slot);
    EXPECT_FALSE(service.last<_PACKET_REQUEST_ITEM_USE>()) << "item info is open";
    buffs->OnClose_ItemInfo();

    tap(slot);
    EXPECT_EQ(slot->labelCount->text(), "1");
    EXPECT_EQ(own->info->AuraData[0].nAuraID, 11);
    // The first use was a moment ago. This tap and the one after 30 s fall into the minute of
    // cooldown; 31 s more make 61 s, and the next tap uses the second and last item.
    tap(slot);
    run(30);
    tap(slot);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_USE>(), 1) << "no request during the cooldown";
    run(31);
    tap(slot);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_USE>(), 2);
    EXPECT_FALSE(buffs->object()->isActive()) << "no buff item left";
    run(1);
    EXPECT_FALSE(slots->btnPotionBuff->isActive());
}

TEST_F(InterMainQuickSlotTest, BuffListClosesForBetterItemOffer)
{
    constexpr int32_t broth = 5202, sword = 1103;
    const auto find = [this](int32_t item, int32_t count) {
        // Reports the gain through the service, unlike the fixture's `give`, which overwrites the
        // client's bag. The client can then react to a new item as it does in play.
        server::Gains(player).tell(std::array{player.give(item, count)});
        run(1);
    };
    player.addExperience(20'000);
    run(5); // the highlight of the new button ends
    find(broth, 3);
    const auto buffs = slots->uiQuickSlotBuff->object();
    Pilot::press("InterMainQuickSlot.btnPotionBuff");
    run(0.5);
    ASSERT_TRUE(buffs->isActive());
    const auto exit = Pilot::find("InterMainQuickSlot.uiQuickSlotBuff.OnClose")->get<TouchArea>();
    // `covered` has to be empty over the whole area, so that a tap anywhere on the exit reaches
    // it.
    EXPECT_TRUE(exit->reach(exit->worldRect()).covered.empty()) << "covered by event buttons";
    find(sword, 1);
    EXPECT_FALSE(buffs->isActive()) << "list would cover the equip button";

    // The player can open the list again while the offer shows.
    Pilot::press("InterMainQuickSlot.btnPotionBuff");
    run(0.5);
    tap(slots->uiQuickSlotBuff->uiTable->items().at(0)->get<IconSlot>());
    run(2);
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_USE>(), 1);
    // Two of the three items are left, so the list has no reason to close.
    EXPECT_TRUE(buffs->isActive());
    // The open list covers the equip button, so it has to go before that button is pressed.
    tap(Pilot::find("InterMainQuickSlot.uiQuickSlotBuff.OnClose")->get<Button>());
    Pilot::press("InterBetterItem.btnEquip");
    EXPECT_TRUE(waitFor([&] { return own->info->EquipItem[0].nItemID == sword; }, 5));
}

TEST_F(InterMainQuickSlotTest, KeepsBuffItemAtMaximumDuration)
{
    constexpr int32_t broth = 5202;
    give(broth, 9);
    MessageBox::Inst();
    player.addExperience(20'000);
    run(1);
    Pilot::press("InterMainQuickSlot.btnPotionBuff");
    run(0.5);
    const auto slot = slots->uiQuickSlotBuff->uiTable->items().at(0)->get<IconSlot>();
    // Ends as soon as the box appears. Nine taps are the limit, since there are nine items.
    for (int i = 0; i < 9 && !MessageBox::top(); ++i) {
        tap(slot);
        run(1);
    }
    ASSERT_TRUE(MessageBox::top());
    EXPECT_EQ(MessageBox::top()->labelMessage->text(), "This effect cannot last any longer.");
    const int64_t left = GetItemData_ItemCount(player.record, broth);
    EXPECT_GT(left, 0);
    // Each request uses up one item: with 4 left, 5 must have been sent. The refused tap therefore
    // costs no item and sends nothing.
    EXPECT_EQ(service.count<_PACKET_REQUEST_ITEM_USE>(), 9 - left);
    EXPECT_EQ(slot->labelCount->text(), std::to_string(left));
}

TEST_F(InterMainQuickSlotTest, SummonsAndDismissesPetAndMount)
{
    slots->SetSummon();
    run(1);
    EXPECT_FALSE(own->_pet) << "automatic summoning is off";
    GameData::userSetting.autoSummon = true;
    slots->StartSetData();
    slots->SetSummon();
    ASSERT_TRUE(waitFor([&] { return own->_pet != nullptr; }));
    EXPECT_TRUE(slots->active_fx_summon->isActive());
    EXPECT_EQ(slots->summonSkillItem->nSkillID, own->_pet->userSkillID());

    Pilot::press("InterMainQuickSlot.goPetSlot.companion");
    ASSERT_TRUE(waitFor([&] { return !own->_pet; }));
    EXPECT_FALSE(slots->active_fx_summon->isActive());
    EXPECT_FALSE(slots->bShowSummon);
    // Automatic summoning is still on, but the player's dismissal, kept in `bShowSummon`, has
    // priority.
    slots->SetSummon();
    run(0.5);
    EXPECT_FALSE(own->_pet) << "dismissed by the player";

    // The refusal answers one request. The first press fails and leaves `bShowSummon` off, and the
    // second one summons the pet.
    service.script<_PACKET_REQUEST_PET_SUMMON>(server::refuse(-1));
    Pilot::press("InterMainQuickSlot.goPetSlot.companion");
    run(0.5);
    EXPECT_FALSE(slots->bShowSummon) << "request was refused";
    Pilot::press("InterMainQuickSlot.goPetSlot.companion");
    ASSERT_TRUE(waitFor([&] { return own->_pet != nullptr; }));

    Pilot::press("InterMainQuickSlot.goPetSlot.mount");
    ASSERT_TRUE(waitFor([&] { return own->_ride != nullptr; }));
    EXPECT_TRUE(slots->active_fx_riding->isActive());
    Pilot::press("InterMainQuickSlot.goPetSlot.mount");
    ASSERT_TRUE(waitFor([&] { return !own->_ride; }));
}

TEST_F(InterMainQuickSlotTest, SummonsPetOfSelectedPreset)
{
    const auto press = [](const char* which) {
        Pilot::press(std::string("InterMainQuickSlot.goPetSlot.") + which);
        run(2);
    };
    // Puts on the preset with this index, counted from 0, through the list of presets. The 3 s
    // give the service time to answer and the figures time to change.
    const auto wear = [&](size_t preset) {
        slots->OnOpenBattleSet();
        run(0.5);
        tap(slots->battleSetTab->battleSetItems[preset]->button);
        run(3);
    };
    press("companion");
    press("mount");
    ASSERT_TRUE(own->_pet && own->_ride);
    const float most = own->info->fAbility[+eABILITY::HEALTH_POINT];
    wear(1); // empty preset
    EXPECT_FALSE(own->_pet || own->_ride);
    EXPECT_LT(own->info->fAbility[+eABILITY::HEALTH_POINT], most);
    // The empty preset lowers the maximum health, and current health is cut to it on both sides.
    EXPECT_EQ(own->curHp, own->info->fAbility[+eABILITY::HEALTH_POINT]);
    EXPECT_EQ(player.point(ePOINT::HP), own->curHp);

    wear(0);
    ASSERT_TRUE(own->_pet) << "the player has not dismissed the pet";
    EXPECT_EQ(own->_pet->_PetData.nPetID, fox);
    const _PET_DATA other{.nPetID = wolfPet, .nLevel = 1};
    UpdatePetData(player.record, other);
    player.record.DeckData[2].nEquipPet[+ePETSLOT::PETSLOT_SPAWN] = wolfPet;
    // The service's record already has the new pet and preset 2. These two packets tell the
    // client, which must know both before the preset is put on.
    player.send(_PACKET_BROADCAST_PET_UPDATE{.PetData = other});
    player.send(_PACKET_SEND_DECK_INFO{.DeckData = player.record.DeckData});
    wear(2);
    ASSERT_TRUE(own->_pet);
    EXPECT_EQ(own->_pet->_PetData.nPetID, wolfPet);

    // Mounting does not summon a dismissed pet.
    wear(0);
    press("companion");
    EXPECT_FALSE(own->_pet);
    press("mount");
    ASSERT_TRUE(own->_ride);
    // Changing the channel replaces the figures. A pet dismissed before that must stay away
    // afterwards, even though the player was riding.
    NGUIManager::instance()->GetUI(NGType::Channel, true)->OnOpen();
    run(0.5);
    tap(window<InterChannel>(NGType::Channel)->object()->getAllBelow<UIChannelItem>()[1]->buttonChannel);
    ASSERT_TRUE(waitFor([] { return GameData::Inst()->nChannelID == 2; }));
    run(2);
    EXPECT_FALSE(own->_pet);
}

TEST_F(InterMainQuickSlotTest, ShowsSkillsInBattleMode)
{
    run(1);
    // Judged by the final alpha, because the icons fade in and out and can exist without being
    // visible.
    const auto isInSight = [&] { return slots->skillItem[2]->spriteIcon->finalAlpha() > 0.9f; };
    EXPECT_FALSE(isInSight());
    Pilot::press("InterMainQuickSlot.attack");
    run(0.5);
    EXPECT_TRUE(own->_BattleMode());
    EXPECT_TRUE(isInSight());
    // The skills are visible now, so their touch areas are checked against the other buttons, also
    // on a narrow 4:3 screen.
    for (const auto& [width, height] : {std::pair(1280, 720), {2400, 1080}, {1024, 768}}) {
        Screen::setSize(width, height);
        run(0.3);
        EXPECT_EQ(problemsOfTouchables(NGUIManager::instance()->managerCamera, true), "") << width << " x " << height;
    }
    slots->object()->setActive(false);
    own->SetBattleMode(false);
    // Battle mode ended while the window was hidden. No time runs before the check, so a fade that
    // starts only now would still show the icons.
    slots->object()->setActive(true);
    EXPECT_FALSE(isInSight()) << "skills are hidden at once, without animation";
}
