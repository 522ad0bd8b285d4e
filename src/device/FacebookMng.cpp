/*
 * Signs the player in with the Facebook SDK and loads the profile and friends. Login() starts the
 * task SignIn(), which waits for the SDK and then reaches LoginComplete(), either directly or
 * through the SDK's login and OnLogin(). The SDK is given this object's name and a handler's name
 * with each request, so the handler names in the texts must match the methods.
 */
#include "device/FacebookMng.h"

#include "device/Java.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Time.h"

namespace
{
Held<JavaObject> facebook() { return Java::type("Facebook"); }

bool isInitialized() { return facebook()->call<bool>("isInitialized"); }
bool isLoggedIn() { return facebook()->call<bool>("isLoggedIn"); }

std::string pictureOf(const Json& person) { return person["picture"]["data"]["url"].toText(); }
} // namespace

void FacebookMng::created()
{
    // If the SDK is not initialized yet, OnInitComplete() does the activation later.
    if (isInitialized())
        facebook()->call("activateApp");
    else
        facebook()->call("init", object()->name, "OnInitComplete", "OnGameShown");
}

void FacebookMng::OnInitComplete(const std::string&)
{
    if (isInitialized())
        facebook()->call("activateApp");
    else
        Log::error("Failed to Initialize the Facebook SDK.");
}

void FacebookMng::OnGameShown(bool isShown) { Time::setScale(isShown ? 1 : 0); }

// ---- Sign-in and sign-out

void FacebookMng::Login(Listener listener)
{
    Await(std::move(listener));
    // Stops the task of an earlier Login(), so that only one task waits for the SDK.
    signingIn_.stop();
    signingIn_ = startTask(SignIn());
}

Task FacebookMng::SignIn()
{
    // Also ends when no listener waits any more; otherwise the task would go on waiting for an SDK
    // that may never start.
    co_await Until([this] { return isInitialized() || !IsAwaited(); });
    if (!IsAwaited()) co_return;
    if (isLoggedIn())
        LoginComplete();
    else
        facebook()->call("logInWithReadPermissions", std::vector<std::string>{"public_profile", "email"},
                         object()->name, "OnLogin");
}

void FacebookMng::OnLogin(const std::string& error)
{
    if (!IsAwaited()) return;
    // Both conditions are needed: a reply without an error but also without a session counts as a
    // failed sign-in.
    if (error.empty() && isLoggedIn())
        LoginComplete();
    else
        Answer(false);
}

void FacebookMng::LoginComplete()
{
    AccountID = facebook()->call<std::string>("userId");
    // Answer() does not wait for this reply, so the listener can rely on AccountID but not yet on
    // Name, Email and Profile.
    Request("/me?fields=id,name,email,picture.width(64).height(64)", "OnProfile");
    Answer(true);
}

void FacebookMng::Logout(Action listener)
{
    if (isInitialized() && isLoggedIn()) facebook()->call("logOut");
    Social::Logout(std::move(listener));
}

// ---- Profile and friends

void FacebookMng::Request(const std::string& address, const char* answer)
{
    facebook()->call("request", address, object()->name, answer);
}

void FacebookMng::OnProfile(const std::string& text)
{
    if (text.empty()) return;
    const Json profile = Json::parse(text);
    Name = profile["name"].toText(Name);
    Email = profile["email"].toText(Email);
    if (const auto picture = pictureOf(profile); !picture.empty()) Profile = picture;
}

void FacebookMng::RequestFriends()
{
    // Cleared here and not in OnFriends(), which appends one page per reply.
    mFriends.clear();
    Request("/me/friends?fields=name,id,picture.width(64).height(64)", "OnFriends");
}

void FacebookMng::OnFriends(const std::string& text)
{
    if (text.empty()) return;
    const Json page = Json::parse(text);
    for (const Json& person : page["data"].items())
        mFriends.push_back({AuthType::FaceBook, person["id"].toText(), person["name"].toText(), pictureOf(person)});
    // Requests the next page until a reply names none. With pages of 25, a list of 60 friends
    // takes three replies: 25, 25 and 10.
    if (const auto next = page["paging"]["next"].toText(); !next.empty()) Request(next, "OnFriends");
}
