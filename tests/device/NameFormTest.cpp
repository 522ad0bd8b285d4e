/*
 * Signs in through the form for name and pass phrase as a player would, against a simulated host
 * whose replies can be scripted. open() starts a login whose callback writes to `heard`,
 * signInByName() fills in the form, and says() waits for its message. A failed attempt leaves the
 * form open, so several can follow one open(). Success or the cancel button ends the login, and
 * answer() waits for that.
 */
#include "../frontend/FirstStart.h"
#include "device/NativeManager.h"
#include "device/SocialManager.h"
#include "engine/Files.h"
#include "engine/Settings.h"
#include "NamedPlayer.h"
#include "net/ControlService.h"
#include "server/accounts/Accounts.h"
#include "server/accounts/NamedSignIns.h"

namespace
{
class NameFormTest : public FirstStart
{
protected:
    std::string heard; // "+" for success, "-" for failure

    NameFormTest() { ControlService::instance()->Setup("http://127.0.0.1:8080/"); }

    void open()
    {
        heard = "";
        // Each call of the callback adds a sign, so a comparison with "+" also fails if the
        // callback has been called twice by then.
        SocialManager::instance()->Login(AuthType::Apple, [this](bool success) { heard += success ? '+' : '-'; });
        after(0.1);
    }
    std::string answer()
    {
        // If the wait ends without a result, the text is still empty and the comparison in the
        // test fails.
        Pilot::until([this] { return !heard.empty(); });
        return heard;
    }
    /// Waits until the form has finished a sign-in attempt. Returns the form's message, or an empty text if the form has
    /// closed.
    static std::string says()
    {
        // The form shows a working message while a request is under way, so any other message is
        // the result. The form is looked up first because message() reads a label inside it.
        Pilot::until([] { return !Pilot::find("NameForm") || message() != Localization::text("NameFormWorking"); });
        return Pilot::find("NameForm") ? message() : "";
    }
    static std::string message() { return Pilot::text("NameForm.labelMessage"); }
    static std::string id() { return SocialManager::instance()->GetSocialID(AuthType::Apple); }
    static void signOut() { SocialManager::instance()->Logout({}); }
};
} // namespace

TEST_F(NameFormTest, RegistersANameThatSignsInAgain)
{
    const std::string phrase = herons;
    open();
    // A name that is only a space counts as missing. Neither attempt may close the form, since the
    // next one uses it again.
    for (const auto& [name, typed, reason] :
         {std::tuple(" ", phrase, "NameFormNoName"), {"Lin", "lamp", "NameFormTooShort"}})
    {
        signInByName(name, typed);
        EXPECT_EQ(says(), Localization::text(reason));
    }
    // For an unknown name the form does not register at once, but asks for the phrase a second
    // time. This catches typing errors, as the added "s" below shows.
    signInByName("Lin");
    EXPECT_TRUE(says().starts_with("Nobody has a pass phrase for Lin here yet."));
    Pilot::type("NameForm.inputAgain", phrase + "s");
    Pilot::press("NameForm.btnContinue");
    EXPECT_EQ(says(), Localization::text("NameFormDiffers"));
    Pilot::type("NameForm.inputPhrase", phrase);
    Pilot::type("NameForm.inputAgain", phrase);
    Pilot::press("NameForm.btnContinue");
    EXPECT_EQ(answer(), "+");
    EXPECT_FALSE(Pilot::find("NameForm"));
    EXPECT_EQ(SocialManager::instance()->GetSocial(AuthType::Apple)->Name, "Lin");
    // Kept to prove that the later sign-ins lead to the same account and do not create a new one.
    const std::string account = id();
    EXPECT_FALSE(account.empty());

    // The next start signs in automatically. On another device, or after signing out, the form opens again.
    heard = "";
    SocialManager::instance()->CheckLogIn([this](bool success) { heard += success ? '+' : '-'; });
    EXPECT_EQ(answer(), "+");
    EXPECT_EQ(id(), account);
    signOut();
    // Writes the settings now, so that the file shows the state after signing out.
    Settings::save();
    EXPECT_EQ(readFile(data.path / "settings.json").find(account), std::string::npos)
        << "the account name is still stored after signing out";
    open();
    // The name is found regardless of capital letters. The message must be about a wrong phrase,
    // not the offer to register that an unknown name gets.
    signInByName("lin", "four herons under one lamp");
    EXPECT_EQ(says(), Localization::text("NameFormWrong"));
    signInByName("lin");
    EXPECT_EQ(answer(), "+");
    EXPECT_EQ(id(), account);
    // Searches all regular files below the data path for a single word of the phrase, so that a
    // stored part of it would be found too.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(data.path)) {
        const std::string text = entry.is_regular_file() ? readFile(entry.path()) : "";
        EXPECT_EQ(text.find("herons"), std::string::npos) << entry.path();
    }
}

TEST_F(NameFormTest, ExplainsFailedSignIns)
{
    open();
    // as from an earlier version, and from another kind of server
    for (const auto& answer : {server::refuse(0), server::rubbish()}) {
        // The attempt asks for the host's key before it sends the sign-in, so these replies end it
        // at the first step.
        service.script("hostkey", answer);
        signInByName("Lin");
        EXPECT_EQ(says(), Localization::text("NameFormOldHost"));
    }
    service.script("hostkey", server::drop());
    signInByName("Lin");
    EXPECT_EQ(says(), Localization::text("ErrorReConnect"));
    for (const auto& [code, text] :
         {std::pair(ErrorCode::ERROR_NEED_TIME, "NameFormTooFast"), {ErrorCode::ERROR_VERSION_REGIST, "NotAdmitted"}})
    {
        service.script("namedsignin", server::refuse(code));
        signInByName("Lin");
        EXPECT_EQ(says(), Localization::text(text));
    }
    // The return code reports success, but that must not be enough without a valid seal.
    service.script("namedsignin", server::send(R"({"returncode": 1, "sealed": "0123"})"));
    signInByName("Lin");
    EXPECT_EQ(says(), Localization::text("ErrorConnect")) << "the reply was not sealed by this host";
    Pilot::press("NameForm.btnCancel");
    // A single "-" also shows that none of the failed attempts before has called the callback.
    EXPECT_EQ(answer(), "-");
    EXPECT_FALSE(Pilot::find("NameForm"));
}

TEST_F(NameFormTest, NewNameTakesOverCharactersOfEarlierVersions)
{
    const std::string device = "google-" + NativeManager::GetGenerationUniqueID();
    // Creates the account that this device would have had without a name. Its character has to be
    // offered to the new name.
    const int32_t account = service.accounts->of(AuthType::Google, device);
    service.addPlayer(account, "Tang");
    open();
    takeName("Lin");
    ASSERT_TRUE(Pilot::until([] { return bool(Pilot::find("PhoneDialog")); }));
    EXPECT_NE(shows().find("Tang"), std::string::npos);
    Pilot::press("PhoneDialog.button0");
    ASSERT_EQ(answer(), "+");
    // The new name must lead to the very account number of the device, and not just to a character
    // with the same name.
    EXPECT_EQ(service.accounts->of(server::NamedSignIns::type, id()), account);
}
