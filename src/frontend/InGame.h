#pragma once

#include "world/GameMain.h"

/// The field with its windows, which hear from it when the player has come into a zone; and what the back key does there.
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
