#pragma once

#include "core/Mode.h"
#include "device/SocialManager.h"
#include "device/SupportService.h"
#include "engine/ui/Sprite.h"
#include "frontend/EndUserLicense.h"
#include "frontend/UILoginActivate.h"

struct Service;

/// Sign-in scene: shows the operators' notice, then repeats the last sign-in, or shows the terms and the sign-in buttons.
class Login : public Component
{
public:
    MODE_STATES(State, Start, Notice, Login, FirstLogin, ActiveLogin, Next)

    bool skipNotice = false;
    Ref<UILoginActivate> m_Login;
    Ref<EndUserLicense> m_EndUserLicense;
    Opt<GameObject> m_ServerChanger; // visible with several servers
    Opt<GameObject> waiting;         // visible until the player can act
    Opt<Sprite> title;
    Opt<GameObject> titleFigure;

    /// Shows or hides the sign-in buttons and the title.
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
    const Service* m_Service = nullptr; // service entry for this build's store
    bool m_CompletedNotice = false;
    Held<SupportService::Notice> m_Notice;
};
