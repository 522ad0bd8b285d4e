/*
 * Follows the monster book from defeated monsters to rewards. Kills raise a count in the server's
 * record; with enough of them a monster can be registered, which raises its level, improves an
 * ability and adds to the percentage of its area, and that percentage unlocks the area's rewards.
 * defeat() works on the server's zone, while open(), raise() and the lookups work on the window,
 * so `window_` must be set before they are used. The tests also cover the hunt by auto play, the
 * badges that lead to the book and the personal dungeon.
 */
#include "player/MonsterBook.h"
#include "../../SampleIds.h"
#include "../../world/InZone.h"
#include "features/growth/InterMonsterBook.h"
#include "hud/InterItemAcquire.h"
#include "hud/InterMainJoystick.h"
#include "hud/InterMainSubMenu.h"
#include "net/protocol/packets/Books.h"
#include "player/Dates.h"
#include "player/UserItems.h"
#include "server/world/Zone.h"
#include "tables/rows/CreatureRows.h"
#include "Typing.h"
#include "ui/BadgeItem.h"
#include "ui/MessageBox.h"
#include "ui/MessagePopup.h"

#include <sstream>

namespace
{
class MonsterBookTest : public InZone
{
protected:
    Ref<InterMonsterBook> window_;
    const Ref<EntityMyself> own = entities->_MyChar;
    // Bound once, when the fixture is built, so it suits only tests in which the client keeps the
    // same record object.
    const _USER_DATA& user = *GameData::Inst()->_UserData;

    MonsterBookTest() { MessageBox::Inst(); }

    // Lets the player strike living monsters of one kind in the current zone, with far more damage
    // than they can survive. `times` counts down, so a rest above 0 means that too few were alive.
    // The loop relies on hurt() leaving the defeated creature in the zone's map.
    void defeat(int32_t monster, int times)
    {
        server::Zone& zone = player.zone();
        for (auto& [id, creature] : zone.creatures) {
            if (times == 0) break;
            if (creature.row->dwID != monster || !creature.isAlive()) continue;
            zone.hurt(creature, 1'000'000, player);
            --times;
        }
        ASSERT_EQ(times, 0) << "too few monsters in the zone";
        // Gives the client time to hear of the new count.
        run(0.3);
    }
    void open()
    {
        Pilot::openWindow("Book");
        Pilot::press("InterBook.btnMonsterBook");
        window_ = window<InterMonsterBook>(NGType::MonsterBook);
        ASSERT_TRUE(waitFor([this] { return window_->uiMonsterBook->object()->isActive(); }));
        run(0.5);
    }
    const UIMonsterBook& book() const { return *window_->uiMonsterBook; }
    // Finds only monsters of the area that is selected in the window, and returns null for others.
    Ref<MonsterInfo> row(int32_t monster) const
    {
        for (const auto& object : book().uiTableMonster->items())
            if (const auto row = object->get<MonsterInfo>(); row->MonsterID() == monster) return row;
        return nullptr;
    }
    Ref<MonsterArea> area(int32_t id) const
    {
        for (const auto& object : book().uiTableArea->items())
            if (const auto row = object->get<MonsterArea>(); row->GetTblId() == id) return row;
        return nullptr;
    }
    // The badge object is always there; only its enabled sprite tells that the area has something
    // to register.
    bool hasNews(int32_t areaID) const
    {
        return window_->GetBadgeTabItem(areaID)->object()->get<Sprite>()->isEnabled();
    }
    // Puts a row into one line for comparison, such as "Wild Boar, Lv. 1, HP 10 > 20": name,
    // level, then each visible ability with its present and next value. A monster that is not
    // registered has an empty level, which leaves two commas in a row.
    static std::string say(const MonsterInfo& row)
    {
        std::ostringstream text;
        text << row.labelName->text() << ", " << row.labelLevel->text();
        for (const auto& line : row.abilityInfo)
            if (line->object()->isActive())
                text << ", " << line->labelName->text() << ' ' << line->labelValue->text() << " > "
                     << line->labelVariation->text();
        return text.str();
    }
    // The level has already risen when the confirmation appears. That window stays open, so the
    // caller has to close it, with its button or the Back key.
    void raise(int32_t monster)
    {
        tap(row(monster)->buttonRegist);
        ASSERT_TRUE(waitFor([this] { return book().registConfirmWindow->isActive(); }, 5));
        EXPECT_EQ(book().confirmInfo->MonsterID(), monster);
    }
};
} // namespace

TEST_F(MonsterBookTest, BookStartsHuntUntilMonsterCanBeRegistered)
{
    open();
    EXPECT_FALSE(row(boar)->buttonRegist->isEnabled());
    EXPECT_EQ(row(boar)->labelJungsu->text(), "0 / 3");
    tap(row(boar)->buttonPosition);
    EXPECT_FALSE(window_->IsActive());
    const auto joystick = window<InterMainJoystick>(NGType::MainJoystick);
    EXPECT_TRUE(waitFor([&] { return joystick->GetAuto(); })) << "auto play continues the hunt";
    // Points into the server's record, so the wait below sees each new kill without another
    // lookup.
    const auto* const hunted = FindBookData(player.record.MonsterBook, boar);
    // Auto play has to walk to the boars and defeat three of them by itself, hence up to 180
    // seconds.
    EXPECT_TRUE(waitFor([&] { return hunted->nCount >= 3; }, 180));
    joystick->SetAuto(false);
    run(1);

    // Read just before the registration, so the difference of 10 comes from the book alone.
    const float health = player.record.fAbility[+eABILITY::HEALTH_POINT];
    open();
    EXPECT_TRUE(hasNews(village));
    EXPECT_EQ(say(*row(boar)), "Wild Boar, , HP 0 > 10");
    raise(boar);
    // The confirmation shows only what has been reached, so the next value is empty, unlike in the
    // row of the list.
    EXPECT_EQ(say(*book().confirmInfo), "Wild Boar, Lv. 1, HP 10 > ");
    tap(book().btnConfirm);
    EXPECT_FALSE(book().registConfirmWindow->isActive());
    EXPECT_EQ(say(*row(boar)), "Wild Boar, Lv. 1, HP 10 > 20");
    // The server's record and the figure in the client must both contain the gain.
    EXPECT_EQ(player.record.fAbility[+eABILITY::HEALTH_POINT], health + 10);
    EXPECT_EQ(own->info->fAbility[+eABILITY::HEALTH_POINT], health + 10);
}

TEST_F(MonsterBookTest, HuntFromDungeonAsksToLeaveFirst)
{
    constexpr int32_t grotto = 201;
    type({"/warp 201"});
    // The zone id alone is not enough; the character must also have arrived before the book is
    // opened.
    ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == grotto && hasArrived(); }));
    run(1);
    open();
    tap(row(boar)->buttonPosition);
    EXPECT_EQ(Pilot::text("MessagePopup.labelMessage"), "Leave the dungeon?");
    Pilot::press("MessagePopup.buttonDatas1.button");
    const auto joystick = window<InterMainJoystick>(NGType::MainJoystick);
    EXPECT_TRUE(waitFor([&] { return joystick->GetAuto(); })) << "arrived at the boars";
    EXPECT_FALSE(window_->IsActive());
    EXPECT_FALSE(GameData::Inst()->isInDungeon());
}

TEST_F(MonsterBookTest, RegistersEachMonsterAndUpdatesProgress)
{
    // Three kills are needed for the first level, so the fourth is left over and gives "1 / 10"
    // after the registration.
    defeat(boar, 4);
    const auto isTold = [](const auto& line) {
        return line->object()->isOn() && line->labelName->text() == "Monster book: Wild Boar";
    };
    const auto notices = window<InterItemAcquire>(NGType::ItemAcquire);
    // The notice is shown for a time only, so it is looked for before the next monsters are
    // defeated.
    EXPECT_TRUE(waitFor([&] { return std::ranges::any_of(notices->itemAcquires, isTold); }, 5));
    defeat(bandit, 3);
    open();
    raise(boar);
    EXPECT_EQ(row(boar)->labelLevel->text(), "Lv. 1");
    EXPECT_EQ(row(boar)->labelJungsu->text(), "1 / 10") << "surplus kills count for the next level";
    // Each level of a monster adds 5% in this area: one for the boar makes 5%, another for the
    // bandit 10%.
    EXPECT_EQ(area(village)->labelPercent->text(), "5%");
    // The badge remains because the bandit can still be registered.
    EXPECT_TRUE(hasNews(village));
    Finger::key(Key::Back);
    run(0.5);
    EXPECT_TRUE(window_->IsActive());
    EXPECT_FALSE(book().registConfirmWindow->isActive());
    raise(bandit);
    tap(book().btnConfirm);
    // Registering a monster updates its row; the rows must not be mixed up or lost.
    EXPECT_EQ(row(boar)->labelName->text(), "Wild Boar");
    EXPECT_EQ(row(bandit)->labelName->text(), "Bamboo Bandit");
    EXPECT_EQ(area(village)->labelPercent->text(), "10%");
    EXPECT_FALSE(hasNews(village));

    // The window stays open during this kill, so the count has to change from 1 to 2 without
    // opening it again.
    defeat(boar, 1);
    EXPECT_EQ(row(boar)->labelJungsu->text(), "2 / 10");
    tap(area(forest)->toggle);
    EXPECT_FALSE(row(boar));
    EXPECT_TRUE(row(wolf));
    // Tells the client of 5 kills of a monster at level 0, without changing the server's record.
    // The badge must follow from the message alone.
    player.send(_PACKET_RESPONSE_MONSTER_BOOK_INFO{.nBookIndex = 1, .BookData = {wolf, 0, 5}});
    run(0.3);
    EXPECT_TRUE(hasNews(forest));
}

TEST_F(MonsterBookTest, BadgesLeadToRegistrableMonster)
{
    const auto isMarked = [](const Ref<GameObject>& way) {
        return way->getBelow<BadgeItem>(true)->object()->get<Sprite>()->isEnabled();
    };
    const auto inMenu = [](const std::string& name) {
        for (const auto& icon : window<InterMainSubMenu>(NGType::MainSubMenu)->object()->getAllBelow<SubMenuIcon>())
            if (icon->object()->name == name) return icon->object();
        // A missing icon ends the test with an error; otherwise it could pass for an icon without
        // a badge.
        throw std::invalid_argument(name);
    };
    defeat(boar, 3);
    EXPECT_TRUE(isMarked(Pilot::find("InterMainMenu.uiButtons0")));
    Pilot::press("InterMainMenu.uiButtons0");
    run(0.5);
    // Only the icons on the way to the book are marked, not the whole menu.
    EXPECT_FALSE(isMarked(inMenu("ui_icon_character_star")));
    EXPECT_TRUE(isMarked(inMenu("ui_icon_quest_book")));
    Finger().tap(inMenu("ui_icon_quest_book"));
    run(0.5);
    EXPECT_TRUE(isMarked(Pilot::find("InterBook.btnMonsterBook")));
    Pilot::press("InterBook.btnMonsterBook");
    run(1);
    // The test follows the badges instead of calling open(), so it has to set the window that
    // raise() and book() use.
    window_ = window<InterMonsterBook>(NGType::MonsterBook);
    raise(boar);
    tap(book().btnConfirm);
    tap(window_->uiTitlebar->buttonClose);
    Pilot::press("InterMainMenu.uiButtons0");
    run(0.5);
    EXPECT_FALSE(isMarked(inMenu("ui_icon_quest_book")));
}

TEST_F(MonsterBookTest, GivesAreaRewardsOnce)
{
    constexpr int32_t knot = 7009;
    auto& entry = *FindBookData(player.record.MonsterBook, boar);
    // Overwrites the entry in the server's record with level 4 and 100 kills. Four levels at 5%
    // give the 20% below, and the kills suffice for level 5, which makes 25% and unlocks the
    // second reward.
    entry = {boar, 4, 100};
    const auto reward = [this](int32_t index) { return book().uiPercentReward->GetPercentItem(index); };
    open();
    EXPECT_EQ(area(village)->labelPercent->text(), "20%");
    EXPECT_TRUE(reward(1)->iconSlot->IsBlock());
    raise(boar);
    tap(book().btnConfirm);
    EXPECT_FALSE(reward(1)->iconSlot->IsBlock());
    EXPECT_FALSE(reward(2)->buttonReward->object()->isActive());

    // Read before both rewards are taken, so the sums at the end cover them together: 2,000 gold
    // and 6 knots.
    const int32_t gold = user.nPoint[+ePOINT::GOLD];
    const int64_t knots = GetItemData_ItemCount(user, knot);
    for (const int32_t index : {0, 1}) {
        EXPECT_FALSE(reward(index)->spriteComplete->object()->isActive());
        tap(reward(index)->buttonReward);
        EXPECT_TRUE(reward(index)->spriteComplete->object()->isActive());
        EXPECT_FALSE(reward(index)->buttonReward->object()->isActive());
    }
    // Asks for the first reward again, past the window. If the server paid twice, the totals below
    // would be too high.
    SocketMng::Inst()->PacketManager->Send_ReqMonsterBookReward({}, village, 0); // repeats the request
    run(1);
    EXPECT_EQ(user.nPoint[+ePOINT::GOLD], gold + 2000);
    EXPECT_EQ(player.point(ePOINT::GOLD), gold + 2000);
    EXPECT_EQ(GetItemData_ItemCount(user, knot), knots + 6);
}

TEST_F(MonsterBookTest, PersonalDungeonNeedsPermitAndPower)
{
    constexpr int32_t permit = 42, frostfur = 3005, huntingGround = 4001;
    // Tries to enter the dungeon of a monster and returns the message that prevents it, or an
    // empty text if there is none. The text is copied before the button closes the message.
    const auto fight = [this](int32_t monster) -> std::string {
        tap(row(monster)->buttonDungeon);
        if (!MessageBox::top()) return "";
        const std::string text = MessageBox::top()->labelMessage->text();
        Pilot::press("MessagePopup.buttonDatas0.button");
        run(0.5);
        return text;
    };
    open();
    window_->OnOpenDungeon(); // as the dungeon list does
    run(1);
    tap(area(forest)->toggle);
    EXPECT_FALSE(row(wolf)->buttonRegist->object()->isActive());
    EXPECT_EQ(fight(wolf), "First use a hunting permit from your bag.");
    // The permit is entered on both sides: the client checks it before it asks, and the server's
    // record has to agree. It lasts one day from the server's present time.
    _AURA_DATA& aura = GameData::Inst()->_UserData->AuraData[0];
    aura.nAuraID = permit;
    SetDateTime(aura.DateTime, service.now() + TimeSpan::days(1));
    player.record.AuraData[0] = aura;
    EXPECT_EQ(fight(frostfur), "These monsters are too strong for you.");
    // Both refusals came from the client itself, so the server has not been asked yet.
    EXPECT_EQ(service.count<_PACKET_REQUEST_REGIST_VIP_DUNGEON>(), 0);
    EXPECT_EQ(fight(wolf), "");
    EXPECT_EQ(service.count<_PACKET_REQUEST_REGIST_VIP_DUNGEON>(), 1);
    // The server remembers the chosen monster and moves the player into the hunting ground.
    EXPECT_EQ(player.prey, wolf);
    EXPECT_EQ(player.record.Pos.nZone, huntingGround);
}
