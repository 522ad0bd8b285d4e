/*
 * Signs the player in through the Facebook SDK on the Java side and reads the profile and the
 * friends. Most requests pass the name of this object and of a handler, and the answer arrives
 * later in that handler. Login goes through SignIn, which waits for the SDK, and succeeds in
 * LoginComplete, directly or by way of OnLogin.
 */
#include "frontend/FacebookMng.h"

#include "device/Java.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Time.h"

namespace
{
Held<JavaObject> sdk() { return Java::type("Facebook"); }

bool isInitialized() { return sdk()->call<bool>("isInitialized"); }
bool isLoggedIn() { return sdk()->call<bool>("isLoggedIn"); }

std::string pictureOf(const Json& person) { return person["picture"]["data"]["url"].toText(); }
} // namespace

void FacebookMng::created()
{
    // If the SDK is already running, only the activation is reported; otherwise OnInitComplete
    // does that after the initialization.
    if (isInitialized())
        sdk()->call("activateApp");
    else
        sdk()->call("init", object()->name, "OnInitComplete", "OnGameShown");
}

void FacebookMng::OnInitComplete(const std::string&)
{
    if (isInitialized())
        sdk()->call("activateApp");
    else
        Log::error("Failed to Initialize the Facebook SDK.");
}

// Game time stands still while the game is hidden.
void FacebookMng::OnGameShown(bool isShown) { Time::setScale(isShown ? 1 : 0); }

// ---- Signing in and out

void FacebookMng::Login(Listener listener)
{
    // The listener has to be registered before the task starts, because SignIn gives up when
    // nobody is waiting.
    Await(std::move(listener));
    signingIn_.stop();
    signingIn_ = startTask(SignIn());
}

Task FacebookMng::SignIn()
{
    // The second condition ends the wait if the listener goes away before the SDK is ready.
    co_await Until([this] { return isInitialized() || !IsAwaited(); });
    if (!IsAwaited()) co_return;
    if (isLoggedIn())
        LoginComplete();
    else
        sdk()->call("logInWithReadPermissions", std::vector<std::string>{"public_profile", "email"}, object()->name,
                    "OnLogin");
}

void FacebookMng::OnLogin(const std::string& error)
{
    if (!IsAwaited()) return;
    // An empty error is not enough: the SDK must also report a login, otherwise the listener
    // receives false.
    if (error.empty() && isLoggedIn())
        LoginComplete();
    else
        Answer(false);
}

void FacebookMng::LoginComplete()
{
    AccountID = sdk()->call<std::string>("userId");
    Request("/me?fields=id,name,email,picture.width(64).height(64)", "OnProfile");
    // The listener is answered without waiting for the profile. AccountID is set by then, while
    // Name, Email and Profile follow in OnProfile.
    Answer(true);
}

void FacebookMng::Logout(Action listener)
{
    if (isInitialized() && isLoggedIn()) sdk()->call("logOut");
    Social::Logout(std::move(listener));
}

// ---- What the service knows

void FacebookMng::Request(const std::string& address, const char* answer)
{
    sdk()->call("request", address, object()->name, answer);
}

void FacebookMng::OnProfile(const std::string& text)
{
    if (text.empty()) return;
    const Json profile = Json::parse(text);
    // The old value serves as the fallback, so a field absent from the reply does not erase what
    // is known.
    Name = profile["name"].toText(Name);
    Email = profile["email"].toText(Email);
    if (const auto picture = pictureOf(profile); !picture.empty()) Profile = picture;
}

void FacebookMng::RequestFriends()
{
    // Cleared here and not in OnFriends, which appends one page after another.
    mFriends.clear();
    Request("/me/friends?fields=name,id,picture.width(64).height(64)", "OnFriends");
}

void FacebookMng::OnFriends(const std::string& text)
{
    if (text.empty()) return;
    const Json page = Json::parse(text);
    for (const Json& person : page["data"].items())
        mFriends.push_back({AuthType::FaceBook, person["id"].toText(), person["name"].toText(), pictureOf(person)});
    // Follows the link to the next page until a page has none; pages of 25 and 10 friends give 35
    // entries. An empty answer ends the chain and keeps the friends read so far.
    if (const auto next = page["paging"]["next"].toText(); !next.empty()) Request(next, "OnFriends");
}
