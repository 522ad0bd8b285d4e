/*
 * Checks that what one character leaves behind in windows, badges, caches and the entity list is
 * gone when another character of the same account enters the game. Each test adds a second
 * character to the service, lets the first one gather state, goes back with returnToCharacters and
 * enters again through takeTheOther. The first test also drops the connection before that, because
 * a reconnect of the same character has to keep the very state that a change of character must
 * clear.
 */
#include "player/Forget.h"
#include "../features/growth/Typing.h"
#include "../features/guild/WithGuild.h"
#include "features/social/UIFriend.h"
#include "features/social/UIMail.h"
#include "hud/InterMainQuickSlot.h"
#include "hud/InterMainSubMenu.h"
#include "hud/InterQuickQuest.h"
#include "ui/BadgeManager.h"

namespace
{
class ForgetTest : public WithGuild
{
protected:
    static bool shows(const std::string& name) { return static_cast<bool>(Pilot::find(name)); }
    /// Among the characters.
    void takeTheOther() const
    {
        const std::string list = "InterCharacterSelect.viewselectchar.";
        ASSERT_TRUE(waitFor([&] { return shows(list + "btnStart"); }));
        run(3);
        Pilot::press(list + "nodeCharLists1.button");
        run(1);
        Pilot::press(list + "btnStart");
        // The greeting is closed inside the condition, so this is tried again on each poll until
        // the character, the loading and the status window are ready together.
        ASSERT_TRUE(waitFor([this] {
            Pilot::closeGreeting();
            return entities->_MyChar && SceneChanger::Inst()->loadingDone && shows("InterMainStatus");
        }));
        run(1);
    }
    static bool hasGuildNews()
    {
        // The menu window must exist here, since its rows are read directly.
        const auto menu = window<InterMainSubMenu>(NGType::MainSubMenu);
        return menu->uiRows[3]->object()->find("ui_icon_guild")->get<SubMenuIcon>()->badge->IsBadgePath(NGType::Guild);
    }
};
} // namespace

TEST_F(ForgetTest, TheNextCharacterFindsNothingOfTheLastOne)
{
    service.addPlayer(player.account, "Gao", eCLASS::CLASS_2).record.nTutorial.fill(1);
    user().nTutorial.fill(1);
    type({"/level 20", "/mail 10001 1"});
    found({});
    know();
    guild().tell(player, 21014, {"Cranes"});
    // The ID comes from the service's copy of the mail, so it can still be looked up after the
    // client has forgotten the mail.
    const uint32_t mail = player.mails.back().mailid;
    UIMail::UpdateMail();
    BadgeManager::instance()->CheckBadgePath(NGType::Guild);
    ASSERT_TRUE(waitFor([&] { return hasGuildNews() && !entities->_guildMemberPos.empty(); }));
    EXPECT_TRUE(UIMail::IsMailItem(mail));
    GameData::Inst()->AddCoolTime("Potion", 600, 600);
    Pilot::press("InterMainQuickSlot.attack");
    const auto quest = window<InterQuickQuest>(NGType::QuickQuest)->uiQuickQuest->mainQuestItem;
    tap(Layouts::part(quest->object(), "OnClick")->get<Button>());
    ASSERT_TRUE(waitFor([] { return shows("InterDistance"); }, 5));
    EXPECT_TRUE(window<InterMainQuickSlot>(NGType::MainQuickSlot)->activeSkillSlot);

    service.dropLines(); // she comes back, and has lost nothing
    run(1);
    ASSERT_TRUE(waitFor([this] { return hasArrived(); }));
    EXPECT_TRUE(GameData::Inst()->IsCoolTime("Potion"));
    EXPECT_TRUE(hasGuildNews());
    EXPECT_TRUE(UIMail::IsMailItem(mail));

    service.lag = 2;
    UIMail::UpdateMail(); // the answer comes when she has left
    returnToCharacters();
    // Entering with the next character needn't wait for slow answers.
    service.lag = 0;
    takeTheOther();
    // Without this check, the expectations below could pass or fail for the wrong character.
    EXPECT_EQ(user().szNickName.str(), "Gao");
    EXPECT_FALSE(shows("InterDistance"));
    EXPECT_FALSE(window<InterMainQuickSlot>(NGType::MainQuickSlot)->activeSkillSlot);
    EXPECT_FALSE(hasGuildNews());
    EXPECT_TRUE(entities->_guildMemberPos.empty());
    EXPECT_FALSE(GameData::Inst()->IsCoolTime("Potion"));
    EXPECT_FALSE(UIMail::IsMailItem(mail));
}

TEST_F(ForgetTest, TheNextCharacterHasBeenInNoDungeon)
{
    // Must be the same zone as in the typed command below.
    constexpr int32_t grotto = 201;
    service.addPlayer(player.account, "Gao", eCLASS::CLASS_2).record.nTutorial.fill(1);
    type({"/warp 201"});
    ASSERT_TRUE(waitFor([&] { return GameData::Inst()->curZoneID == grotto && hasArrived(); }));
    run(1);
    returnToCharacters();
    takeTheOther();
    EXPECT_EQ(user().szNickName.str(), "Gao");
    EXPECT_FALSE(NGUIManager::instance()->IsFullMode()) << "a list of dungeons";
}
