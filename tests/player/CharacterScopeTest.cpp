/*
 * Plays through changes of character in the running client and checks that data, badges, open
 * windows and pending replies of one character do not reach the next. The tests drive the screens
 * by name through Pilot, while service plays the server and lets them add a second character,
 * delay replies or drop connections. Most follow one path: build up state, go back to the
 * selection, enter with the other character, and look for leftovers. A reconnect is the contrast,
 * since it has to keep the state.
 */
#include "player/CharacterScope.h"
#include "../features/growth/Typing.h"
#include "../features/guild/WithGuild.h"
#include "features/items/InterInventory.h"
#include "features/quests/InterQuickQuest.h"
#include "features/social/UIFriend.h"
#include "features/social/UIMail.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterMainSubMenu.h"
#include "player/UserItems.h"
#include "server/features/items/Rewards.h"
#include "tables/rows/ItemRows.h"
#include "ui/BadgeManager.h"

#include <ranges>

namespace
{
class CharacterScopeTest : public WithGuild
{
protected:
    static bool shows(const std::string& name) { return static_cast<bool>(Pilot::find(name)); }
    /// Selects the second character, and enters the game.
    void takeTheOther() const { take(1); }
    // Enters with the character at the given place of the list, counted from 0. hesitates
    // lengthens the stay in the selection, which shifts the moment of entry. A failed ASSERT
    // leaves only this function, so the calling test goes on.
    void take(int32_t place, double hesitates = 0) const
    {
        const std::string list = "InterCharacterSelect.viewselectchar.";
        ASSERT_TRUE(waitFor([&] { return shows(list + "btnStart"); }));
        run(3 + hesitates);
        Pilot::press(list + "nodeCharLists" + std::to_string(place) + ".button");
        run(1);
        Pilot::press(list + "btnStart");
        ASSERT_TRUE(waitFor([this] {
            Pilot::closeGreeting();
            return entities->_MyChar && SceneChanger::Inst()->loadingDone && shows("InterMainStatus");
        }));
        run(1);
    }
    /// Returns the item id of the potion in the first potion slot, or 0 if the slot is empty.
    static int32_t tea()
    {
        // The quick slots check the inventory once a second, so a little more than a second makes
        // sure that the slot is up to date before it is read.
        run(1.1);
        const auto* const row = window<InterMainQuickSlot>(NGType::MainQuickSlot)->potionItem[0]->tblItem;
        return row ? static_cast<int32_t>(row->dwID) : 0;
    }
    // Holds the slot for 0.4 seconds to get the list of potions, then taps the entry with the
    // given id. Inactive entries are skipped before their item is read. If the id is missing, the
    // test is marked as failed but continues.
    static void chooseTea(int32_t id)
    {
        const auto slots = window<InterMainQuickSlot>(NGType::MainQuickSlot);
        Finger thumb;
        thumb.press(slots->potionItem[0]->object());
        run(0.4);
        thumb.release();
        run(0.2);
        constexpr size_t goods = 2; // the first entries are for sale
        for (const auto& own : slots->uiQuickSlotShop->quickSlotItems | std::views::drop(goods))
            if (own->isActive() && static_cast<int32_t>(own->itemSlot->tblItem->dwID) == id) return tap(own->itemSlot);
        ADD_FAILURE() << "not offered: " << id;
    }
    static bool hasGuildNews()
    {
        const auto menu = window<InterMainSubMenu>(NGType::MainSubMenu);
        return menu->uiRows[3]->object()->find("ui_icon_guild")->get<SubMenuIcon>()->badge->IsBadgePath(NGType::Guild);
    }
};
} // namespace

TEST_F(CharacterScopeTest, BadgeCheckOfTheBagEndsWithTheCharacter)
{
    bool isTold = false;
    // The answer comes later, not within this call, so leave() falls between question and answer
    // and has to drop the callback.
    InterInventory::CheckBadgePath([&](bool) { isTold = true; });
    CharacterScope::leave();
    run(0.2);
    EXPECT_FALSE(isTold);
}

TEST_F(CharacterScopeTest, LootBeforeLeavingMarksNoItemsOfTheNextCharacter)
{
    server::Player& gao = service.addPlayer(player.account, "Gao", eCLASS::CLASS_2);
    gao.record.nTutorial.fill(1);
    for (const int32_t item : {10002, 4005, 4001, 4003}) gao.give(item, 2);
    const auto hasNews = [] {
        bool isNew = false;
        InterInventory::CheckBadgePath([&](bool is) { isNew = is; });
        run(0.3);
        return isNew;
    };
    returnToCharacters();
    // This first visit opens and closes the bag, after which Gao's items no longer count as new.
    // Without it, the last check could not tell them from the effect of the loot.
    take(1);
    Pilot::openWindow("Inventory");
    run(1);
    window<InterInventory>(NGType::Inventory)->OnClose(false);
    run(2);
    EXPECT_FALSE(hasNews());

    returnToCharacters();
    take(0);
    NGUIManager::instance()->PushHideUI(NGType::Setting, {NGType::Revive});
    NGUIManager::instance()->GetUI(NGType::Setting, true)->OnOpen();
    Pilot::press("InterSetting.btnSelectWnd");
    run(1.5);
    // The button is looked up in advance, so that only 0.3 seconds lie between the loot and the
    // tap. The refresh, due after a second, then falls into the time after the character has left.
    const auto yes = Pilot::find("MessagePopup.buttonDatas1.button");
    GameData::updateItemData(); // called for loot; refreshes the items a second later
    run(0.3);
    Finger().tap(yes);
    take(1);
    run(8);
    EXPECT_FALSE(hasNews());
}

TEST_F(CharacterScopeTest, ResetsAllDataWhenTheCharacterChanges)
{
    service.addPlayer(player.account, "Gao", eCLASS::CLASS_2).record.nTutorial.fill(1);
    user().nTutorial.fill(1);
    type({"/level 20", "/mail 10001 1"});
    found({});
    know();
    guild().tell(player, 21014, {"Cranes"});
    const uint32_t mail = player.mails.back().mailid;
    UIMail::UpdateMail();
    BadgeManager::instance()->CheckBadgePath(NGType::Guild);
    // Waits until the guild data has really arrived. Otherwise the checks for its absence at the
    // end would pass without proving anything.
    ASSERT_TRUE(waitFor([&] { return hasGuildNews() && !entities->_guildMemberPos.empty(); }));
    EXPECT_TRUE(UIMail::IsMailItem(mail));
    // 600 seconds is far longer than the test plays, so the cooldown can only vanish by being
    // reset, not by running out.
    GameData::Inst()->AddCoolTime("Potion", 600, 600);
    Pilot::press("InterMainQuickSlot.attack");
    const auto quest = window<InterQuickQuest>(NGType::QuickQuest)->uiQuickQuest->mainQuestItem;
    tap(Layouts::part(quest->object(), "OnClick")->get<Button>());
    ASSERT_TRUE(waitFor([] { return shows("InterDistance"); }, 5));
    EXPECT_TRUE(window<InterMainQuickSlot>(NGType::MainQuickSlot)->activeSkillSlot);

    service.dropConnections(); // a reconnect keeps the data
    run(1);
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    EXPECT_TRUE(GameData::Inst()->IsCoolTime("Potion"));
    EXPECT_TRUE(hasGuildNews());
    EXPECT_TRUE(UIMail::IsMailItem(mail));

    // With a lag of 2 seconds the reply is still on its way when the character leaves. The lag is
    // removed before the next one enters, so that only this reply is late.
    service.lag = 2;
    UIMail::UpdateMail(); // the reply arrives after the character has left
    returnToCharacters();
    service.lag = 0;
    takeTheOther();
    EXPECT_EQ(user().szNickName.str(), "Gao");
    EXPECT_FALSE(shows("InterDistance"));
    EXPECT_FALSE(window<InterMainQuickSlot>(NGType::MainQuickSlot)->activeSkillSlot);
    EXPECT_FALSE(hasGuildNews());
    EXPECT_TRUE(entities->_guildMemberPos.empty());
    EXPECT_FALSE(GameData::Inst()->IsCoolTime("Potion"));
    EXPECT_FALSE(UIMail::IsMailItem(mail));
}

TEST_F(CharacterScopeTest, NextCharacterIsNotInTheLastOnesDungeon)
{
    constexpr int32_t grotto = 201;
    service.addPlayer(player.account, "Gao", eCLASS::CLASS_2).record.nTutorial.fill(1);
    type({"/warp 201"});
    ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == grotto && hasArrived(); }));
    run(1);
    returnToCharacters();
    Pilot::press("MessagePopup.buttonDatas1.button"); // leaves the dungeon first
    takeTheOther();
    EXPECT_EQ(user().szNickName.str(), "Gao");
    EXPECT_FALSE(NGUIManager::instance()->IsFullMode()) << "the dungeon window is open";
}

TEST_F(CharacterScopeTest, EachCharacterKeepsItsChosenPotion)
{
    constexpr int32_t weak = 10001, strong = 10002, guildsWine = 5401;
    auto& gao = service.addPlayer(player.account, "Gao", eCLASS::CLASS_2);
    gao.record.nTutorial.fill(1);
    gao.give(strong, 5);
    server::Gains(player).tell(std::array{player.give(guildsWine, 5)});
    ASSERT_EQ(tea(), guildsWine);
    // The wine is already in the slot, so another potion is chosen first. Choosing the wine again
    // is then a real choice and not just the default.
    chooseTea(weak);
    chooseTea(guildsWine);
    returnToCharacters();
    takeTheOther();
    ASSERT_EQ(tea(), strong);
    // Differs from the strong potion that Gao's slot shows by itself, so finding the weak one
    // later proves that the choice was kept.
    chooseTea(weak);
    ASSERT_EQ(tea(), weak);
    // The three delays spread the entry over that one-second period.
    for (const double moment : {0.0, 0.4, 0.8}) { // the previous character's slots check the inventory once a second
        returnToCharacters();
        take(0);
        EXPECT_EQ(tea(), guildsWine);
        returnToCharacters();
        take(1, moment);
        EXPECT_EQ(tea(), weak);
    }
}
