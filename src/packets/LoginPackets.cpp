/*
 * Sends login, logout and command requests, and keeps the shared flag bGameLogin in step with the
 * replies so that GameLogout knows whether a logout has to be sent at all.
 */
#include "packets/LoginPackets.h"

#include "device/NativeManager.h"
#include "engine/Sha256.h"
#include "net/protocol/packets/Player.h"
#include "net/protocol/packets/System.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"

void LoginPackets::Send_Login(const PacketListener<_PACKET_RESPONSE_LOGIN>& action, int32_t nGameState)
{
    // Without a socket, `action` is never called; the message box is the only response.
    if (!Socket) {
        MessageBox::Set(TableHelper::GetString(6), {}, 0, MessageBox::BS_OK, "", NGType::_AlwaysTop);
        return;
    }
    startLogin();
    // The listener is copied because the reply may come after this call has ended. Code 1 sets the
    // flag, runs `action`, then userRecordIsHere; 0 skips the last step; -1 runs `action` alone.
    const auto onReply = [this, action](const Held<_PACKET_RESPONSE_LOGIN>& reply) {
        if (reply->nReturnCode != -1) bGameLogin = true; // -1: the connection was lost
        const int32_t result = action(reply);
        if (reply->nReturnCode > 0) userRecordIsHere();
        return result;
    };
    const auto game = GameData::Inst();
    request(_PACKET_REQUEST_LOGIN{.dwPlayerID = game->SELECTEDCHARINDEX,
                                  .szDevice = sha256(NativeManager::GetGenerationUniqueID()), // itself a credential
                                  .nGameState = nGameState,
                                  .szOTP = game->szOTP},
            PacketListener<_PACKET_RESPONSE_LOGIN>(this, onReply));
}

void LoginPackets::Send_Logout(const PacketListener<_PACKET_RESPONSE_LOGOUT>& action)
{
    request(_PACKET_REQUEST_LOGOUT{}, action);
}

void LoginPackets::GameLogout(const Action& logoutDone)
{
    // Here logoutDone runs before GameLogout returns, not later from a reply.
    if (!bGameLogin) {
        logoutDone();
        return;
    }
    const auto onReply = [this, logoutDone](const Held<_PACKET_RESPONSE_LOGOUT>& reply) {
        bGameLogin = false;
        // Codes 1 and -1 finish the logout; 0 doesn't.
        if (reply->nReturnCode > 0 || reply->nReturnCode == -1) logoutDone();
        return reply->nReturnCode;
    };
    Send_Logout({this, onReply});
}

void LoginPackets::Send_DevCommand(const PacketListener<_PACKET_RESPONSE_COMMAND>& action, std::string_view szCommand)
{
    request(_PACKET_REQUEST_COMMAND{.szCommand = szCommand}, action);
}
