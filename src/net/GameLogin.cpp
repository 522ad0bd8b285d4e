/*
 * Gives SocketMng's handlers for login replies and focus changes an UNBUILT() body.
 */
#include "engine/Unbuilt.h"
#include "net/SocketMng.h"

int32_t SocketMng::OnLoginReply(const Held<_PACKET_RESPONSE_LOGIN>&) { UNBUILT(); }
int32_t SocketMng::OnReloginReply(const Held<_PACKET_RESPONSE_LOGIN>&) { UNBUILT(); }
void SocketMng::focusChanged(bool) { UNBUILT(); }
