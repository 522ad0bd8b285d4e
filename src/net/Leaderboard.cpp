/*
 * Sends the account's character requests, such as loading, creating and deleting characters, to
 * the web API of the selected game server. Each request method fills one of the small structs
 * below, converts it to JSON and hands it to Request(), which passes it to the SessionService and
 * filters the reply. The server's address is read from GameData only in Initializations(), so
 * UpdateAddress() must run after another server is selected; until then, requests go to the
 * earlier address.
 */
#include "net/Leaderboard.h"

#include "core/StringMng.h"
#include "engine/Log.h"
#include "frontend/SelectBuildChar.h"
#include "packets/Covered.h"
#include "player/CharacterScope.h"
#include "player/GameData.h"

// Request bodies in the server's format.
namespace
{
struct Account
{
    int32_t accountid = 0;

    FIELDS(accountid)
};

struct Player
{
    uint32_t playerid = 0;

    FIELDS(playerid)
};

struct RegisterPlayer
{
    int32_t accountid = 0;
    std::string nickname;
    int32_t faction = 0, wclass = 0, gender = 0, hairstyle = 0, haircolor = 0, facestyle = 0, voicestyle = 0;

    // "class" is a keyword in C++, so the member is called wclass and gets its JSON name here.
    FIELDS(accountid, nickname, faction, (wclass, "class"), gender, hairstyle, haircolor, facestyle, voicestyle)
};

struct UnregisterPlayer
{
    int32_t accountid = 0;
    uint32_t playerid = 0;

    FIELDS(accountid, playerid)
};

struct NickName
{
    std::string nickname;

    FIELDS(nickname)
};
} // namespace

void Leaderboard::Initializations()
{
    // Without a selected server, the previous address stays in use. Setup() also resets the debug
    // flag, so SetDebug() has an effect only if it is called after this. The address ends with a
    // slash because the action is appended to it: "nickname" is requested at /users/nickname.
    const auto& server = GameData::Inst()->gameServer;
    if (server) m_Service.Setup(StringMng::Format("http://{0}:{1}/users/", server->webaddr, server->webport), false);
}

void Leaderboard::UpdateAddress()
{
    Initializations();
    Log::information("Game server web address : " + GetUrl());
}

/// Sends a request. Ignores the reply if the player has left the character meanwhile. If the request fails, also reloads
/// visible lists (ReloadOnRefusal).
void Leaderboard::Request(const std::string& action, const Json& body, Listener callback)
{
    // The value of left() is stored when the request is sent and compared when the reply arrives.
    // If they differ, neither the listener nor the reload below runs.
    const auto answer = [callback, left = CharacterScope::left()](ReturnCode code, const Json& reply) {
        if (left != CharacterScope::left()) return;
        callback(code, reply);
        // Failed stands for a request without a successful HTTP reply. An empty or unreadable body
        // gives ReturnCode::Error instead, and reloads nothing.
        if (code == ReturnCode::Failed) ReloadOnRefusal::missed();
    };
    m_Service.Request(action, body, answer);
}

void Leaderboard::RequestLoadPlayer(Listener callback)
{
    Request("loadplayer", toJson(Account{GameData::Inst()->mainAccount}), std::move(callback));
}

void Leaderboard::RequestLoadPlayerInfoArena(uint32_t playerid, Listener callback)
{
    Request("loadplayerinfoarena", toJson(Player{playerid}), std::move(callback));
}

void Leaderboard::RequestRegistPlayer(const SelectBuildChar& player, Listener callback)
{
    // Designated initializers must keep the order in which RegisterPlayer declares its fields. The
    // unary plus turns the enumerations into plain numbers.
    const RegisterPlayer body{.accountid = GameData::Inst()->mainAccount,
                              .nickname = player.nickname.str(),
                              .faction = +player.faction,
                              .wclass = +player.wclass,
                              .gender = +player.gender,
                              .hairstyle = player.hairstyle,
                              .haircolor = player.haircolor,
                              .facestyle = player.facestyle,
                              .voicestyle = player.voicestyle};
    Request("registplayer", toJson(body), std::move(callback));
}

void Leaderboard::RequestUnregistPlayer(uint32_t id, Listener callback)
{
    // The values are assigned by position: first the account, then the character.
    Request("unregistplayer", toJson(UnregisterPlayer{GameData::Inst()->mainAccount, id}), std::move(callback));
}

void Leaderboard::ReqCheckNickname(const std::string& name, Listener callback)
{
    Request("nickname", toJson(NickName{name}), std::move(callback));
}
