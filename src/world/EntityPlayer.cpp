#include "world/EntityPlayer.h"

#include "world/AnimationMgr.h"
#include "world/PlayerBuildChar.h"

EntityPlayer::EntityPlayer() : _PBC(std::make_shared<PlayerBuildChar>())
{
    _PBC->_animationMgr = std::make_shared<AnimationMgr>();
}
