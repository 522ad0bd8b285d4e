/*
 * Defines the members of CooltimeItem outside the class; each body consists of UNBUILT() alone, so
 * that macro decides what a call does.
 */
#include "hud/CooltimeItem.h"

#include "engine/LayoutBuilder.h"
#include "engine/Unbuilt.h"

void CooltimeItem::SetCoolTime(const std::string& key, int32_t nCoolTime, int32_t nCoolTimeMax) { UNBUILT(); }
void CooltimeItem::Set() { UNBUILT(); }
bool CooltimeItem::IsCoolTime() const { UNBUILT(); }
void CooltimeItem::Clear() { UNBUILT(); }
void CooltimeItem::ClearKey() { UNBUILT(); }
void CooltimeItem::created() { UNBUILT(); }
void CooltimeItem::afterUpdated() { UNBUILT(); }
void CooltimeItem::show(bool shows) { UNBUILT(); }
