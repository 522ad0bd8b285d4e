#include "ui/UIStarSprite.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void UIStarSprite::SetValue(std::span<const float> values) { UNBUILT(); }
void UIStarSprite::SetFactor(float factor) { UNBUILT(); }
void UIStarSprite::fill(Geometry& geometry) { UNBUILT(); }
