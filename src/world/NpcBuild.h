#pragma once

#include "engine/Ref.h"
#include "tables/rows/CreatureRows.h"

#include <map>
#include <string>

class AniEventTrigger;
class BoxCollider;
class GameObject;

/// Model of a creature, with the data that an NPC needs.
struct NpcBuild
{
    Ref<GameObject> entityGo, shadowBlopGo;
    Ref<BoxCollider> boxCollider; // null for scenery
    Ref<AniEventTrigger> aniTrigger;
    Ref<GameObject> fxTarget;
    eCREATURETYPE type{}; // 7, without a name: an obstacle
    std::string path;     // of its template
    float fUnitSize = 0, fRadius = 0, fOffenceRange = 0;
    int32_t grade = 0;
    int32_t audio3d = 0; // kind of its sound sources
    int32_t _fixed = 0;  // 2: never turns
    int32_t _eventQuest = 0;

    // Effects; may be loaded after the model.
    Ref<GameObject> _selectfx, _targetfx;
    std::map<int32_t, Ref<GameObject>> _listAttakMark; // by eAttackMark, 1 to 4
};
