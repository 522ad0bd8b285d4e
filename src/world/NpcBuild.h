#pragma once

#include "engine/Ref.h"
#include "tables/rows/CreatureRows.h"

#include <map>
#include <string>

class AniEventTrigger;
class BoxCollider;
class GameObject;

/// The model of a creature, with what an NPC needs to know of it.
struct NpcBuild
{
    Ref<GameObject> entityGo, shadowBlopGo;
    Ref<BoxCollider> boxCollider; // none for scenery
    Ref<AniEventTrigger> aniTrigger;
    Ref<GameObject> fxTarget;
    eCREATURETYPE type{}; // 7, which has no name, is an obstacle
    std::string path;     // its look
    float fUnitSize = 0, fRadius = 0, fOffenceRange = 0;
    int32_t grade = 0;
    int32_t audio3d = 0; // the kind of source that its sounds come from
    int32_t _fixed = 0;  // 2: it never turns
    int32_t _eventQuest = 0;

    // Effects; they may arrive later than the model.
    Ref<GameObject> _selectfx, _targetfx;
    std::map<int32_t, Ref<GameObject>> _listAttakMark; // by the kind of mark, 1 to 4
};
