#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Texture.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Dialog that shows a screenshot, with buttons for confirming and cancelling.
class InterImageMessage : public NGUIBehaviour
{
public:
    /// Shows a picture. `callBack` runs only if the player agrees.
    void SetImageMessage(const Held<Picture>& picture, Action callBack = {});
    void OnClickOK();
    void OnClickCancel() { OnClose(false); }

    Ref<Label> title;
    Ref<Texture> screenShotImg;

    LAYOUT_FIELDS(title, screenShotImg)
    LAYOUT_HANDLERS(OnClickOK, OnClickCancel)

private:
    Action callBack;
};
