/*
 * Takes a picture of the world with the interface hidden for a moment. ClickScreenShot hides it
 * and either starts Save or asks for the storage permission first; a grant leads back into
 * ClickScreenShot. Each way out has to end in ShowUI, or the interface stays invisible: after a
 * refusal, an empty answer, a failed start of the capture, or in AfterSaving.
 */
#include "world/ScreenShot.h"

#include "core/LayerManager.h"
#include "device/NativeManager.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/ui/Panel.h"
#include "tables/TableHelper.h"
#include "ui/InterMessage.h"
#include "ui/NGUIManager.h"
#include "world/overhead/UICanvas.h"

namespace
{
// The names ending in Mask are bit masks already, whereas WallSurface is a layer number and needs
// the shift.
constexpr int world = LayerManager::DefaultMask | LayerManager::TransparentFXMask | LayerManager::WaterMask |
                      LayerManager::EntityMask | LayerManager::EntityMineMask | LayerManager::PXCXMask |
                      LayerManager::PXCOMask | LayerManager::POCXMask | LayerManager::POCOMask |
                      1 << LayerManager::WallSurface;

void showLayers(int layers)
{
    if (const auto camera = Camera::main()) camera->layers = layers;
}
} // namespace

void ScreenShot::ShowInterface(bool shows)
{
    // Either part may not exist yet or any more, and is then skipped.
    const auto windows = NGUIManager::Get();
    const auto names = UICanvas::Get();
    for (const auto& part : {windows ? windows->managerCamera : nullptr, names ? names->object() : nullptr})
        if (part) part->getOrAdd<Panel>()->setAlpha(shows ? 1.0f : 0.0f);
}

void ScreenShot::HideUI()
{
    ShowInterface(false);
    showLayers(world);
}

void ScreenShot::ShowUI()
{
    ShowInterface(true);
    // Sets a fixed mask, everything except NGUI, and does not restore what the camera showed
    // before HideUI.
    showLayers(~(1 << LayerManager::NGUI));
}

void ScreenShot::ClickScreenShot()
{
    HideUI();
    const std::string storage = Permission::READ_EXTERNAL_STORAGE;
    if (NativeManager::CheckPermission(storage) != Permission::PERMISSION_DENIED) {
        startTask(Save());
        return;
    }
    NativeManager::RequestPermission({storage}, {this, [this](const std::vector<PermissionResult>& results) {
                                                     if (results.empty()) ShowUI();
                                                     for (const auto& result : results) PermissionCallBack(result);
                                                 }});
}

void ScreenShot::PermissionCallBack(const PermissionResult& mResult)
{
    // Starts over; the permission check now passes, so Save runs.
    if (mResult.result == Permission::PERMISSION_GRANTED) return ClickScreenShot();
    Log::error(mResult.permission + " Permission Denied **!");
    ShowUI();
}

Task ScreenShot::Save()
{
    co_await EndOfFrame(); // drawn without the interface
    const std::string name = Time::now().text("yyyy-MM-dd_HH-mm-ss");
    // If the call throws, AfterSaving cannot be relied on to bring the interface back.
    if (!Guard("a picture of the world", [&] { NativeManager::ScreenShot(name, &ScreenShot::AfterSaving); })) ShowUI();
}

void ScreenShot::AfterSaving(const std::string& error)
{
    constexpr int32_t saved = 136;
    ShowUI();
    InterMessage::Set(error.empty() ? TableHelper::GetString(saved) : error);
}
