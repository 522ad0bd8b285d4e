#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Texture.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Shows the player a picture of the screen, and asks whether to go on with it.
class InterImageMessage : public NGUIBehaviour
{
public:
    /// The callback hears only of a yes.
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
