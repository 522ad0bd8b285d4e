#pragma once

#include "core/Mode.h"
#include "device/SocialManager.h"
#include "device/SupportService.h"
#include "engine/ui/Sprite.h"
#include "frontend/EndUserLicense.h"
#include "frontend/UILoginActivate.h"

struct Service;

/// The sign-in: a notice of the operators, if there is one; then the sign-in of the last run, or the terms and the
/// buttons to sign in with. The patch scene follows.
class Login : public Component
{
public:
    MODE_STATES(State, Start, Notice, Login, FirstLogin, ActiveLogin, Next)

    bool skipNotice = false;
    Ref<UILoginActivate> m_Login;
    Ref<EndUserLicense> m_EndUserLicense;
    Opt<GameObject> m_ServerChanger; // where there are several servers
    Opt<GameObject> waiting;         // shows until the player has something to do
    Opt<Sprite> title;
    Opt<GameObject> titleFigure;

    /// Shows the buttons, and the title with all that belongs to it.
    void SetActiveLogin(bool active);
    void OnClickGoolgeLogin() { SignIn(AuthType::Google); }
    void OnClickFacebookLogin() { SignIn(AuthType::FaceBook); }
    void OnClickDeviceLogin() { SignIn(AuthType::Device); }
    void OnClickAppleLogin() { SignIn(AuthType::Apple); }
    void ViewNotice(const SupportService::Notice& notice);

    LAYOUT_FIELDS(skipNotice, m_Login, m_EndUserLicense, m_ServerChanger, waiting, title, titleFigure)
    LAYOUT_HANDLERS(OnClickGoolgeLogin, OnClickFacebookLogin, OnClickDeviceLogin, OnClickAppleLogin)

protected:
    void started() override;
    void updated() override;

private:
    void Start_Init();
    void Start_Proc();
    void Notice_Init();
    void Login_Init();
    void FirstLogin_Init();
    void FirstLogin_Proc();
    void ActiveLogin_Init();
    void Next_Init();

    void SignIn(AuthType type);

    Mode<Login, State> m_Mode{this};
    const Service* m_Service = nullptr; // of this build's store
    bool m_CompletedNotice = false;
    Held<SupportService::Notice> m_Notice;
};
