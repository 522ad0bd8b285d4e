/*
 * Asks a yes-or-no question and passes the answer to one callback, while banners can be paged
 * below it. SetMessage() stores the callback, and each button closes the window before it answers.
 * Settings and banner clicks count as "no". Turn() picks the banner and restarts the task that
 * displays it.
 */
#include "ui/InterExitMessage.h"

#include "core/StringMng.h"
#include "device/Purchase.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Table.h"
#include "net/StartupServices.h"
#include "ui/InterWebView.h"
#include "ui/NGUIManager.h"
#include "world/ArenaMatch.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Messagebox/InterExitMessage.prefab", InterExitMessage)
}

void InterExitMessage::SetMessage(const std::string& message, Callback<void(bool)> ret)
{
    OnOpen();
    const bool fights = ArenaMatch::arenaType != ArenaMatch::ARENATYPE::NONE; // no settings during an arena match
    btnSettings->object()->setActive(!fights);
    btnSettings->object()->getAbove<Table>()->repositionLater();
    labelMessage->setText(message);
    resultCallback = std::move(ret);
    NGUIManager::instance()->AddFocusObject(object());
}

void InterExitMessage::OnClose(bool bBack)
{
    NGUIBehaviour::OnClose(bBack);
    EnableNGUIDestroy(60);
    // Unlike SetMessage(), closing copes with a missing window manager.
    if (const auto windows = NGUIManager::Get()) windows->RemoveFocusObject(object());
}

void InterExitMessage::OnClickExit()
{
    OnClose(false);
    resultCallback(true);
}

void InterExitMessage::OnClickCancel()
{
    OnClose(false);
    resultCallback(false);
}

void InterExitMessage::OnClickSettings()
{
    // The callback receives false before the settings open.
    OnClickCancel();
    open(NGType::Setting);
}

// ---- Banners

void InterExitMessage::started()
{
    const Service* service = StartupServices::instance()->GetService(Purchase::GetMarkeType());
    const auto support = SupportService::Inst();
    // A missing service counts as one without the POPUP flag, so banners are still allowed.
    if ((!service || !service->IsFlag(StartupFlag::POPUP)) && support->IsValid()) mPopups = support->GetActivesOfEnds();
    goBanners->setActive(!mPopups.empty());
    Turn(0);
}

void InterExitMessage::Turn(int32_t pages)
{
    const auto count = static_cast<int32_t>(mPopups.size());
    // Adding `count` keeps the dividend from going negative. With 3 banners, left from 0 gives (0
    // - 1 + 3) % 3 = 2, and right from 2 gives 6 % 3 = 0.
    if (count > 0) index = (index + pages + count) % count;
    banner.stop(); // its picture may still be loading
    banner = startTask(DisplayBanner(index));
}

Task InterExitMessage::DisplayBanner(int32_t i)
{
    // Without banners, `i` is 0 and the size is 0, so the picture and page text are cleared.
    if (i >= std::ssize(mPopups)) {
        imgTexture->setPicture(nullptr);
        labelPage->setText("");
        co_return;
    }
    const auto popup = mPopups[i];
    labelPage->setText(StringMng::Format("{0}/{1}", i + 1, mPopups.size()));
    co_await Until([&] { return popup->cached; });
    imgTexture->setPicture(Picture::load(popup->cacheFile()));
}

void InterExitMessage::OnClickLeft() { Turn(-1); }
void InterExitMessage::OnClickRight() { Turn(1); }

void InterExitMessage::OnClickImage()
{
    if (mPopups.empty()) return;
    // Taken before the cancel callback runs, as the banner is still needed afterwards.
    const auto shown = mPopups[index];
    OnClickCancel();
    InterWebView::OpenUrl(shown->link, shown->title);
}
