/*
 * Signs the player in and out through a Java plug-in. Login() stores the waiting listener and
 * gives the plug-in an object with two callbacks. These use Frame::post() to pass the reply to
 * OnLoginSuccess() or OnLoginFailure(), which fill the account fields and then answer the
 * listener.
 */
#include "device/AppleMng.h"

#include "device/Java.h"
#include "engine/Frame.h"
#include "engine/Log.h"
#include "engine/Settings.h"

namespace
{
Held<JavaObject> plugin()
{
    return Java::type("com.vantor.signinawithapple.AppleSignInPlugin")->call<Held<JavaObject>>("Instance");
}
} // namespace

void AppleMng::created()
{
    plugin()->call("Init", "tub.nfwytfo.vtkx.xzwhsy", Settings::text("AppleSignInRedirect", "https://127.0.0.1:15500/"),
                   false);
}

void AppleMng::Login(Listener listener)
{
    Await(std::move(listener));
    // The plug-in replies on its own thread.
    const auto answer =
        std::make_shared<JavaObject>("com.vantor.signinawithapple.AppleSignInPlugin$LoginCompletedListener");
    answer->on("OnLoginSuccess", [self = Ref(this)](Held<JavaObject> result) {
        Frame::post([self, result] { self->OnLoginSuccess(result->call<Held<JavaObject>>("user")); });
    });
    answer->on("OnLoginFailure", [self = Ref(this)](int code, std::string message) {
        Frame::post([self, code, message] { self->OnLoginFailure(code, message); });
    });
    // Must come last: on() is not thread-safe, so both handlers have to be in place before the
    // plug-in's thread can use the object.
    plugin()->call("Login", answer);
}

void AppleMng::OnLoginSuccess(const Held<JavaObject>& user)
{
    // A reply that no login is waiting for must not change the account fields.
    if (!IsAwaited()) return;
    AccountID = user->call<std::string>("userId");
    Name = user->call<std::string>("name");
    Email = user->call<std::string>("email");
    // The reply's picture is not read, so one from an earlier account must not remain.
    Profile.clear();
    Answer(true);
}

void AppleMng::OnLoginFailure(int code, const std::string& message)
{
    if (!IsAwaited()) return;
    Log::warning("The sign-in failed (" + std::to_string(code) + "): " + message);
    AccountID = Name = Email = Profile = "";
    Answer(false);
}

void AppleMng::Logout(Action listener)
{
    plugin()->call("Logout");
    Social::Logout(std::move(listener));
}

void AppleMng::GetCredentialState() { plugin()->call("GetCredentialState"); }
