#pragma once

#include "world/GameMain.h"

struct _TABLE_ZONE;

/// The field with its windows: they hear here that the player has come into another zone.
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
    static void AskToQuit();

    static void RefreshWindows();
    static void Welcome();
    static void ShowWhereItIs();
};
