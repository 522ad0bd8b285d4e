#pragma once

#include "device/Social.h"
#include "engine/Layout.h"

class Json;

class FacebookMng : public Social
{
public:
    AuthType socialType() const override { return AuthType::FaceBook; }
    void InitSocial(Listener listener) override { Login(std::move(listener)); }
    void Login(Listener listener) override;
    void Logout(Action listener) override;
    /// Requests the player's friends, and fills `mFriends` with the replies.
    void RequestFriends() override;

    // Callbacks of the SDK.
    void OnInitComplete(const std::string&);
    void OnGameShown(bool isShown); // false while the SDK's pages cover the game
    void OnLogin(const std::string& error);
    void OnProfile(const std::string& text);
    void OnFriends(const std::string& text);

    LAYOUT_HANDLERS(OnInitComplete, OnGameShown, OnLogin, OnProfile, OnFriends)

protected:
    void created() override;

private:
    Task SignIn();
    void LoginComplete();
    void Request(const std::string& address, const char* answer);

    TaskHandle signingIn_;
};
