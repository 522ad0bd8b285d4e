#include "world/EntityPlayer.h"

// The companions and mounts of a player.

void EntityPlayer::PetLoad() { UNBUILT(); }
void EntityPlayer::PetEuipUpdate() { UNBUILT(); }
void EntityPlayer::InsertPet(const _PET_DATA& PetData, bool bRider) { UNBUILT(); }
void EntityPlayer::DeletePet() { UNBUILT(); }
void EntityPlayer::DeleteRide() { UNBUILT(); }
bool EntityPlayer::RideOn(const Held<EntityPet>& pet) { UNBUILT(); }
void EntityPlayer::FixedUpdateDeleteRide() { UNBUILT(); }
