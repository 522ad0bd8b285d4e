#pragma once

#include "engine/ui/Table.h"
#include "frontend/ServerNode.h"

/// Server list, a panel of the lobby.
class ServerSelect : public Component
{
public:
    Ref<Table> serverlist;
    Template<ServerNode> serverNode;

    int32_t selectedserver = -1; // -1: none

    /// Requests the server list, then calls `complete`. After a failure, shows an error message and then tries again.
    void GetServerList(Action complete);
    /// Shows GameData::GameServerList. Clears the selection if its server is no longer listed.
    void SetServer();
    /// Selects a server without user input; the first open one if `id` is not in the list.
    void _SelectServer(int32_t id);
    /// Reports the selected server to the control server, then opens the character selection.
    void SelectServerList();
    void OnClickSelect();

    LAYOUT_FIELDS(serverlist, serverNode)
    LAYOUT_HANDLERS(OnClickSelect)

private:
    void OnSelect(int32_t id);
};
