/*
 * Works the settings window through simulated taps and compares the outcome with
 * GameData::userSetting, the localization, the account state and what the test server has
 * recorded. The first test plays the program from its start screens, because it needs restarts and
 * several sign-ins; the tests on InterSettingTest begin inside a zone. Both kinds share the
 * helpers that open a tab and tap a slider. Input and answers from the server take effect while
 * frames run, so the checks follow a run, a wait or a helper that runs frames itself. Server
 * behaviour is arranged through `service` before the tap that sends the request.
 */
#include "hud/InterSetting.h"
#include "../device/NamedPlayer.h"
#include "../frontend/WholeGame.h"
#include "../world/InZone.h"
#include "device/Java.h"
#include "device/NativeManager.h"
#include "device/SocialManager.h"
#include "engine/render/Picture.h"
#include "engine/render/Window.h"
#include "engine/Settings.h"
#include "features/social/InterChattingMini.h"
#include "hud/InterMainQuickSlot.h"
#include "net/protocol/ErrorCode.h"
#include "net/StartupServices.h"
#include "player/User.h"
#include "tables/TableHelper.h"
#include "ui/Keys.h"
#include "ui/MessagePopup.h"
#include "world/overhead/UIEntityInfo.h"
#include "world/overhead/UIEntityText.h"
#include "world/SceneChanger.h"

#include <SDL.h>

namespace
{
// Controls are addressed by dotted paths. `settings` ends with its dot, so that the name of a
// control can be appended directly.
const std::string settings = "InterSetting.", yes = "MessagePopup.buttonDatas1.button";

// Opens the settings window at one tab. The number becomes the last digit of the control's name,
// so open(3) presses "InterSetting.OnClickTab03". OnOpen has to come first, as the tab button
// belongs to the window, and the frame at the end lets the tab change take effect before the
// caller uses its controls.
Ref<InterSetting> open(int tab)
{
    const auto window = NGUIManager::instance()->GetUI(NGType::Setting, true).as<InterSetting>();
    window->OnOpen();
    Pilot::press(settings + "OnClickTab0" + std::to_string(tab));
    Frame::run();
    return window;
}

/// Taps the slider at `place`, from 0 to 1.
void slide(const Ref<Slider>& slider, float place)
{
    const auto widget = slider->object()->get<Widget>();
    // The point is computed in the widget's own coordinates and converted to world space for the
    // finger. With a left edge at -100 and a width of 200, a place of 0.25 gives x = -100 + 50 =
    // -50, at half the height.
    const Vec3 corner{widget->localRect().x0 + place * static_cast<float>(widget->width()),
                      widget->localRect().centre().y};
    Finger finger;
    finger.pressAt(Vec2(slider->object()->toWorld(corner)));
    // Press and release fall into separate frames, so the slider sees a finger that is down before
    // it sees it lifted.
    Frame::run();
    finger.release();
    Frame::run();
}

using InterSettingStartTest = WholeGame;
} // namespace

// Follows one character through a restart, a detour to another account, the linking of its guest
// account to a name, and a sign-out. Settings have to come back with the account they were made
// in, while the language has to survive each of these steps.
TEST_F(InterSettingStartTest, KeepsSettingsPerAccountAcrossSignIns)
{
    ASSERT_TRUE(play("character"));
    service.player(service.everybody().back()->id)->record.nTutorial.fill(1); // no tutorials
    // Enters the world with the selected character. The own character, the end of scene loading
    // and the disappearance of the loading window are awaited together, since one of them alone
    // does not mean that the game accepts input. The result tells whether this happened within the
    // limit.
    const auto start = [] {
        Pilot::press("InterCharacterSelect.viewselectchar.btnStart");
        const bool isThere = Pilot::until(
            [] {
                return EntityMgr::instance()->_MyChar && SceneChanger::Inst()->loadingDone &&
                       !NGUIManager::instance()->IsLoadedActive(NGType::Loading);
            },
            1000);
        after(1);
        Pilot::closeGreeting();
        return isThere;
    };
    ASSERT_TRUE(start());
    const std::string name = user().szNickName.str();
    const uint32_t id = user().dwPlayerID;
    const auto before = open(1);
    // Picks a language other than the current one, so that the check cannot pass without a change.
    const std::string language = Localization::language().code == "en" ? "Chinese (Traditional)" : "English";
    Finger().tap(Pilot::find(settings + "uiTableLanguage")->find(language));
    EXPECT_EQ(Localization::language().name, language);
    Pilot::press(settings + "togglePlayerFilter3");
    Pilot::press(settings + "OnClickTab02");
    after(0.1);
    slide(before->sliderBgmVolume, 0.25);
    // The volume is stored on a scale to 100, so a quarter of the slider gives about 25. The
    // tolerance allows for the tap position; the exact value is kept, because it must be the same
    // after the restart.
    const int32_t music = GameData::userSetting.bgmVolume;
    EXPECT_NEAR(music, 25, 3);
    Pilot::press(settings + "OnButtonBack");
    after(0.1);

    SceneChanger::Reboot("Intro", false);
    // Resets the settings in memory. Otherwise the values checked after signing in could simply be
    // left over from before the restart, without having been loaded.
    GameData::userSetting = {};
    ASSERT_TRUE(play("lobby"));
    const auto account = [] { return GameData::Inst()->mainAccount; };
    const auto changeAccount = [](const std::string& button) {
        after(1);
        Pilot::press("Lobby.btnAccount");
        Pilot::press("Lobby._wndAccount.uiTable." + button);
        after(1);
    };
    // The guest account is remembered, as the test leaves it and must come back to exactly this
    // one.
    const int32_t guest = account();
    // The button alone must not change the account: it is still the guest's until the warning is
    // confirmed below.
    changeAccount("btnName"); // confirms the warning that the guest account is left
    EXPECT_EQ(account(), guest);
    Pilot::press(yes);
    takeName("Somebody else");
    Pilot::press("PhoneDialog.button1"); // confirms that the name leads to other characters
    EXPECT_TRUE(Pilot::until([&] { return account() != guest; }));
    // Returns to the guest account of this device, whose settings were changed above.
    changeAccount("btnDevice");
    EXPECT_EQ(account(), guest);
    Pilot::press("Lobby.btnEnter");
    ASSERT_TRUE(Pilot::until([] { return bool(Pilot::find("InterCharacterSelect.viewselectchar.btnStart")); }, 100));
    ASSERT_TRUE(start());
    after(1);
    // Filter and volume have the values chosen before the restart, although another account was
    // used in between.
    EXPECT_EQ(GameData::userSetting.playerFilter, 3);
    EXPECT_EQ(GameData::userSetting.bgmVolume, music);
    EXPECT_EQ(Localization::language().name, language);

    Pilot::press("InterChattingMini.toggleTab1");
    // Selects a filter other than the notice filter that the last line of this test expects, so
    // that line proves a reset on sign-out.
    EXPECT_EQ(InterChattingMini::nFilterType, eCHATTYPE::CHATTYPE_REGION);
    const auto window = open(4);
    // Links the guest account to a name. From here on the same characters can be reached by
    // signing in with that name.
    Pilot::press(settings + "btnApple");
    takeName("Lin");
    // The link is complete only when the server has answered, hence the wait for the mark in the
    // window.
    ASSERT_TRUE(Pilot::until([&] { return window->objApple->isActive(); }, 10));
    EXPECT_EQ(SocialManager::instance()->MainSocialType(), AuthType::Apple);
    // Changes a key before leaving. After the exit the mount key is "R" again, so key changes do
    // not carry over to the next account.
    EXPECT_TRUE(Keys::Change(KeyFor::Mount, SDL_SCANCODE_P));
    Pilot::press(settings + "btnExit");
    Pilot::press(yes);
    after(0.5);
    EXPECT_EQ(Keys::Caption(KeyFor::Mount), "R");
    const std::string byName = "Login.m_Login.activeObjects0";
    // The way to the sign-in buttons may lead past licence terms and a movie, so the condition
    // also clears these whenever it is evaluated. A licence toggle is pressed only while it is
    // off; pressing it again on the next evaluation would take the consent back.
    ASSERT_TRUE(Pilot::until(
        [&] {
            for (const char* terms : {"Login.m_EndUserLicense.m_License0", "Login.m_EndUserLicense.m_License1"})
                if (const auto toggle = Pilot::find(terms); toggle && !toggle->get<Toggle>()->value())
                    Pilot::press(terms);
            if (const auto movie = Pilot::find("Intro.m_IntroMovie.btnClose")) Finger().tap(movie);
            return static_cast<bool>(Pilot::find(byName));
        },
        100'000));
    after(1);
    Pilot::press(byName);
    // The name was linked as "Lin". Signing in as "lin" must reach the same account, which the
    // nickname and player ID below confirm.
    signInByName("lin");
    ASSERT_TRUE(play("zone"));
    // The login request that the server received last is searched for the device's ID; npos means
    // that the ID does not occur in it.
    const std::string device = service.last<_PACKET_REQUEST_LOGIN>()->szDevice.str();
    EXPECT_EQ(device.find(NativeManager::GetGenerationUniqueID()), device.npos)
        << "device id must not be sent in plain text";
    EXPECT_EQ(SocialManager::instance()->MainSocialType(), AuthType::Apple);
    EXPECT_EQ(user().szNickName.str(), name);
    EXPECT_EQ(user().dwPlayerID, id);
    EXPECT_EQ(service.players(GameData::Inst()->mainAccount).size(), 1u) << "no characters of the other account";
    EXPECT_EQ(Localization::language().name, language);
    // Comparing the JSON texts covers the fields that toJson writes in one check. The settings
    // equal a newly constructed UserSetting, whereas the language compared above is still the
    // chosen one.
    EXPECT_EQ(toJson(GameData::userSetting).text(), toJson(UserSetting()).text()) << "settings belong to the account";
    EXPECT_EQ(InterChattingMini::nFilterType, eCHATTYPE::CHATTYPE_NOTICE);
}

namespace
{
// Fixture for tests that begin inside a zone. The constructor calls MessageBox::Inst() before the
// test body runs, ahead of the taps that bring up message boxes.
class InterSettingTest : public InZone
{
protected:
    InterSettingTest() { MessageBox::Inst(); }
    /// Closes the message box, and returns its text. Returns "" if there is no message box.
    static std::string message()
    {
        // The result of the wait is ignored, since the absence of a box is a valid outcome and
        // leads to the empty text below.
        waitFor([] { return static_cast<bool>(MessageBox::top()); }, 1);
        const auto box = MessageBox::top();
        if (!box) return "";
        // The text is copied before the button is pressed, because pressing it closes the box.
        const std::string text = box->labelMessage->text();
        box->OnClickOKCenter();
        run(0.5);
        return text;
    }
    // Reads the notice without waiting or closing it, so callers run the game for a moment first.
    static std::string toast() { return Pilot::text("InterMessage.labelMessage"); }
};
} // namespace

// Values that code assigns to the controls must leave the settings as they are, even an invalid
// filter that no toggle stands for. Taps must change them, and the changes must survive a quit
// while the window is open.
TEST_F(InterSettingTest, ChangesSettingsOnlyOnUserInput)
{
    GameData::userSetting.playerFilter = 7; // invalid value from an earlier client
    GameData::SaveUserSetting();
    const std::string before = toJson(GameData::userSetting).text();
    const auto window = open(3);
    run(1);
    // These two assignments differ from taps only in their origin. The JSON text must therefore be
    // the same as before the window opened.
    window->toggleAutoSummon->setValue(false);
    window->sliderAutoPotionHPValue->setValue(0.1f);
    EXPECT_EQ(toJson(GameData::userSetting).text(), before);

    // A tap at the far left, a thousandth of the width, still gives 1 and not 0: the attack range
    // has a lower limit.
    slide(window->sliderAutoAttackRange, 0.001f);
    EXPECT_EQ(GameData::userSetting.autoAttackRange, 1);
    EXPECT_EQ(window->labelAutoAttackRange->text(), "1m");
    const auto slots = NGUIManager::instance()->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, false);
    // The second round taps the type that is already selected. Although the setting stays at 0,
    // the tap must still clear the potion chosen by hand.
    for (int taps = 0; taps < 2; ++taps) {
        slots->ChoosePotion(0, 10001);
        tap(window->toggleAutoPotionHPType[0]);
        EXPECT_EQ(slots->lastPotionData[0].nForceItemID, -1) << "clears the potion chosen by hand";
    }
    tap(window->toggleEvadeMonster);
    EXPECT_EQ(GameData::userSetting.autoPotionHPType, 0);
    EXPECT_TRUE(GameData::userSetting.evadeMonster);

    Frame::quit(); // with the window still open
    Frame::run();
    // Empties the settings in memory, so that evadeMonster can only be true again if quitting has
    // stored it.
    GameData::userSetting = {};
    GameData::LoadUserSetting();
    EXPECT_TRUE(GameData::userSetting.evadeMonster);
}

// The pet comes and goes only after some frames, hence the waits in both directions. At the end
// the server's record has to agree that no pet is summoned.
TEST_F(InterSettingTest, TogglesAutomaticPetSummoning)
{
    const auto window = open(3);
    const auto own = entities->_MyChar;
    tap(window->toggleAutoSummon);
    EXPECT_TRUE(waitFor([&] { return own->_pet != nullptr; }, 10));
    tap(window->toggleAutoSummon);
    EXPECT_TRUE(waitFor([&] { return !own->_pet; }, 10));
    EXPECT_EQ(player.record.nSummonPet[0], 0);
}

TEST_F(InterSettingTest, AppliesKeepScreenOnSetting)
{
    // SDL keeps the screen saver state in its video subsystem and reports SDL_FALSE without one,
    // so choice 0 could not pass before a window exists.
    ASSERT_TRUE(Window::openOffscreen(320, 180));
    const auto window = open(2);
    // The index of the toggle is also the stored value: 0 lets the screen saver run and 1 turns it
    // off.
    for (const int32_t choice : {0, 1}) {
        tap(window->toggleKeepScreenOn[static_cast<size_t>(choice)]);
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), choice == 0 ? SDL_TRUE : SDL_FALSE);
        EXPECT_EQ(GameData::userSetting.keepScreenOn, choice);
    }
}

TEST_F(InterSettingTest, ShowsSupportButtonOnlyWithConfiguredPage)
{
    EXPECT_FALSE(open(4)->btnInquire->object()->isActive()) << "the host has no support page";
    NGUIManager::instance()->UIGameExit(true);
    service.options.questions = "http://127.0.0.1:1/ask";
    // The callback ignores its argument. The flag only tells that the request is finished, after
    // which the window is opened anew and the button can be tapped.
    bool isKnown = false;
    StartupServices::instance()->RequestServices([&](bool) { isKnown = true; });
    ASSERT_TRUE(waitFor([&] { return isKnown; }));
    tap(open(4)->btnInquire);
    run(0.5);
    EXPECT_EQ(Pilot::text("WebPage.labelAddress"), "http://127.0.0.1:1/ask");
}

TEST_F(InterSettingTest, ChangesLanguageOfNamesAndWindows)
{
    constexpr int32_t elder = 2001, smith = 2003;
    // Reads the name shown above the creature with this table ID. The result is "" while no such
    // entity is present, which lets the callers below wait for it.
    const auto nameOf = [this](int32_t creature) {
        std::string name;
        entities->ForEach([&](const Entity& entity) {
            if (entity._TblID == creature) name = entity.entityText->entityInfo->textName->text();
        });
        return name;
    };
    // Opens the party window once in the old language and closes it. When it opens again further
    // down, its title must be translated although the window has been in use before.
    Pilot::openWindow("Party");
    run(0.5);
    Finger::key(Key::Back);
    ASSERT_TRUE(waitFor([&] { return nameOf(elder) == "Old Lin"; }));
    // An unknown language must be ignored and leave the names as they are.
    InterSetting::ChangeLanguage("Klingon");
    EXPECT_EQ(nameOf(elder), "Old Lin");
    InterSetting::ChangeLanguage("Chinese (Traditional)"); // while other NPCs are still loading
    // No frame runs between the change and this check, so names already on display must change at
    // once. The smith is waited for instead, as he may still be loading.
    EXPECT_EQ(nameOf(elder), "林老爹");
    Pilot::openWindow("Party");
    EXPECT_EQ(Pilot::text("InterParty.uiTitlebar.labelTitle"), "隊伍");
    EXPECT_TRUE(waitFor([&] { return nameOf(smith) == "鐵匠老高"; }, 10)) << nameOf(smith);
}

TEST_F(InterSettingTest, RefusedAccountLinkStaysUnlinked)
{
    const auto accounts = SocialManager::instance();
    const auto window = open(4);
    bool isTaken = false;
    // std::exchange returns the old value, so the first call enters a new name and later calls
    // sign in with the name that is then known.
    const auto enterName = [&] { std::exchange(isTaken, true) ? signInByName("Lin") : takeName("Lin"); };
    // Taps the link button and expects one particular outcome. An empty text stands for a link
    // that ends without asking for a name and without a message. In each case neither the account
    // nor the window may show a link afterwards.
    const auto link = [&](const std::string& expected) {
        tap(window->btnApple);
        if (!expected.empty()) enterName();
        EXPECT_EQ(message(), expected);
        EXPECT_FALSE(accounts->IsAuthentication(AuthType::Apple) || window->objApple->isActive());
    };
    service.script("auth", server::refuse(ErrorCode::ERROR_REGIST_ACCOUT));
    link("This name leads to other characters of yours. To play them, sign out, and sign in with this name.");
    service.script("auth", server::drop());
    link(Localization::text("ErrorConnect"));

    // The error still shows after the window was closed.
    service.script("auth", server::refuse(ErrorCode::ERROR_REGIST_ACCOUT));
    // The delay keeps the answer outstanding while the window is closed, and the run of 10 below
    // is long enough for it to arrive.
    service.lag = 2;
    tap(window->btnApple);
    enterName();
    window->OnClose(false);
    run(10);
    EXPECT_EQ(message(),
              "This name leads to other characters of yours. To play them, sign out, and sign in with this name.");
    EXPECT_FALSE(accounts->IsAuthentication(AuthType::Apple));
    service.lag = 0;
    window->OnOpen();
    run(0.5);

    // Sign-in is now refused without a question or a message, which is the empty case of `link`.
    Settings::setText("SignInServices", "refuse");
    link("");
}

TEST_F(InterSettingTest, AcceptsCouponOnce)
{
    const auto window = open(4);
    // Enters a code, taps the button and returns the text of the message that follows, or "" if
    // none appears.
    const auto use = [&](const std::string& code) {
        window->inputCoupon->setText(code);
        tap(window->btnQA);
        return message();
    };
    // Blanks count as no code: there is no message, and the server has not received a request.
    EXPECT_EQ(use("  "), "");
    EXPECT_TRUE(service.last("couponcheck").isNull());
    EXPECT_EQ(use("Lake"), "There is no such coupon.");
    // The connection drops during the check. The same coupon is accepted below, so a failed
    // attempt does not use it up.
    service.script("couponcheck", server::drop());
    EXPECT_EQ(use("WILLOW"), Localization::text("ErrorConnect"));
    const size_t mails = player.mails.size();
    // Spaces around the code and its case do not matter, so " willow " redeems WILLOW. The mail
    // count taken before must grow by exactly one, and the last mail holds the item.
    EXPECT_EQ(use(" willow "), TableHelper::GetString(385));
    ASSERT_EQ(player.mails.size(), mails + 1);
    EXPECT_EQ(player.mails.back().itemid, 6301);
    EXPECT_EQ(use("WILLOW"), "You have used this coupon.");
}

TEST_F(InterSettingTest, ScreenshotShowsWorldWithoutInterface)
{
    const std::string camera = "InterMainStatus.screenshotBtn";
    player.addExperience(20'000); // unlocks the button
    run(5);
    Pilot::press(camera);
    run(0.5);
    // Without a window there is nothing to photograph, and the button answers with a notice
    // instead of a file.
    EXPECT_EQ(toast(), "there is no screen");
    ASSERT_TRUE(Window::openOffscreen(320, 180));
    Pilot::press(camera);
    run(0.5);
    EXPECT_EQ(toast(), TableHelper::GetString(136));
    // Takes the first entry of the folder, which is enough because the attempt without a screen
    // saved nothing. The file name must be a date and time in the given pattern.
    const auto file = std::filesystem::directory_iterator(App::dataPath() / "Pictures")->path();
    EXPECT_TRUE(DateTime::parse(file.stem().string(), "yyyy-MM-dd_HH-mm-ss")) << file;
    const auto world = Picture::load(file), all = Renderer::screenshot();
    // The sizes must agree before the loop, which uses one index for both pictures.
    ASSERT_EQ(world->pixels().size(), all->pixels().size());
    size_t covered = 0; // pixels covered by the interface on screen, but not in the picture
    for (size_t i = 0; i < all->pixels().size(); ++i) covered += all->pixels()[i] != world->pixels()[i];
    // More than a fifth of the elements must differ. With 1,000 elements that means at least 201,
    // too many for small changes in the scene between the two pictures.
    EXPECT_GT(covered, all->pixels().size() / 5);

    // If the phone does not answer the permission request, or denies it, the interface shows again.
    const auto phone = Java::type("com.vantor.main.NativeManager")->call<Held<JavaObject>>("Instance");
    phone->on("CheckPermission", [](std::string) { return Permission::PERMISSION_DENIED; });
    // The answers stand for an empty reply, a list without a result, and a denial, for which
    // Android uses -1. After each of them the interface must be fully opaque again.
    for (const std::string answer : {"", "[]", R"([{"permission": "storage", "result": -1}])"}) {
        phone->on("requestPermission", [answer](std::vector<std::string>, std::string bridge, std::string callback) {
            Java::sendMessage(bridge, callback, answer);
        });
        Pilot::press(camera);
        run(0.5);
        EXPECT_FLOAT_EQ(NGUIManager::instance()->managerCamera->get<Panel>()->finalAlpha(), 1) << answer;
    }
}
