#pragma once

#include "world/GameMain.h"

/// Scene in which the player moves through the game world. Updates the windows after entering a zone, and handles the Back key.
class InGame : public GameMain
{
public:
    static void QuitProgram();

protected:
    void created() override;
    void started() override;
    void afterUpdated() override;
    void destroyed() override;

private:
    Task LoadMiniMap();
    static void GoBack();
    static void AskToQuit();

    static void RefreshWindows();
    static void Welcome();
    static void ShowWhereItIs();
};
