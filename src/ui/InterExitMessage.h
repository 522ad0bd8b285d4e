#pragma once

#include "device/SupportService.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Texture.h"
#include "ui/NGUIBehaviour.h"

/// Asks whether to leave the game, below banners to leaf through. Who only looks for the settings finds them here, too.
class InterExitMessage : public NGUIBehaviour
{
public:
    Ref<Texture> imgTexture;
    Ref<Label> labelPage;
    Ref<Label> labelMessage;
    Ref<GameObject> goBanners; // hidden when there are none
    Ref<Button> btnSettings;

    /// Opens the window. `ret` hears whether the player leaves.
    void SetMessage(const std::string& message, Callback<void(bool)> ret);

    void OnClickExit();
    void OnClickCancel();
    void OnClickSettings();
    void OnClickLeft();
    void OnClickRight();
    void OnClickImage();
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(imgTexture, labelPage, labelMessage, goBanners, btnSettings)
    LAYOUT_HANDLERS(OnClickExit, OnClickCancel, OnClickSettings, OnClickLeft, OnClickRight, OnClickImage)

protected:
    void started() override;

private:
    void Turn(int32_t pages);
    Task DisplayBanner(int32_t i);

    Callback<void(bool)> resultCallback;
    int32_t index = 0; // of the banner that shows
    SupportService::PopupList mPopups;
    TaskHandle banner;
};
