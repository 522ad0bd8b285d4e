#pragma once

#include "device/SupportService.h"
#include "engine/ui/Texture.h"
#include "engine/ui/Toggle.h"
#include "ui/NGUIBehaviour.h"

/// Shows the intro banners, one after the other.
class InterWebBanner : public NGUIBehaviour
{
public:
    Ref<Texture> imgBanner;
    Ref<Label> labelTitle;
    Ref<Toggle> checkBox; // hides this banner for a day
    Ref<Button> btnClose;

    /// Opens the window, and calls `result` when the window closes. Without banners, the window closes in the next frame.
    void Setup(Action result);

    void OnClickClose();
    void OnOpenWeb();
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(imgBanner, labelTitle, checkBox, btnClose)
    LAYOUT_HANDLERS(OnOpenWeb, On(btnClose, OnClickClose))

protected:
    void created() override;

private:
    void ShowBanner();
    Task ShowImage(Held<SupportService::Popup> popup);

    Action resultCallback;
    size_t index = 0; // of the visible banner
    SupportService::PopupList mPopups;
    TaskHandle image;
};
