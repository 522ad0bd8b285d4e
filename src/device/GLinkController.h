#pragma once

#include "core/MonoSingleton.h"
#include "engine/Task.h"

/// The players' community, which opens over the game. Its keys are the settings "CommunityConsumerKey",
/// "CommunitySecretKey", "CommunityId" and "CommunityLoungeId".
class GLinkController : public MonoSingleton<GLinkController>
{
public:
    /// Opens its home page.
    void OnClickGlinkButton();
    void SetGameUserId(int64_t userid);
    /// Starts a new article with a picture of the screen.
    void OnClickScreenShotButton();

protected:
    void Initializations() override;

private:
    Task ShareScreenShot();
};
