/*
 * Switches on the registered notification handlers in two stages, and gives access to the
 * connection manager's PacketManager.
 */
#include "packets/PacketManager.h"

#include "net/SocketMng.h"
#include "packets/News.h"

PacketManager& packets() { return *SocketMng::Inst()->PacketManager; }

void PacketManager::AddPreBroadcastPck() { News::listen(*this, News::FromLogin); }

void PacketManager::AddBroadcastPck() { News::listen(*this, News::FromFirstZone); }
