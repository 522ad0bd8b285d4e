/*
 * Implements what all windows share: opening and closing, the standard back and close buttons, and
 * the badges of their tabs. bOpened and the active state of the object are separate, because an
 * open window can be hidden by others. OnOpen and OnClose set both, and for full-screen windows
 * they also inform NGUIManager and switch the camera of the game field. The badge methods keep a
 * list of badges and pass it to BadgeManager under the type of the window.
 */
#include "ui/NGUIBehaviour.h"

#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/StackTrace.h"
#include "engine/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/TapGuard.h"
#include "player/GameData.h"
#include "ui/BadgeItem.h"
#include "ui/BadgeManager.h"
#include "ui/NGUIManager.h"
#include "ui/UITitlebar.h"
#include "world/CameraManager.h"
#include "world/GameMain.h"

LAYOUT_COMPILED_HERE(NGUIBehaviour)

namespace
{
/// Returns the camera of the game field, or null elsewhere.
Ref<CameraManager> fieldCamera()
{
    const auto game = GameData::Get();
    return game && game->gamemain ? game->gamemain->cameramanager : nullptr;
}
} // namespace

void NGUIBehaviour::Rejoined()
{
    if (IsActive()) Repaint();
}

// ---- Opening and closing

void NGUIBehaviour::OnOpen()
{
    // An open page that others hide moves to the top. The others stay open below it.
    if (bOpened && bCameraHide && !IsActive()) NGUIBehaviour::OnClose(true);
    // After the close above, bOpened is false and the window opens again. Otherwise a second call
    // has no effect.
    if (bOpened) return;
    Analytics::SetCurrentScreen("OnOpen", this);
    bOpened = true;
    object()->setActive(true);
    // The sweep in NGUIManager looks only at this time, so a mark left here would unload the
    // window while it is open.
    destroyTime = 0;
    const bool hasTitlebar = static_cast<bool>(object()->getBelow<UITitlebar>(true)); // has back and close buttons
    for (const auto& button : {back_, close_})
        if (button) button->object()->setActive(bCloseable && !hasTitlebar);
    if (bCloseable) TapGuard::comesByItself(object()); // permanent windows need no protection against accidental taps
    if (!bCloseable || !bFullMode) return;
    NGUIManager::instance()->AddFullMode(ngType);
    if (const auto camera = fieldCamera()) camera->object()->setActive(!bCameraHide);
}

void NGUIBehaviour::OnClose(bool bBack)
{
    if (!bOpened || !bCloseable) return;
    if (Analytics::Get()) Analytics::LogEvent("close_screen", Analytics::Param::SCREEN_CLASS, typeName(*this));
    // Reset before the manager is told, so that a nested OnClose for this window returns at once.
    bOpened = false;
    TapGuard::goesByItself(object());
    object()->setActive(false);
    if (!bFullMode) return;
    // Uses Get() instead of instance(), so that closing a window does not create the user
    // interface.
    if (const auto windows = NGUIManager::Get()) windows->RemoveFullMode(bBack ? ngType : NGType::None);
    if (const auto camera = fieldCamera(); camera && bCameraHide) {
        camera->object()->setActive(true);
        camera->ResetFollowObject();
    }
}

// With 60 seconds at game time 100, destroyTime is 160, and the first sweep after that unloads the
// window.
void NGUIBehaviour::EnableNGUIDestroy(int seconds) { destroyTime = Time::game() + seconds; }

void NGUIBehaviour::buildParts(LayoutBuilder& builder)
{
    const Json& says = builder.says();
    if (says.has("OnButtonClose")) close_ = builder.part<Button>("OnButtonClose");
    // Parts of other windows, and layouts that draw the whole window, have their own back button.
    const bool isPart = object()->parent() && object()->parent()->getAbove<NGUIBehaviour>();
    // An explicit "OnButtonBack" in the layout takes precedence over both exceptions.
    if (!says.has("OnButtonBack") && (isPart || says.has("children"))) return;
    back_ = builder.part<Button>("OnButtonBack", {}, says["OnButtonBack"].has("position") ? "" : "close");
}

// ---- Badges

void NGUIBehaviour::AddBadgeItem(const Ref<BadgeItem>& badgeItem)
{
    if (badgeItem && std::ranges::find(listBadgeItem, badgeItem) == listBadgeItem.end())
        listBadgeItem.push_back(badgeItem);
}

void NGUIBehaviour::AddBadgeItem(const Ref<BadgeItem>& badgeItem, int32_t tabKey)
{
    const size_t count = listBadgeItem.size();
    AddBadgeItem(badgeItem);
    // The list grows only if the badge was accepted. A null badge is therefore not accessed, and a
    // known badge keeps its key.
    if (listBadgeItem.size() > count) badgeItem->tabKey = tabKey;
}

Ref<BadgeItem> NGUIBehaviour::GetBadgeTabItem(int32_t tabKey) const
{
    for (const auto& badge : listBadgeItem)
        if (badge && badge->isTab() && badge->tabKey == tabKey) return badge;
    return nullptr;
}

BadgeTabData NGUIBehaviour::LoadBadgeData()
{
    const BadgeTabData saved = BadgeManager::GetBadgeData(ngType);
    // The index in `saved.tab` is the tab key. Keys without a badge are skipped.
    for (size_t key = 0; key < saved.tab.size(); ++key)
        if (const auto tab = GetBadgeTabItem(static_cast<int32_t>(key))) tab->SetData(saved.tab[key].data);
    return saved;
}

BadgeTabData NGUIBehaviour::SaveBadgeData() { return BadgeManager::SaveBadgeData(ngType, listBadgeItem); }

void NGUIBehaviour::AddBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite)
{
    if (const auto tab = GetBadgeTabItem(tabKey)) tab->AddCurData(data, sprite);
}

void NGUIBehaviour::RemoveBadgeTabCurData(int32_t tabKey, uint32_t data, const Ref<Sprite>& sprite)
{
    if (const auto tab = GetBadgeTabItem(tabKey)) tab->RemoveCurData(data, sprite);
}

void NGUIBehaviour::ClearBadgeTabCurData()
{
    // The list also holds Path badges, added by NGUIManager::SetBadgePath(), which have to stay as
    // they are.
    for (const auto& badge : listBadgeItem)
        if (badge && badge->isTab()) badge->ClearCurData();
}

void NGUIBehaviour::ShowBadgePath(bool show) { BadgeManager::instance()->ShowBadgePath(ngType, show); }
