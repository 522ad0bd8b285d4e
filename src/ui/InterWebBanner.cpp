/*
 * Walks through the active banners with `index`. Each click on the close button stores the
 * player's choice for the visible banner and moves on, and after the last one the window closes,
 * saves the choices and runs the callback from Setup().
 */
#include "ui/InterWebBanner.h"

#include "core/CoroutineAgent.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "player/GameData.h"
#include "ui/InterWebView.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterWebBanner.prefab", InterWebBanner)
}

void InterWebBanner::created()
{
    checkBox->label->setText(Localization::text("BannerHideForADay"));
    btnClose->label->setText(Localization::text("Close"));
}

void InterWebBanner::Setup(Action result)
{
    OnOpen();
    resultCallback = std::move(result);
    index = 0;
    mPopups = SupportService::Inst()->GetActives();
    if (mPopups.empty())
        CoroutineAgent::OnNextFrameRoutine({this, &InterWebBanner::OnButtonClose});
    else
        ShowBanner();
}

void InterWebBanner::ShowBanner()
{
    checkBox->setValue(false);
    labelTitle->setText(mPopups[index]->title);
    image.stop(); // the picture of the last banner may still be loading
    image = startTask(ShowImage(mPopups[index]));
}

Task InterWebBanner::ShowImage(Held<SupportService::Popup> popup)
{
    // Removes the previous picture, which would otherwise stay under the new title until the file
    // is cached.
    imgBanner->setPicture(nullptr);
    co_await Until([&] { return popup->cached; });
    imgBanner->setPicture(Picture::load(popup->cacheFile()));
}

void InterWebBanner::OnClickClose()
{
    // The index check covers an empty list, where the window is open until the next frame.
    if (index < mPopups.size() && checkBox->value())
        mPopups[index]->viewDate = GameData::Inst()->GetServerDateTimeNow();
    if (++index < mPopups.size())
        ShowBanner();
    else
        OnButtonClose();
}

void InterWebBanner::OnClose(bool bBack)
{
    SupportService::Inst()->Save();
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // The member is emptied before the call, so a callback that runs Setup() again does not lose
    // its new one.
    std::exchange(resultCallback, {})(); // always called: entering the zone waits for this
}

void InterWebBanner::OnOpenWeb()
{
    if (index < mPopups.size()) InterWebView::OpenUrl(mPopups[index]->link, mPopups[index]->title);
}
