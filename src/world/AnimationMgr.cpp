/*
 * Translates what a figure does into parameters and triggers of its animator. Init() or Init2()
 * comes first and finds the animator; without one, most setters do nothing. Players select motions
 * by numbers in "Action", while NPCs mostly use triggers. Casting is the only state with a time
 * limit: SetNPCAttack() starts it, and its task or BreakCasting() ends it.
 */
#include "world/AnimationMgr.h"

#include "assets/ResourceManager.h"
#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/EntityMgr.h"
#include "world/EntityPet.h"

void AnimationMgr::Init(const Ref<GameObject>& model)
{
    _animator = model ? model->getBelow<Animator>(true) : nullptr;
    // Resets what an earlier model left behind, since the loop only sets values for clips that it
    // finds. If several names contain "Die", the last clip determines the length.
    canattackani2 = false;
    deadlength = 2;
    if (!_animator) return;
    for (const Clip* clip : _animator->clips()) {
        if (clip->name.find("Attack2") != std::string::npos) canattackani2 = true;
        if (clip->name.find("Die") != std::string::npos) deadlength = clip->length;
    }
}

void AnimationMgr::Init2(const Ref<GameObject>& model, eCLASS weaponclass)
{
    _animator = model ? model->getBelow<Animator>(true) : nullptr;
    // Done before Init(), so that Init() reads the clips with the controller in place.
    if (_animator && !_animator->controller()) ChangeController(weaponclass);
    Init(model);
}

void AnimationMgr::ChangeController(eCLASS wclass)
{
    const std::string path = StringMng::Format("_ExtraBundles/PlayerController/PC_{0}_AnimatorController.controller",
                                               GameData::GetSourceName(wclass, false));
    // Needs an animator: unlike the setters, this method does not check for one.
    _animator->setController(ResourceManager::instance()->Load<AnimatorController>(path));
}

bool AnimationMgr::isInitialized() const { return _animator && _animator->controller(); }

void AnimationMgr::set(const char* name, float value)
{
    if (_animator) _animator->set(name, value);
}

void AnimationMgr::trigger(const char* name)
{
    if (_animator) _animator->trigger(name);
}

// ---- All figures

void AnimationMgr::SetDie(bool die) { set("Die", die); }

// Adds half a second to the clip: 2.5 seconds with the default length.
float AnimationMgr::GetDieLength() const { return deadlength + 0.5f; }

void AnimationMgr::SetSpeed(float speed)
{
    // A later SetAttack() replaces this parameter, but leaves the speed of the animator itself
    // unchanged.
    SetAttackSpeed(speed);
    if (_animator) _animator->speed = speed;
}

void AnimationMgr::SetAttackSpeed(float speed) { set("AttackSpeed", speed); }

void AnimationMgr::SetTalk(bool talk) { set("Talk", talk); }

// ---- Players

void AnimationMgr::SetArmed(bool isArmed)
{
    if (!_animator) return;
    armed = isArmed;
    set("Armed", isArmed);
    // A running figure changes at once between the armed and the unarmed run, because SetMove()
    // selects the value by the new `armed`.
    if (_animator->value("Run") != 0) SetMove(true);
}

void AnimationMgr::SetMove(bool move, const Held<EntityPet>& ride)
{
    if (ride) ride->_animationMgr->set("Run", move);
    constexpr float armedRun = 1, unarmedRun = 2; // controllers may have "Run=2" for figures without a weapon
    // The rider has a separate run parameter; "Run" keeps its value during the ride.
    if (ride)
        set("Pet_Run", move);
    else
        set("Run", !move ? 0 : armed ? armedRun : unarmedRun);
}

void AnimationMgr::SetRide(bool ride) { set("Pet_Ride", ride); }

void AnimationMgr::syncRide(const EntityPet& ride)
{
    // Starting both states in the same call brings rider and mount into step.
    if (const auto& mount = ride._animationMgr->_animator) mount->play("Run");
    if (_animator) _animator->play("Pet_Run");
}

void AnimationMgr::SetAttack(int32_t ani, int32_t mugong, float speed)
{
    SetAttackSpeed(speed);
    // Basic attacks have no faction: `ani` 3 becomes action 10003.
    if (mugong == 0) return set("Action", static_cast<float>(ani + 10'000));
    // Each faction has its own animations.
    const auto* const skill = TableManager::instance()->mTableSkill.Find(mugong);
    // For a skill, 101 becomes 30101 for chaos, 20101 for order and 10101 otherwise. Numbers from
    // 10,000 are complete already, and those of unknown skills stay unchanged.
    if (skill && ani < 10'000) {
        const eFACTION faction = skill->dwID_Faction;
        ani += faction == eFACTION::FACTION_CHAOS ? 30'000 : faction == eFACTION::FACTION_ORDER ? 20'000 : 10'000;
    }
    const auto own = EntityMgr::instance()->_MyChar;
    // The lock of _MyChar applies to whichever figure attacks here. It holds back only skill
    // motions: the speed is already set, and basic attacks have returned above.
    if (!own || !own->SkillLockActionMode) set("Action", static_cast<float>(ani));
}

void AnimationMgr::SetHurt() { set("Action", armed ? 10'135 : 10'114); }

void AnimationMgr::SetBreath() { set("Action", 10'107); }

void AnimationMgr::SetEmotion(int32_t nIndex, bool repeat)
{
    set("Emotion_Action", static_cast<float>(nIndex));
    if (repeat) return;
    // Captures the animator instead of `this`, so the reset does not depend on this object still
    // existing in the next frame.
    CoroutineAgent::OnNextFrameRoutine({_animator, [figure = _animator] { figure->set("Emotion_Action", 0); }});
}

void AnimationMgr::SetLastSpecialAttack() { trigger("LastSpecialAttack"); }

// ---- NPCs and pets

void AnimationMgr::SetNPCMove(bool move, bool run)
{
    set("Walk", move && !run);
    set("Run", move && run);
}

void AnimationMgr::SetNPCHurt() { trigger("Hurt"); }

void AnimationMgr::SetNPCAttack(int32_t ani, int32_t mugong, Entity& entity)
{
    if (mugong < 1) {
        // A figure without a second attack clip plays "Attack1" for `ani` 1 too.
        if (ani == 0 || ani == 1) return trigger(ani == 1 && canattackani2 ? "Attack2" : "Attack1");
        return Log::information("NPCAttack Ani: " + std::to_string(ani));
    }
    const auto* const skill = TableManager::instance()->mTableSkill.Find(mugong);
    if (ani == 0 && skill) ani = skill->dwMotion_index;
    if (skill && skill->nChannelingType == 1) {
        castsUntil_ = Time::game() + skill->dwChannelingDuration;
        const auto done = [this, end = castsUntil_] {
            // The end time identifies the cast. If a cast until 13 is followed by one until 14,
            // the task of the first finds 14 and does nothing. After BreakCasting() it finds 0.
            if (castsUntil_ != end) return;
            castsUntil_ = 0;
            trigger("CastingDone");
        };
        entity.AddTask({_animator, done}, castsUntil_);
    }
    // Only these three numbers have a trigger; with another number, the skill starts no motion
    // here.
    for (const char* motion : {"111", "222", "333"})
        if (std::to_string(ani) == motion) trigger(motion);
}

void AnimationMgr::BreakCasting()
{
    // Clearing the time first also disarms the pending task of the cast, so "CastingDone" does not
    // follow the hurt animation.
    if (std::exchange(castsUntil_, 0) > 0) SetNPCHurt();
}
