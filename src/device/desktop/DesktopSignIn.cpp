// Desktop implementation of the sign-in services. Apple: name and pass phrase. The others identify this device, for players of
// earlier versions. The setting "SignInServices" simulates failures: "refuse" or "silent".

#include "device/desktop/NameForm.h"
#include "device/desktop/PhoneRecord.h"
#include "device/NativeManager.h"
#include "device/SocialManager.h"
#include "engine/App.h"
#include "engine/Json.h"
#include "engine/Settings.h"

namespace
{
using std::string;

string accountAt(const string& service) { return service + '-' + NativeManager::GetGenerationUniqueID(); }

/// Calls `answer` with true if the sign-in is accepted. The setting "SignInServices" simulates failures: "refuse" passes false,
/// and "silent" does not call `answer`.
template <class F> void answerSignIn(F answer)
{
    const string behaviour = Settings::text("SignInServices");
    if (behaviour != "silent") answer(behaviour != "refuse");
}

/// Registers a class whose static method "Instance" returns the plug-in.
template <class Plugin> bool offerPlugin(const string& name)
{
    return Java::offer(name, [name] {
        auto type = std::make_shared<JavaObject>(name);
        type->on("Instance", [plugin = std::make_shared<Plugin>(name)] { return plugin; });
        return type;
    });
}

class Google : public JavaObject
{
public:
    explicit Google(const string& name) : JavaObject(name)
    {
        on("InitGoogle", [this](string, bool, bool, string object) { object_ = object; });
        on("Login", [this](string method) {
            answerSignIn([&](bool accepts) {
                Json answer = Json::object({{"result", accepts}, {"code", 0}, {"msg", ""}});
                if (accepts) {
                    answer.set("id", accountAt("google"));
                    answer.set("displayName", "Google player");
                }
                Java::sendMessage(object_, method, answer.text());
            });
        });
        on("Logout", [this](string method) { Java::sendMessage(object_, method, ""); });
    }

private:
    string object_; // scene object that receives the replies
};

/// Desktop stand-in for the sign-in with Apple. Asks for a name and a pass phrase, and remembers the last sign-in.
class Apple : public JavaObject
{
public:
    explicit Apple(const string& name) : JavaObject(name)
    {
        on("Init", [](string, string, bool) {});
        on("Login", [this](Held<JavaObject> listener) {
            answerSignIn([&](bool accepts) {
                const auto answer = [this, listener](const string& account, const string& player) {
                    Answer(listener, account, player);
                };
                if (folder_ != App::dataPath()) account_ = name_ = ""; // another host
                folder_ = App::dataPath();
                const auto accounts = SocialManager::instance();
                // Repeats the last sign-in without user input.
                const bool isRestored = accounts->States().authenticated[+AuthType::Apple];
                if (!accepts)
                    answer("", "");
                else if (const string known = Settings::text(accountKey, account_); isRestored && !known.empty())
                    answer(known, Settings::text(nameKey, name_));
                else // signed out: ask for the name
                    NameForm::show(accounts->MainSocialType() == AuthType::None,
                                   {Settings::text(nameKey), Settings::text(accountKey)}, answer);
            });
        });
        on("Logout", [] {
            Settings::remove(accountKey);
            Settings::remove(nameKey);
        });
        on("GetCredentialState", [] {});
    }

private:
    void Answer(const Held<JavaObject>& listener, const string& account, const string& player)
    {
        if (account.empty()) return void(listener->call("OnLoginFailure", 1, "nobody has signed in"));
        Settings::setText(accountKey, account_ = account);
        Settings::setText(nameKey, name_ = player);
        const auto user = phoneRecord("User", {{"userId", account}, {"name", player}, {"email", ""}});
        listener->call("OnLoginSuccess", phoneRecord("Result", {{"user", user}}));
    }

    static constexpr const char *accountKey = "NamedAccount", *nameKey = "NamedPlayer"; // in the settings
    std::filesystem::path folder_;
    string account_, name_; // kept for a player who cancels a change of the account
};

class Facebook : public JavaObject
{
public:
    Facebook() : JavaObject("Facebook")
    {
        on("isInitialized", [this] { return initialized_; });
        on("init", [this](string object, string completed, string) {
            initialized_ = true;
            Java::sendMessage(object, completed, "");
        });
        on("activateApp", [] {});

        on("isLoggedIn", [this] { return loggedIn_; });
        on("logInWithReadPermissions", [this](std::vector<string>, string object, string method) {
            answerSignIn([&](bool accepts) {
                loggedIn_ = accepts;
                Java::sendMessage(object, method, accepts ? "" : "the service refuses everybody");
            });
        });
        on("userId", [] { return accountAt("facebook"); });
        on("logOut", [this] { loggedIn_ = false; });

        on("request", [](string address, string object, string method) {
            const bool wantsFriends = address.starts_with("/me/friends");
            Java::sendMessage(object, method, wantsFriends ? R"({"data":[]})" : R"({"name":"Facebook player"})");
        });
    }

private:
    bool initialized_ = false, loggedIn_ = false;
};

const bool offeredSignIn[] = {offerPlugin<Google>("com.vantor.googlesignin.GoogleSignInPlugin"),
                              offerPlugin<Apple>("com.vantor.signinawithapple.AppleSignInPlugin"),
                              Java::offer("Facebook", [] { return std::make_shared<Facebook>(); })};
} // namespace
