/*
 * Signs the player in with Google through a Java plug-in and reads its JSON replies. Setup()
 * fetches the plug-in and tells it this object's name; InitSocial() stores the listener and starts
 * the login, and GoogleSignInFinishedWithAuth() fills the account fields and answers.
 */
#include "device/GoogleMng.h"

#include "device/Java.h"
#include "device/NativeManager.h"
#include "engine/LayoutBuilder.h"

namespace
{
constexpr int SUCCESS = 1;

struct Person
{
    std::string id, displayName, url, email;

    FIELDS(id, displayName, url, email)
};

struct SignIn : Person
{
    // Differs from SUCCESS, so an answer whose result was never filled in counts as failed.
    int result = 0;

    FIELDS(result)
};

struct Friends
{
    int result = 0;
    // Entries can be empty; GoogleResultFriends() skips those.
    std::vector<std::optional<Person>> friends;

    FIELDS(result, friends)
};

/// Changes the size in a profile picture's address from 50 to 64 pixels.
std::string largerPicture(std::string url)
{
    constexpr std::string_view offered = "sz=50", wanted = "sz=64";
    // Continues behind each replacement, so every "sz=50" becomes "sz=64" and the loop ends.
    for (size_t at = 0; (at = url.find(offered, at)) != url.npos; at += wanted.size())
        url.replace(at, offered.size(), wanted);
    return url;
}
} // namespace

void GoogleMng::created() { Setup(); }

void GoogleMng::Setup()
{
    if (!NativeManager::IsGoogleServices()) return;
    plugin = Java::type("com.vantor.googlesignin.GoogleSignInPlugin")->call<Held<JavaObject>>("Instance");
    if (plugin) plugin->call("InitGoogle", "新OrsolinM", false, false, object()->name);
}

void GoogleMng::Login(Listener listener)
{
    plugin = nullptr; // initialized again
    InitSocial(std::move(listener));
}

void GoogleMng::InitSocial(Listener listener)
{
    // Answers at once instead of storing the listener, because no reply of the plug-in will
    // follow.
    if (!NativeManager::IsGoogleServices()) {
        listener(false);
        return NativeManager::SetupGooglePlayServices();
    }
    Await(std::move(listener));
    if (!plugin) Setup();
    if (plugin) plugin->call("Login", "GoogleSignInFinishedWithAuth");
}

void GoogleMng::GoogleSignInFinishedWithAuth(const std::string& text)
{
    if (!IsAwaited()) return;
    SignIn answer;
    Guard("a sign-in", [&] { answer = fromJson<SignIn>(Json::parse(text)); });
    if (answer.result == SUCCESS) {
        AccountID = answer.id;
        Email = answer.email;
        Profile = answer.url;
        Name = answer.displayName;
    }
    Answer(answer.result == SUCCESS);
}

void GoogleMng::GoogleResultFriends(const std::string& text)
{
    // Parsed before the list is cleared: if parsing throws, the old friends stay, while a readable
    // answer without SUCCESS leaves the list empty.
    const auto answer = fromJson<Friends>(Json::parse(text));
    mFriends.clear();
    if (answer.result != SUCCESS) return;
    for (const auto& person : answer.friends)
        if (person) mFriends.push_back({AuthType::Google, person->id, person->displayName, largerPicture(person->url)});
}

void GoogleMng::Logout(Action listener)
{
    if (plugin) plugin->call("Logout", "GoogleSignInFinishedWithLogout");
    Social::Logout(std::move(listener));
}
