#include "../../frontend/FirstStart.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Input.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/QuestManager.h"
#include "frontend/CharacterSelect.h"
#include "hud/InterQuickQuest.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "world/SceneChanger.h"

namespace
{
/// Somebody who has never played, and touches only what the game points at.
class Newcomer
{
public:
    /// One look at the screen, and perhaps one touch.
    void play()
    {
        const auto tutorial = window<InterTutorial>(NGType::Tutorial);
        if (tutorial && tutorial->contents->isActive()) return touchAt(tutorial->gap->object()->worldPosition());
        for (const char* const question :
             {"MessagePopup.buttonDatas0.button", "MessagePopup.buttonDatas1.button", "InterTutorial.NpcTalk.next",
              "InterNpcTalk.OnNext", "InterNpcQuest.btnAccept", "InterNpcQuest.btnOk", "InterQuestResult.btnContinue",
              "InterMainQuickSlot.collectButton.button", "InterBetterItem.btnEquip"})
            if (Pilot::tryPress(question)) return;
        goOn();
    }

private:
    template <class Window> static Ref<Window> window(NGType type)
    {
        return NGUIManager::instance()->GetUI<Window>(type, false);
    }
    static void touchAt(Vec3 place)
    {
        Finger finger;
        finger.pressAt(Vec2(place));
        finger.release();
    }
    /// The quest in the tracker waits to be touched, or says that it is done.
    static void goOn()
    {
        const auto row = window<InterQuickQuest>(NGType::QuickQuest)->mainQuestItem();
        constexpr uint32_t touchToStart = 403;
        const bool waits =
            row->labelBrief->text() == TableHelper::GetString(touchToStart) || row->objComplete->isActive();
        if (waits && !row->selectFx->isActive()) Pilot::tryPress("InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
    }
};

class NewcomerTest : public FirstStart
{
protected:
    NewcomerTest()
    {
        const auto content = data.path / "content";
        create_directories(content);
        for (const char* part : {"tables", "texts"})
            create_directory_symlink(App::contentPath() / part, content / part);
        packContent(content, data.path / "host");
        service.options.patch = data.path / "host";
        Scenes::load("Intro");
    }

    /// Threads patch and build, for which the simulated clock does not wait.
    static constexpr double patience = 100'000;
    static bool waitFor(const std::function<bool()>& condition) { return Pilot::until(condition, patience); }

    /// A character of the class that can bear the least.
    static void begin()
    {
        const std::string creation = "InterCharacterSelect.viewcreatechar.";
        const auto canChoose = [] {
            const auto window = NGUIManager::instance()->GetUI<CharacterSelect>(NGType::CharacterSelect, false);
            return window && !window->viewcreatechar->viewSelectJob->isCharSelecting;
        };
        ASSERT_TRUE(Pilot::playUntil("lobby", patience));
        Pilot::press("Lobby.btnEnter");
        Pilot::press(creation + "goSelectFaction.order");
        ASSERT_TRUE(waitFor(canChoose));
        Pilot::press(creation + "viewSelectJob.toggleJob4");
        ASSERT_TRUE(waitFor(canChoose));
        Pilot::type(creation + "inputnick", "Lin");
        Pilot::press(creation + "btn_ok");
        Pilot::press("InterCharacterSelect.viewselectchar.btnStart");
        ASSERT_TRUE(waitFor([] {
            Pilot::closeGreeting();
            return Scenes::find("InGame") && SceneChanger::Inst()->allDoneAfterLoading;
        }));
    }
};
} // namespace

TEST_F(NewcomerTest, BeatsTheFirstBoss)
{
    begin();
    Localization::setLanguage("en");
    NGUIManager::instance()->UpdateLanguage();
    const auto quests = QuestManager::instance();
    Newcomer newcomer;
    for (const double end = Time::game() + 900; !quests->_mainQeustEndComplete && Time::game() < end;) {
        after(0.5);
        newcomer.play();
    }
    EXPECT_TRUE(quests->_mainQeustEndComplete)
        << quests->_mainQeust->QuestID << ", " << +quests->_mainQeust->eQuestState;
    const auto& seen = GameData::Inst()->_UserData->nTutorial; // the feet, the ring, a day's work, the fight
    EXPECT_EQ(std::count(seen.begin() + 1, seen.begin() + 5, 0), 0);
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_RESPAWN>(), 0) << "the rewards suffice to live";
}
