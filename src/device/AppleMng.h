#pragma once

#include "device/Social.h"
#include "engine/Slots.h"

class JavaObject;

/// Sign-in with Apple. Apple's page redirects to the address in the setting "AppleSignInRedirect".
class AppleMng : public Social
{
public:
    AuthType socialType() const override { return AuthType::Apple; }
    void InitSocial(Listener listener) override { Login(std::move(listener)); }
    void Login(Listener listener) override;
    void Logout(Action listener) override;
    void GetCredentialState();

protected:
    void created() override;

private:
    void OnLoginSuccess(const Held<JavaObject>& user);
    void OnLoginFailure(int code, const std::string& message);
};
