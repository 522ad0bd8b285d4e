#pragma once

#include "device/SupportService.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Texture.h"
#include "ui/NGUIBehaviour.h"

/// Asks whether to leave the game, and shows banners. Also has a button for the settings.
class InterExitMessage : public NGUIBehaviour
{
public:
    Ref<Texture> imgTexture;
    Ref<Label> labelPage;
    Ref<Label> labelMessage;
    Ref<GameObject> goBanners; // hidden without banners
    Ref<Button> btnSettings;

    /// Opens the window with the question `message`. The exit button calls `ret` with true, and the cancel button with false.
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
    int32_t index = 0; // of the visible banner
    SupportService::PopupList mPopups;
    TaskHandle banner;
};
