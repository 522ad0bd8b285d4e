/*
 * Drives sign-ins, restored sessions and friend lists through the SocialManager singleton, with
 * settings that make the services refuse or stay silent. A test passes hear() as the listener,
 * then answer() runs frames and returns one sign per callback, so a doubled or absent answer shows
 * up as well. The lasting state is the JSON text read by saved(), where the position in the
 * authenticated list is the AuthType.
 */
#include "device/SocialManager.h"
#include "../server/LocalService.h"
#include "device/Java.h"
#include "engine/App.h"
#include "engine/Frame.h"
#include "engine/GameObject.h"
#include "engine/Json.h"
#include "engine/Settings.h"
#include "engine/Time.h"
#include "NamedPlayer.h"
#include "net/ControlService.h"

#include <gtest/gtest.h>

namespace
{
/// Tests of sign-ins and friend lists. Each frame simulates a second.
class SocialManagerTest : public testing::Test
{
protected:
    TemporaryFolder folder;
    Ref<SocialManager> manager;
    std::string heard; // "+" for success, "-" for failure

    SocialManagerTest()
    {
        App::setDataPath(folder.path);
        Time::setFrameStep(1);
        manager = SocialManager::instance();
    }

    Social::Listener hear()
    {
        return [this](bool success) { heard += success ? '+' : '-'; };
    }
    std::string answer(int seconds = 5)
    {
        for (int i = 0; i < seconds; ++i) Frame::run();
        return std::exchange(heard, {});
    }
    std::string login(AuthType type)
    {
        manager->Login(type, hear());
        return answer();
    }
    static std::string saved() { return Settings::text(SocialManager::AuthStatesKey); }
    static void answerOfGoogle(const char* handler, const char* text)
    {
        Java::sendMessage(SocialManager::instance()->object()->name, handler, text);
        Frame::run();
    }
};
} // namespace

TEST_F(SocialManagerTest, FirstSignInIsTheMainOne)
{
    const LocalService service;
    ControlService::instance()->Setup("http://127.0.0.1:8080/");
    EXPECT_EQ(login(AuthType::Google), "+");
    const std::string google = manager->GetSocialID(AuthType::Google);
    EXPECT_EQ(login(AuthType::Device), "+");
    // login() does not fit here, since takeName() has to come between the request and the wait for
    // its answer.
    manager->Login(AuthType::Apple, hear());
    takeName("Lin");
    EXPECT_EQ(answer(), "+");
    EXPECT_EQ(login(AuthType::FaceBook), "+");
    EXPECT_EQ(manager->MainSocialType(), AuthType::Google);
    EXPECT_EQ(manager->GetSocial(AuthType::FaceBook)->Name, "Facebook player");
    // Google is entry 3 and stays main although three others signed in after it. Entry 0 belongs
    // to no service and remains false.
    EXPECT_EQ(saved(), R"({"main":3,"authenticated":[false,true,true,true,true]})");

    Settings::setText("SignInServices", "refuse");
    // A refused sign-in also ends the existing one. Entries 3 and 4 become false, and main falls
    // to 0 instead of moving on to Device or Facebook, which are still signed in.
    EXPECT_EQ(login(AuthType::Google), "-");
    EXPECT_EQ(login(AuthType::Apple), "-");
    EXPECT_EQ(saved(), R"({"main":0,"authenticated":[false,true,true,false,false]})");

    manager->Reentrance(AuthType::Device);
    manager->Logout(AuthType::Device, {});
    EXPECT_EQ(saved(), R"({"main":0,"authenticated":[false,false,true,false,false]})");
    int ends = 0;
    // Signs out of all services and calls back a single time, here without waiting for a frame.
    manager->Logout([&] { ++ends; });
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(saved(), R"({"main":0,"authenticated":[false,false,false,false,false]})");
    EXPECT_EQ(manager->GetSocialID(AuthType::FaceBook), "");

    Settings::setText("SignInServices", "");
    EXPECT_EQ(login(AuthType::Google), "+");
    EXPECT_EQ(manager->GetSocialID(AuthType::Google), google) << "another account";
}

TEST_F(SocialManagerTest, RestoresTheSavedSignIn)
{
    struct Case
    {
        const char* saved;
        const char* answer;
        AuthType main;
        bool alsoGoogle;
    };
    // The saved list may be shorter or longer than the five entries that are written, and may hold
    // numbers. In the first case entry 3 restores Google next to the main Device, yet the listener
    // hears one answer. Broken JSON and a main of 7, outside the five entries, count as not signed
    // in.
    for (const Case& one : {Case{R"({"main":1,"authenticated":[false,true,false,true]})", "+", AuthType::Device, true},
                            Case{R"({"main":1,"authenticated":[0,1,0,0,0,1]})", "+", AuthType::Device, false},
                            Case{"", "-", AuthType::None, false}, Case{"{\"main\":1,", "-", AuthType::None, false},
                            Case{R"({"main":7})", "-", AuthType::None, false}})
    {
        // Must come before the text is set, because signing out changes the saved states itself.
        manager->Logout({});
        Settings::setText(SocialManager::AuthStatesKey, one.saved);
        manager->CheckLogIn(hear());
        EXPECT_EQ(answer(), one.answer) << one.saved;
        EXPECT_EQ(manager->MainSocialType(), one.main) << one.saved;
        EXPECT_EQ(manager->IsAuthentication(AuthType::Google), one.alsoGoogle) << one.saved;
    }
}

TEST_F(SocialManagerTest, SilentSignInFailsAfterSomeMinutes)
{
    Settings::setText("SignInServices", "silent");
    for (const AuthType type : {AuthType::FaceBook, AuthType::Google, AuthType::Apple}) {
        manager->Login(type, hear());
        // 1000 frames are nearly 17 minutes, in which no answer may come. The failure must follow
        // within the next 1000, so the limit lies between about 17 and 33 minutes.
        for (int second = 0; second < 1000; ++second) Frame::run();
        EXPECT_EQ(heard, "") << "the player may still be busy";
        EXPECT_EQ(answer(1000), "-");
    }
    // A result that arrives after the failure was reported is ignored: no second answer and no
    // sign-in.
    answerOfGoogle("GoogleSignInFinishedWithAuth", R"({"result":1,"id":"late"})");
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(manager->IsAuthentication(AuthType::Google));

    manager->Login(AuthType::Google, hear());
    answerOfGoogle("GoogleSignInFinishedWithAuth", "no JSON");
    EXPECT_EQ(heard, "-");
    Settings::setInteger("NoPhoneServices", 1);
    // Without phone services the failure is reported inside Login(), before another frame runs.
    manager->Login(AuthType::Google, hear());
    EXPECT_EQ(heard, "--");
    manager->Login(AuthType::None, hear());
    EXPECT_EQ(heard, "--");
}

TEST_F(SocialManagerTest, LoadsFriendsOfGoogleAndFacebook)
{
    const auto names = [&](AuthType type) {
        std::string all;
        for (const auto& person : manager->GetSocial(type)->mFriends)
            all += person.Account + ' ' + person.Name + ' ' + person.Profile + '\n';
        return all;
    };
    login(AuthType::Google);
    // The null entry is skipped, the missing url gives an empty profile, and sz=50 in the address
    // becomes sz=64.
    answerOfGoogle("GoogleResultFriends", R"({"result":1,"friends":[
        {"id":"1","displayName":"Lin","url":"https://x/a?sz=50"},null,{"id":"2","displayName":"Mei"}]})");
    EXPECT_EQ(names(AuthType::Google), "1 Lin https://x/a?sz=64\n2 Mei \n");

    // Friends are returned in pages, each with the address of the next one.
    const Held<JavaObject> facebook = Java::type("Facebook");
    // The first page names the next address. The second has no paging, which ends the loading. Two
    // pages still give a single plus sign, not one each.
    facebook->on("request", [](std::string address, std::string object, std::string method) {
        const bool isSecond = address == "https://next";
        if (method == "OnFriends")
            Java::sendMessage(object, method,
                              isSecond ? R"({"data":[{"id":"5","name":"Bo"}]})"
                                       : R"({"data":[{"id":"3","name":"An","picture":{"data":{"url":"p"}}}],
                                             "paging":{"next":"https://next"}})");
    });
    manager->RequestFriends(AuthType::FaceBook, hear());
    EXPECT_EQ(answer(6), "+");
    EXPECT_EQ(names(AuthType::FaceBook), "3 An p\n5 Bo \n");
}
