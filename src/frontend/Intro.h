#pragma once

#include "frontend/UIMdiaPlayer.h"
#include "net/HostIdentity.h"

/// First scene: plays the intro movie, checks the host's key, and downloads the start-up directory.
class Intro : public Component
{
public:
    Ref<UIMdiaPlayer> m_IntroMovie;

    /// Sets the rendering resolution, and starts the intro. 0 to 3: 360, 540, 720 or 1080 lines, limited by the screen.
    void ChangeResolution(int resolution);
    void StartIntro();
    /// Checks the host's key, and downloads the start-up directory. On failure, offers to try again or to quit.
    void Startup();
    /// Sets up the services of the server `serId`, or of the first server if it is unknown, and continues to the sign-in scene.
    void StartupProc(int serId);
    /// Opens the sign-in scene once the start-up directory is loaded. If this takes longer than `duration` seconds, asks the
    /// player whether to try again.
    Task OnGotoLogin(float duration);

    /// Shows the message for `failure`, and offers to try again, which calls `reconnect`, or to quit.
    static void AskToReconnect(StartupServices::Answer failure, Action reconnect);

    LAYOUT_FIELDS(m_IntroMovie)

protected:
    void started() override;

private:
    void EndIntro();
    void OnHost(HostIdentity::Result result);
    void RequestDirectory();
};
