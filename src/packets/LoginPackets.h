#pragma once

#include "packets/PacketDispatcher.h"

/// Packets of login, logout and developer commands.
class LoginPackets : public virtual PacketDispatcher
{
public:
    /// Logs in with the selected character. `nGameState`: 1 to reconnect, otherwise 0.
    void Send_Login(const PacketListener<struct _PACKET_RESPONSE_LOGIN>& action, int32_t nGameState);
    void Send_Logout(const PacketListener<struct _PACKET_RESPONSE_LOGOUT>& action);
    /// Logs out, then calls `logoutDone`. Also calls it if the connection is lost, but not if the server refuses the logout.
    void GameLogout(const Action& logoutDone);
    void Send_DevCommand(const PacketListener<struct _PACKET_RESPONSE_COMMAND>& action, std::string_view szCommand);
};
