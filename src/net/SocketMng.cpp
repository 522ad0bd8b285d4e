#include "net/SocketMng.h"

#include "engine/Unbuilt.h"

void SocketMng::OnConnecting(float) { UNBUILT(); }
void SocketMng::Connect(const std::string&, Action, float) { UNBUILT(); }
void SocketMng::Disconnect() { UNBUILT(); }
bool SocketMng::IsConnectingOverload() const { UNBUILT(); }
void SocketMng::OnRelogin() { UNBUILT(); }
void SocketMng::created() {}
void SocketMng::updated() {}
void SocketMng::destroyed() { SingletonBase::destroyed(); }
void SocketMng::focusChanged(bool) {}
