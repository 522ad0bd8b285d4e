/*
 * Puts the client directly into the state after a login, without running the scenes for it. The
 * constructor takes account, session and login token from the service's own records, then loads
 * tables, texts and windows in this order.
 */
#pragma once

#include "FirstStart.h"
#include "net/ControlService.h"
#include "player/GameData.h"
#include "server/accounts/Accounts.h"
#include "tables/TableManager.h"
#include "ui/NGUIManager.h"

/// Fixture with a guest account that is signed in, and with the game tables loaded.
class SignedIn : public FirstStart
{
protected:
    const Ref<GameData> game = GameData::Inst();
    int32_t account = 0;

    SignedIn()
    {
        SocialManager::instance()->Login(AuthType::Device, {});
        account = service.accounts->of(AuthType::Device, SocialManager::instance()->MainSocial()->AccountID);
        SessionService().SetSessionCookie(service.accounts->sessionOf(account));
        ControlService::instance()->Setup("http://127.0.0.1:8080/");
        game->mainAccount = account;
        game->szOTP = service.accounts->newLoginToken(account);

        TableManager::instance()->PreLoadTables();
        bool hasTables = false;
        // The callback sets the flag, and Update() has to be called until it does.
        TableManager::instance()->ThreadOpen(service.options.data / "Table.db", {}, [&] { hasTables = true; });
        while (!hasTables) TableManager::instance()->Update();
        Localization::load(service.options.data / "texts.txt");
        bool hasWindows = false;
        NGUIManager::LoadManager([&] { hasWindows = true; });
        Pilot::until([&] { return hasWindows; });
    }
    // The table manager is shared by all tests of the process, so the database must not stay open
    // for the next one.
    ~SignedIn() override { TableManager::instance()->Close(); }
};
