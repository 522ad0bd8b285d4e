/*
 * Opens the player community through its Java SDK and shares screenshots there. Initializations()
 * passes the keys and ids from the settings to the SDK; the button handlers then open the home
 * page or start the task ShareScreenShot().
 */
#include "device/GLinkController.h"

#include "device/Java.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/render/Renderer.h"
#include "engine/Settings.h"

namespace
{
Held<JavaObject> sdk() { return Java::type("Community"); }
} // namespace

void GLinkController::Initializations()
{
    sdk()->call("init", Settings::text("CommunityConsumerKey"), Settings::text("CommunitySecretKey"),
                Settings::integer("CommunityId"), Settings::integer("CommunityLoungeId"));
    sdk()->call("showWidgetWhenClosed", false);
}

void GLinkController::OnClickGlinkButton() { sdk()->call("openHome"); }
void GLinkController::SetGameUserId(int64_t userid) { sdk()->call("setGameUserId", std::to_string(userid)); }
void GLinkController::OnClickScreenShotButton() { startTask(ShareScreenShot()); }

Task GLinkController::ShareScreenShot()
{
    // The picture is taken once the frame is finished; saving it waits for the next frame.
    co_await EndOfFrame();
    const auto picture = Renderer::screenshot();
    co_await NextFrame();
    const auto file = App::dataPath() / "GLShareImage.png";
    // The SDK gets only the file's path, so the file must be saved first.
    if (picture && picture->savePng(file))
        sdk()->call("writeArticle", file.string());
    else
        Log::warning("There is no picture of the screen to share.");
}
