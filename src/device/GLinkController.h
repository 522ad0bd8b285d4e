#pragma once

#include "core/MonoSingleton.h"
#include "engine/Task.h"

/// Player community pages. Settings: "CommunityConsumerKey", "CommunitySecretKey", "CommunityId", "CommunityLoungeId".
class GLinkController : public MonoSingleton<GLinkController>
{
public:
    /// Opens the community's home page.
    void OnClickGlinkButton();
    void SetGameUserId(int64_t userid);
    /// Starts a new article on the community page, with a screenshot.
    void OnClickScreenShotButton();

protected:
    void Initializations() override;

private:
    Task ShareScreenShot();
};
