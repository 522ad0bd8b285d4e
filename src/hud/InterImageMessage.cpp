/*
 * Shows a picture and holds one action, which OnClickOK runs.
 */
#include "hud/InterImageMessage.h"

#include "engine/LayoutBuilder.h"
#include "engine/render/Picture.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterImageMessage.prefab", InterImageMessage)
}

void InterImageMessage::SetImageMessage(const Held<Picture>& picture, Action callBack)
{
    this->callBack = std::move(callBack);
    screenShotImg->setPicture(picture);
    // The aspect is width divided by height: 1920 by 1080 gives about 1.78.
    if (picture)
        screenShotImg->setAspect(Widget::Aspect::BasedOnHeight,
                                 static_cast<float>(picture->width()) / static_cast<float>(picture->height()));
    OnOpen();
}

void InterImageMessage::OnClickOK()
{
    // Taken out before closing, so the action can safely store a new callBack through
    // SetImageMessage.
    const Action answer = std::exchange(callBack, {});
    OnClose(false);
    answer();
}
