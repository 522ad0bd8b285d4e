#pragma once

#include "engine/Ref.h"
#include "net/protocol/Enums.h"

class Animator;
class GameObject;

/// Through which the game moves a figure: it knows by which values and triggers the controllers of figures are told what
/// to do.
class AnimationMgr
{
public:
    Ref<Animator> _animator;
    bool armed = false;         // it holds a weapon
    bool canattackani2 = false; // it has a second plain attack
    float deadlength = 2;       // seconds that it takes to die

    /// Finds the animator of a model, and what it can do.
    void Init(const Ref<GameObject>& model);
    /// The same; one without a controller gets that of the class.
    void Init2(const Ref<GameObject>& model, eCLASS weaponclass);
    void ChangeController(eCLASS wclass);
    void SetArmed(bool isArmed);
};
