#pragma once

#include "engine/ui/Table.h"
#include "frontend/ServerNode.h"

/// The list of the game servers, a panel of the lobby. One of them is the chosen one, which the lobby enters.
class ServerSelect : public Component
{
public:
    Ref<Table> serverlist;
    Template<ServerNode> serverNode;

    int32_t selectedserver = -1; // none

    /// Asks for the list until it comes.
    void GetServerList(Action complete);
    /// Shows the list as the game state has it. No server is chosen then.
    void SetServer();
    /// Chooses a server for the player; without it, the first one that is open.
    void _SelectServer(int32_t id);
    /// Tells the chosen one to the control server. The character selection follows.
    void SelectServerList();
    void OnClickSelect();

    LAYOUT_FIELDS(serverlist, serverNode)
    LAYOUT_HANDLERS(OnClickSelect)

private:
    void OnSelect(int32_t id);
};
