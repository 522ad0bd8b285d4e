#include "assets/PatchManager.h"

#include "engine/Unbuilt.h"

void PatchManager::Setup(std::string, Listener, bool) { UNBUILT(); }
void PatchManager::Starting() { UNBUILT(); }
void PatchManager::DownLoadSizeCheckOK() { UNBUILT(); }
double PatchManager::GetDownLoadFileSize() const { UNBUILT(); }
bool PatchManager::activeState() { UNBUILT(); }
void PatchManager::Reboot() { UNBUILT(); }
