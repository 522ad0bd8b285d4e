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
    Ref<Toggle> checkBox; // not to see this banner again for a day
    Ref<Button> btnClose;

    /// Opens the window. `result` is called once it has closed: when the player has closed the last banner, or in the
    /// next frame when there is none.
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
    size_t index = 0; // of the banner that shows
    SupportService::PopupList mPopups;
    TaskHandle image;
};
