#include "world/EntityPlayer.h"

// Effects that a player has bought, and the marks of its attacks.

void EntityPlayer::UpdateEffectData(const std::array<_EFFECT_DATA, 4>& newEffectData, bool bUI) { UNBUILT(); }
void EntityPlayer::DeleteAllEffectGood() { UNBUILT(); }
void EntityPlayer::RideEffectGood(bool ride) { UNBUILT(); }
std::string EntityPlayer::GetRunSmokeName(const std::string& runsmoke) { UNBUILT(); }
void EntityPlayer::ShowAttackMark(eAttackMark eMark) { UNBUILT(); }
void EntityPlayer::AttackMarkRun(int32_t skillID, int32_t targetID) { UNBUILT(); }
void EntityPlayer::LoadAttackMark() { UNBUILT(); }
