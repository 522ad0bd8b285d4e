/*
 * Declares the Google sign-in, whose results arrive as messages to handlers found by name.
 */
#pragma once

#include "device/Social.h"
#include "engine/Layout.h"

class JavaObject;

class GoogleMng : public Social
{
public:
    AuthType socialType() const override { return AuthType::Google; }
    void InitSocial(Listener listener) override;
    void Login(Listener listener) override;
    void Logout(Action listener) override;

    // Callbacks of the plug-in, with JSON texts.
    void GoogleSignInFinishedWithAuth(const std::string& text);
    // Nothing to do: Logout() does not wait for this reply.
    void GoogleSignInFinishedWithLogout(const std::string&) {}
    void GoogleResultFriends(const std::string& text);

    LAYOUT_HANDLERS(GoogleSignInFinishedWithAuth, GoogleSignInFinishedWithLogout, GoogleResultFriends)

protected:
    void created() override;

private:
    void Setup();

    // Null without Google services; Login() also resets it to force a new Setup().
    Held<JavaObject> plugin;
};
