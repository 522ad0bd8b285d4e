#pragma once

#include "packets/PacketDispatcher.h"

/// The way into the game server and out of it.
class LoginPackets : public virtual PacketDispatcher
{
public:
    /// With the character that the player has chosen. The state is 1 when the line was lost, else 0.
    void Send_Login(const PacketListener<struct _PACKET_RESPONSE_LOGIN>& action, int32_t nGameState);
    void Send_Logout(const PacketListener<struct _PACKET_RESPONSE_LOGOUT>& action);
    /// Runs the action once the player is logged out, also when the line is lost meanwhile; not when the server
    /// refuses.
    void GameLogout(const Action& logoutDone);
    /// What a developer has typed.
    void Send_DevCommand(const PacketListener<struct _PACKET_RESPONSE_COMMAND>& action, std::string_view szCommand);
};
