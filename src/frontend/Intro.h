#pragma once

#include "frontend/UIMdiaPlayer.h"
#include "net/HostIdentity.h"

/// Scene at the start of the game: plays the intro movie, checks the host's key, and loads the list of services
/// (StartupDirectory).
class Intro : public Component
{
public:
    Ref<UIMdiaPlayer> m_IntroMovie;

    /// Limits the rendering resolution, and starts the intro. `resolution` 0 to 3: at most 360, 540, 720 or 1080 lines. Other
    /// values: no limit.
    void ChangeResolution(int resolution);
    void StartIntro();
    /// Checks the host's key, loads the list of services, and opens the sign-in scene. If a step fails, offers to try again or
    /// to quit.
    void Startup();
    /// Sets up the services of the server `serId`, or of the first server if `serId` is unknown, and opens the sign-in scene.
    /// If there is no server, offers to try again or to quit.
    void StartupProc(int serId);
    /// Opens the sign-in scene once the list of services is loaded. If this takes longer than `duration` seconds, asks the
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
