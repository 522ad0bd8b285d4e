#include "ui/TweenStarSprite.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void TweenStarSprite::ResetPlay() { UNBUILT(); }
void TweenStarSprite::show(float amount) { UNBUILT(); }
