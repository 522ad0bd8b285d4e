/*
 * Checks when badges light up, for whole windows and for single entries in their tabs. A path
 * badge names windows and is switched by BadgeManager as these report news. A tab badge compares
 * the current entries with those saved in Settings under the character's id, so the user has to be
 * set before badge data is loaded. The last test follows the timing of the repeated checks through
 * checkCount.
 */
#include "engine/Settings.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "ui/BadgeItem.h"
#include "ui/BadgeManager.h"
#include "Windows.h"

class BadgesTest : public Windows
{
protected:
    Ref<BadgeItem> badge(BadgeItem::BadgeType type, std::vector<std::string> paths, int32_t key = 0) const
    {
        const auto badge = GameObject::create("badge", windows->managerCamera)->add<BadgeItem>();
        // The sprite starts disabled, so a lit badge proves that the manager switched it on.
        badge->object()->add<Sprite>()->setEnabled(false);
        badge->badgeType = type;
        badge->listPath = std::move(paths);
        badge->tabKey = key;
        return badge;
    }
    static bool isLit(const Ref<BadgeItem>& badge) { return badge->object()->get<Sprite>()->isEnabled(); }
    static void play(uint32_t character)
    {
        const auto user = std::make_shared<_USER_DATA>();
        user->dwPlayerID = character;
        GameData::Inst()->SetUserData(user);
    }

    const Ref<BadgeManager> badges = BadgeManager::instance();
};

TEST_F(BadgesTest, BadgeIsLitWhileOneOfItsWindowsHasNews)
{
    // "NoWindow" matches no window and must simply be passed over.
    const auto menu = badge(BadgeItem::BadgeType::Path, {"Friend", "Mail", "NoWindow"});
    badges->SetBadgePath(menu->object());
    badges->ShowBadgePath(NGType::Friend, true);
    badges->ShowBadgePath(NGType::Mail, true);
    // Mail still has news, so clearing Friend alone must not switch the badge off.
    badges->ShowBadgePath(NGType::Friend, false);
    EXPECT_TRUE(isLit(menu));

    const auto late = badge(BadgeItem::BadgeType::Path, {"Mail"});
    // A badge registered after the news arrived has to take over the present state at once.
    badges->SetBadgePath(late->object());
    EXPECT_TRUE(isLit(late));
    badges->ShowBadgePath(NGType::Mail, false);
    EXPECT_FALSE(isLit(menu) || isLit(late));

    // Some windows can be checked without loading them. The others are loaded for their badges.
    EXPECT_TRUE(BadgeManager::IsExists(NGType::Mail));
    EXPECT_FALSE(windows->IsLoaded(NGType::Mail));
    const auto other = badge(BadgeItem::BadgeType::Path, {"GuildShop"});
    // This badge was not handed to SetBadgePath, so LoadBadgeUI itself has to find it, load its
    // window and enter it in the window's list.
    windows->LoadBadgeUI();
    EXPECT_TRUE(windows->IsLoaded(NGType::GuildShop));
    EXPECT_EQ(windows->GetUI(NGType::GuildShop, false)->listBadgeItem, std::vector{other});
}

TEST_F(BadgesTest, TabBadgeShowsEntriesTheCharacterHasNotSeen)
{
    const auto mail = windows->GetUI(NGType::Empty, true);
    // Both badges belong to one window and differ by their tab key, which is also the position of
    // their entries in the saved data.
    const auto letters = badge(BadgeItem::BadgeType::SaveTab, {"Empty"}, 0);
    const auto gifts = badge(BadgeItem::BadgeType::SaveTab, {"Empty"}, 1);
    const auto mark = GameObject::create("new")->add<Sprite>();
    mail->AddBadgeItem(letters);
    mail->AddBadgeItem(gifts);

    play(17);
    mail->LoadBadgeData();
    for (uint32_t letter : {3, 17}) mail->AddBadgeTabCurData(0, letter, mark);
    // Nothing is saved for character 17 yet, so both letters count as unseen and light the tab
    // badge and the mark.
    EXPECT_TRUE(isLit(letters) && mark->object()->isOn());
    EXPECT_FALSE(isLit(gifts));
    mail->SaveBadgeData();
    // The key starts with the character's id. The tab without entries is saved too, so positions
    // keep matching the tab keys.
    EXPECT_EQ(Settings::text("17_badge_Empty"), R"({"tab":[{"data":[3,17]},{"data":[]}]})");

    mail->LoadBadgeData();
    for (uint32_t letter : {3, 17}) mail->AddBadgeTabCurData(0, letter, mark);
    // After loading again, 3 and 17 are known, so adding them lights nothing.
    EXPECT_FALSE(isLit(letters) || mark->object()->isOn());
    mail->AddBadgeTabCurData(0, 20, mark);
    EXPECT_TRUE(isLit(letters) && mark->object()->isOn());
    // Letter 20 was the only unseen one, so taking it away must switch off both the badge and its
    // mark.
    mail->RemoveBadgeTabCurData(0, 20, mark);
    EXPECT_FALSE(isLit(letters) || mark->object()->isOn());

    play(18); // this character has seen nothing
    EXPECT_TRUE(BadgeManager::GetBadgeData(NGType::Empty).tab.empty());
    // Text that breaks off in the middle of its JSON must read as no data instead of failing.
    Settings::setText("18_badge_Empty", "{\"tab\":");
    EXPECT_TRUE(BadgeManager::GetBadgeData(NGType::Empty).tab.empty());
}

TEST_F(BadgesTest, ChecksForNewsInEachZoneAndThenEveryMinute)
{
    badges->SetBadgePath(badge(BadgeItem::BadgeType::Path, {"Inventory", "Mail", "Quest"})->object());
    badges->StartCheck();
    run(0.5f);
    // After the start, one check falls within the first half second and another within the next
    // second. From then on they are a minute apart, so 60 more seconds add exactly one.
    EXPECT_EQ(BadgeManager::checkCount, 1);
    run(1);
    EXPECT_EQ(BadgeManager::checkCount, 2);
    run(60);
    EXPECT_EQ(BadgeManager::checkCount, 3);
    badges->StopCheck();
    run(100);
    EXPECT_EQ(BadgeManager::checkCount, 3);

    // On a slow machine, a new check can start before the last one has ended.
    Time::setFrameStep(1.1);
    badges->StartCheck();
    run(0.5f);
    // One frame of 1.1 seconds spans both opening checks, so the count goes from 3 to 5 within
    // this short run.
    EXPECT_EQ(BadgeManager::checkCount, 5);
}
