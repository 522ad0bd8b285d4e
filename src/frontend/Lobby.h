#pragma once

#include "device/SocialManager.h"
#include "engine/ui/ProgressBar.h"
#include "frontend/CharSelect.h"
#include "frontend/ServerSelect.h"
#include "ui/NGUIBehaviour.h"

struct aCache;

/// Lobby between patching and character selection: choose a server, or enter with a character of any server.
class Lobby : public NGUIBehaviour
{
public:
    Opt<Label> labelServer; // selected server
    Ref<ServerSelect> _ServerSelect;
    Ref<CharSelect> _CharSelect;
    Opt<GameObject> panelLoading; // loading overlay while a request is pending
    Opt<GameObject> _wndAccount;
    Ref<GameObject> goResCheck; // check of the downloaded files
    Opt<ProgressBar> slider;
    Opt<Label> Message;
    Opt<Label> value; // current file

    void UpdateServerName();
    /// Shows or hides the loading overlay.
    void LoadingUI(bool show);

    void OnClickCharacterSelect();
    void OnClickServerList();
    void OnClickCharacterList();
    void OnClickAccount();
    void OnClickDeviceLogin() { ChangeAccount(AuthType::Device); }
    void OnClickGoolgeLogin() { ChangeAccount(AuthType::Google); }
    void OnClickFacebookLogin() { ChangeAccount(AuthType::FaceBook); }
    void OnClickAppleLogin() { ChangeAccount(AuthType::Apple); }
    void OnClickResCheck();

    LAYOUT_FIELDS(labelServer, _ServerSelect, _CharSelect, panelLoading, _wndAccount, goResCheck, slider, Message,
                  value)
    LAYOUT_HANDLERS(OnClickCharacterSelect, OnClickServerList, OnClickCharacterList, OnClickAccount, OnClickDeviceLogin,
                    OnClickGoolgeLogin, OnClickFacebookLogin, OnClickAppleLogin, OnClickResCheck)

protected:
    void created() override;
    void started() override;

private:
    AuthStates signedIn_; // sign-in state before a change of the account

    void PreselectServer(int32_t id);
    void EnterServer();
    void ChangeAccount(AuthType type);
    void SocialLoginNext();
    Task CheckAndRecovery();
    void OnCheck(float progress, const aCache& file, int32_t recovered, int32_t failed);
};
