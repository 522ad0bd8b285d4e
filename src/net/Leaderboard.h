#pragma once

#include "core/MonoSingleton.h"
#include "net/SessionService.h"

class SelectBuildChar;

/// Web API client of the selected game server, for example for the lists of characters, friends and mail.
class Leaderboard : public MonoSingleton<Leaderboard>
{
public:
    using Listener = SessionService::Listener;

    /// Switches to the web address of the selected game server.
    void UpdateAddress();
    void SetDebug(bool debug) { m_Service.SetDebug(debug); }
    const std::string& GetUrl() const { return m_Service.GetUrl(); }

    void Request(const std::string& action, const Json& body, Listener callback);
    void RequestLoadPlayer(Listener callback);
    void RequestLoadPlayerInfoArena(uint32_t playerid, Listener callback);
    void RequestRegistPlayer(const SelectBuildChar& player, Listener callback);
    void RequestUnregistPlayer(uint32_t id, Listener callback);
    void ReqCheckNickname(const std::string& name, Listener callback);

protected:
    void Initializations() override;

private:
    SessionService m_Service;
};
