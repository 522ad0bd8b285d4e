/*
 * Plays the first chapter from the intro to its last quest, with a simulated beginner who presses
 * what the screen offers. The fixture packs game content for the client to load, and begin creates
 * the character and enters the world. After that the test calls Newcomer::play every half second.
 * Each call looks at the screen afresh and picks the most urgent thing, so the little state kept
 * between calls is whether the tip was learnt and whether the journey to the monsters has begun.
 */
#include "../../frontend/FirstStart.h"
#include "../../world/StepOut.h"
#include "engine/ui/Finger.h"
#include "engine/ui/Input.h"
#include "features/growth/MonsterArea.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/InterTutorial.h"
#include "features/quests/QuestManager.h"
#include "frontend/CharacterSelect.h"
#include "hud/InterMap.h"
#include "hud/InterRevive.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/NGUIManager.h"
#include "world/SceneChanger.h"

namespace
{
/// Simulates a new player, who follows the hints of the game. Avoids telegraphed attacks if the tip at the last defeat was
/// about them.
class Newcomer
{
public:
    // Keeps a reference, so the server's player has to outlive the newcomer.
    explicit Newcomer(server::Player& player) : player_(player) {}

    /// Looks at the screen, and does the next step.
    void play()
    {
        // The order of the checks is the priority: tutorial overlay, defeat, dodging, open
        // questions, and then the quest. Most branches return at once, so that the next call sees
        // the result of the press.
        const auto tutorial = window<InterTutorial>(NGType::Tutorial);
        // Touches the middle of the gap in the overlay, which lies over the highlighted control.
        // The newcomer needn't know which control that is.
        if (tutorial && tutorial->contents->isActive()) return touchAt(tutorial->gap->object()->worldPosition());
        if (const auto defeat = window<InterRevive>(NGType::Revive); defeat && defeat->IsActive()) {
            const std::string tip = defeat->_labelText1->text();
            // Compared with the English text, so the language has to be set before play is called.
            // The value is replaced at each defeat: a later tip about something else would make
            // the newcomer stop dodging.
            hasLearned = tip == "When the ground turns red, step out of it." ||
                         tip == "Out of the red at once, and keep walking until the blow lands.";
            return Pilot::press("InterRevive._btnRevive");
        }
        // Doesn't return, so dodging and pressing buttons can happen in the same turn.
        if (hasLearned) stepOut(player_);
        // Tried from top to bottom, and the first one that can be pressed ends the turn. Message
        // boxes come first, since they lie over the rest.
        for (const char* const question :
             {"MessagePopup.buttonDatas0.button", "MessagePopup.buttonDatas1.button", "InterTutorial.NpcTalk.next",
              "InterNpcTalk.OnNext", "InterNpcQuest.btnAccept", "InterNpcQuest.btnOk", "InterQuestResult.btnContinue",
              "InterMainQuickSlot.collectButton.button", "InterBetterItem.btnEquip",
              "InterSkillList.uiTitlebar.buttonClose"})
            if (Pilot::tryPress(question)) return;
        goOn();
    }

    bool hasLearned = false;

private:
    // The result can be null when the window isn't there, which is why play checks it before use.
    template <class Window> static Ref<Window> window(NGType type)
    {
        return NGUIManager::instance()->GetUI<Window>(type, false);
    }
    // Touches a place instead of an object, as needed for the gap of the overlay.
    static void touchAt(Vec3 place)
    {
        Finger finger;
        finger.pressAt(Vec2(place));
        finger.release();
    }
    void goOn()
    {
        // Chooses between the daily quest and the main quest. The daily one has its turn while the
        // running main quest has no target and a daily quest has been taken up. Otherwise the main
        // quest's row is tapped, unless its highlight shows that it is already being followed.
        const auto quests = QuestManager::instance();
        const auto notes = quests->_dailyQeust.All();
        const bool hasNote = !notes.empty() && notes[0]->eQuestState != eQUESTSTATE::QUESTSTATE_NONE;
        const auto row = window<InterQuickQuest>(NGType::QuickQuest)->mainQuestItem();
        if (quests->_mainQeust->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST && hasNote && isForPlayer())
            hunt(*notes[0]);
        else if (!row->selectFx->isActive())
            Pilot::tryPress("InterQuickQuest.uiQuickQuest.mainQuestItem.OnClick");
    }
    static bool isForPlayer() { return QuestManager::instance()->_mainQeust->GetQuestTarget() == 0; }
    /// Does the next step of the daily quest: travels to the monsters by the map, fights, or claims the reward.
    void hunt(const QuestInfo& note)
    {
        const auto stick = window<InterMainJoystick>(NGType::MainJoystick);
        // Automatic fighting is switched off first, so that the character rests while the reward
        // is claimed. The window is closed at the end, because it would cover the controls needed
        // next.
        if (note.eQuestState == eQUESTSTATE::QUESTSTATE_REWARD) {
            if (stick->GetAuto()) Pilot::press("InterMainJoystick.toggleAuto");
            Pilot::press("InterQuickQuest.uiQuickQuest.dailyQuestItem0.OnClick");
            Pilot::press("InterQuest.uiDailyQuest.questItem0.btnReward");
            return Pilot::press("InterQuest.uiTitlebar.buttonClose");
        }
        // Nothing to do while the character is fighting or on the way.
        if (stick->GetAuto() || ownCharacter()->isTravelling()) return;
        // The exchange returns the old value. On the first call it is false, so the map is opened
        // and the journey starts. On the next call that gets here, after the arrival, it is true
        // and automatic fighting is switched on.
        if (std::exchange(isThere_, true)) return Pilot::press("InterMainJoystick.toggleAuto");
        Pilot::openWindow("Map");
        Pilot::press("InterMap.uiMapLocal.toggleTab2");
        // The area is found by its English name, so this also depends on the language set in the
        // test.
        for (const auto& row :
             window<InterMap>(NGType::Map)->uiMapLocal->uiTableType->object()->getAllBelow<MonsterArea>())
            if (row->zoneName == "Bamboo Bandit") Finger().tap(row->subButton->object());
    }

    server::Player& player_;
    // Set when the journey begins, not when it ends. The check for travelling in hunt covers the
    // time between.
    bool isThere_ = false;
};

class NewcomerTest : public FirstStart
{
protected:
    NewcomerTest()
    {
        // Builds a content folder from links to the real tables and texts, so that nothing large
        // is copied, and packs it into the folder that the service offers as its patch. This has
        // to be done before the intro is loaded, where the client starts.
        const auto content = data.path / "content";
        create_directories(content);
        for (const char* part : {"tables", "texts"})
            create_directory_symlink(App::contentPath() / part, content / part);
        packContent(content, data.path / "host");
        service.options.patch = data.path / "host";
        Scenes::load("Intro");
    }

    /// Timeout in simulated seconds. It is long, because background threads run in real time.
    static constexpr double timeout = 100'000;
    static bool waitFor(const std::function<bool()>& condition) { return Pilot::until(condition, timeout); }

    /// Creates a character of the class that fights with a bell, and enters the game.
    static void begin()
    {
        const std::string creation = "InterCharacterSelect.viewcreatechar.";
        // False while a character is still being selected or the window is missing. A press at
        // that time could be lost, so begin waits for this before each choice.
        const auto canChoose = [] {
            const auto window = NGUIManager::instance()->GetUI<CharacterSelect>(NGType::CharacterSelect, false);
            return window && !window->viewcreatechar->viewSelectJob->isCharSelecting;
        };
        ASSERT_TRUE(Pilot::playUntil("lobby", timeout));
        Pilot::press("Lobby.btnEnter");
        Pilot::press(creation + "goSelectFaction.order");
        ASSERT_TRUE(waitFor(canChoose));
        Pilot::press(creation + "viewSelectJob.toggleJob4");
        ASSERT_TRUE(waitFor(canChoose));
        Pilot::nameCharacter("Lin");
        Pilot::press("InterCharacterSelect.viewselectchar.btnStart");
        // The condition also closes the greeting each time it is polled, since it can appear at
        // any moment during loading.
        ASSERT_TRUE(waitFor([] {
            Pilot::closeGreeting();
            return Scenes::find("InGame") && SceneChanger::Inst()->allDoneAfterLoading;
        }));
    }
};
} // namespace

TEST_F(NewcomerTest, LosesToFirstBossOnceAndLearnsFromTip)
{
    begin();
    // Switched after entering the game, so open windows have to be refreshed as well. The newcomer
    // compares tips and area names in English.
    Localization::setLanguage("en");
    NGUIManager::instance()->UpdateLanguage();
    const auto quests = QuestManager::instance();
    Newcomer newcomer(*service.online().at(0));
    constexpr int32_t lastOfTheChapter = 1007;
    // Ends when the chapter is done or after 900 seconds of game time, so a newcomer who is stuck
    // fails the test instead of running on.
    for (const double end = Time::game() + 900; !quests->IsClearQuest(lastOfTheChapter) && Time::game() < end;) {
        after(0.5);
        newcomer.play();
    }
    EXPECT_TRUE(quests->IsClearQuest(lastOfTheChapter))
        << quests->_mainQeust->QuestID << ", " << +quests->_mainQeust->eQuestState;
    const auto& seen = GameData::Inst()->_UserData->nTutorial; // movement, ring, daily quest, fight
    // Slots 1 to 4 have to be marked; slot 0 is left out.
    EXPECT_EQ(std::count(seen.begin() + 1, seen.begin() + 5, 0), 0);
    // Exactly one respawn: the first boss must win once, and the newcomer must survive everything
    // after learning from the tip.
    EXPECT_EQ(service.count<_PACKET_REQUEST_PLAYER_RESPAWN>(), 1) << "one defeat while standing still";
    EXPECT_TRUE(newcomer.hasLearned);
}
