#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Table.h"
#include "frontend/CharNode.h"

enum class ReturnCode : int32_t;

/// Character list of the account on all servers, a panel of the lobby.
class CharSelect : public Component
{
public:
    Template<CharNode> prefab;
    Ref<Table> charlist;
    Opt<Label> labelNoHave;

    bool bEnableConnect = true; // false while a character enters the game

    /// Requests the character list. After a failure, shows an error message and then tries again. `complete` receives the
    /// server ID of the first character, or 0 for an empty list.
    void GetCharList(Callback<void(int32_t)> complete = {});
    void InsertInfo(int32_t serverid, int32_t wclass, int32_t level, uint32_t playerid, const UserText& nickname,
                    int32_t state, DateTime deletion);
    /// Enters the game with a character.
    void funcCallback(int32_t serverid, uint32_t playerid);

    /// Whether a request for a list has succeeded.
    static bool IsList(ReturnCode result, const Json& reply);
    /// Returns the scheduled deletion time of a character, or DateTime::min() if there is none.
    static DateTime DeletionOf(const Json& player);

    LAYOUT_FIELDS(prefab, charlist, labelNoHave)

private:
    void Clear();
    Task Enter();
    /// Enables the character list again after a failed attempt to enter the game.
    void Free();
    void Fail(const std::string& message);
};
