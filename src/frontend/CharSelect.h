#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Table.h"
#include "frontend/CharNode.h"

enum class ReturnCode : int32_t;

/// The account's characters on all servers, a panel of the lobby: a touch leads straight into the game.
class CharSelect : public Component
{
public:
    Template<CharNode> prefab;
    Ref<Table> charlist;
    Opt<Label> labelNoHave;

    bool bEnableConnect = true; // false while a character is about to enter

    /// Asks for the list until it comes. The completion gets the server of the first character, or 0.
    void GetCharList(Callback<void(int32_t)> complete = {});
    void InsertInfo(int32_t serverid, int32_t wclass, int32_t level, uint32_t playerid, const UserText& nickname,
                    int32_t state, DateTime deletion);
    /// Enters the game with a character.
    void funcCallback(int32_t serverid, uint32_t playerid);

    /// Or the request has been refused or lost, which is no account without characters.
    static bool IsList(ReturnCode result, const Json& reply);
    /// When a character of a list will be deleted. The smallest date where the list does not say it.
    static DateTime DeletionOf(const Json& player);

    LAYOUT_FIELDS(prefab, charlist, labelNoHave)

private:
    void Clear();
    Task Enter();
    /// The player may try again.
    void Free();
    void Fail(const std::string& message);
};
