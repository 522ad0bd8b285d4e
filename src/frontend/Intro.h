#pragma once

#include "frontend/UIMdiaPlayer.h"

/// The scene that the client starts with: plays the intro movie, and finds out where everything else is.
class Intro : public Component
{
public:
    Ref<UIMdiaPlayer> m_IntroMovie;

    /// 0 to 3: 360, 540, 720 or 1080 lines, if the screen has more. Then the movie starts.
    void ChangeResolution(int resolution);
    void StartIntro();
    /// Downloads the start-up directory. Without one, the player can try again, or leave.
    void Startup();
    /// Goes on with the server of this id, or with the first one.
    void StartupProc(int serId);
    /// Waits for the directory. After so many seconds the player is asked.
    Task OnGotoLogin(float duration);

    LAYOUT_FIELDS(m_IntroMovie)

protected:
    void started() override;

private:
    void EndIntro();
    static void AskToReconnect(Action reconnect);
};
