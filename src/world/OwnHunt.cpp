/*
 * Runs the behaviours in which the character acts by itself, each with an _Init, a _Proc and
 * sometimes a _Term method. AutoPlay_Proc() looks for a target and hands it to
 * MoveToPosAndTarget(); after a long search without result it changes to AutoPlayReturn, which
 * walks back and then resumes the hunt. The three quest behaviours share questInit(), questProc()
 * and questTerm() and differ only in the quest and the highlight passed to them. The last part
 * loads and turns the arrow that points to `currentQuestPos`.
 */
#include "combat/DirectEffects.h"
#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/Time.h"
#include "features/quests/InterQuickQuest.h"
#include "features/quests/MaySetOut.h"
#include "features/quests/QuestManager.h"
#include "features/quests/Victory.h"
#include "hud/InterDistance.h"
#include "hud/InterMainJoystick.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/Windows.h"
#include "world/EntityMgr.h"
#include "world/NavMove.h"
#include "world/PoolManager.h"
#include "world/ZoneManager.h"

// Automatic play (auto-hunt) and automatic quests of the player's character.

/// Stops the character, drops its target, and clears `ActionBuffer`, `QuestMoveDone`, `ZoneMoveDone` and `_arriveCallback`.
/// `hunts`: new state of the toggle for automatic play.
void EntityMyself::QuestCancel(bool hunts)
{
    curaction.target = nullptr;
    // The player's choice survives only in the Normal behaviour. Otherwise the selection is
    // emptied, and SelectTarget() clears `chosen_` with it.
    SelectTarget(_currentBehaviour() == CurrentBehaviour::Normal ? chosen_ : nullptr);
    SetAuto(hunts);
    MoveStop();
    ActionBuffer.reset();
    QuestMoveDone = {};
    ZoneMoveDone = {};
    _arriveCallback = {};
}

// ---- Automatic play

void EntityMyself::SetAuto(bool on)
{
    if (const auto stick = window<InterMainJoystick>(NGType::MainJoystick)) stick->SetAuto(on);
}

bool EntityMyself::GetAuto()
{
    const auto stick = window<InterMainJoystick>(NGType::MainJoystick);
    // The joystick window holds the state of the toggle, so without this window automatic play
    // counts as off.
    return stick && stick->GetAuto();
}

void EntityMyself::HuntUntil(std::function<bool()> isDone)
{
    SetAuto(true);
    huntEnds_ = std::move(isDone);
}

/// Ends automatic play if HuntUntil() has started it. Otherwise returns false.
bool EntityMyself::EndHunt()
{
    // Clearing the condition while testing it makes a second call return false.
    if (!std::exchange(huntEnds_, nullptr)) return false;
    SetAuto(false);
    SetCurrentBehaviour(CurrentBehaviour::Normal);
    return true;
}

constexpr float near = 1.2f; // metres: counts as back

void EntityMyself::SetAutoAttackReturnPos() { autoAttackReturnPos = entityGO->worldPosition(); }

void EntityMyself::AutoPlay_Init() { QuestCancel(true); }

void EntityMyself::AutoPlay_Proc()
{
    constexpr double pause = 0.5;
    constexpr float timeout = 30;
    // Tested before the early returns below, so that the hunt can end even if the character is
    // dead or in the middle of an attack.
    if (huntEnds_ && huntEnds_() && EndHunt()) return;
    if (_bIsDead || processAttack() || _moveType == MoveInputType::_Joystick) return;
    if (Victory::IsMoment() && assailant == 0) return;
    const bool comesBack = GameData::userSetting.autoAttackReturn && ZoneManager::Inst()->IsAutoAttackReturn();
    // Must come before the half-second pause: it adds the time step of each call, and would miss
    // most of them after it.
    if (!_targetSearch._target && comesBack) timeSecNotFindEnemy += Time::step();
    if (Time::game() - FindNearEnemyTick < pause) return;
    FindNearEnemyTick = Time::game();
    targetSearch();
    if (const auto target = _targetSearch._target) {
        timeSecNotFindEnemy = 0;
        // A movement with an arrival callback is not interrupted. If the character stays out of
        // telegraphs, it takes only targets that it reaches from where it stands.
        if (!_arriveCallback && (!StaysOutOfTelegraph() || reaches(target))) MoveToPosAndTarget(target);
    } else if (timeSecNotFindEnemy > timeout) {
        // Starting from zero again gives the next search its full 30 seconds, whether or not the
        // character has to walk back.
        timeSecNotFindEnemy = 0;
        if (!distanceCheck(autoAttackReturnPos, near)) SetCurrentBehaviour(CurrentBehaviour::AutoPlayReturn);
    }
}

void EntityMyself::targetSearch()
{
    InitTargetSearch();
    if (const _TABLE_SKILL* const skill = ReadyAutoSkill())
        _targetSearch = {TargetOfSkill(*skill, nullptr), skill->dwTargetType};
    else if (!_attackLock)
        _targetSearch._target = curaction.target && curaction.target != this
                                    ? curaction.target
                                    : EntityMgr::instance()->FindNearEnemyEntity(0, true);
}

/// Returns the first skill marked for automatic use that is ready and needed now, or null.
const _TABLE_SKILL* EntityMyself::ReadyAutoSkill() const
{
    const auto game = GameData::Inst();
    const _DECK_DATA& deck = CurrentDeck(*game->_UserData);
    // The order of the deck decides which skill comes first. With skills locked, the loop does not
    // run and the result is null.
    for (size_t i = 0; i < deck.nEquipSkill.size() && !_skillLock; ++i) {
        const int32_t id = deck.nAutoSkill[i] ? deck.nEquipSkill[i] : 0;
        const _TABLE_SKILL* const skill = TableManager::instance()->mTableSkill.Find(id);
        // Automatic use must leave some mana: a skill that costs 50 needs at least 51.
        if (skill && skill->dwUseMp < curMP && !game->IsCoolTime(StringMng::Format("Skill_{0}", id)) &&
            IsNeeded(*skill, curHp, curMP, info->fAbility))
            return skill;
    }
    return nullptr;
}

void EntityMyself::AutoPlayReturn_Init() { EntityPlayer::MoveToPos(autoAttackReturnPos); }

void EntityMyself::AutoPlayReturn_Proc()
{
    if (distanceCheck(autoAttackReturnPos, near))
        SetCurrentBehaviour(CurrentBehaviour::AutoPlay);
    else if (curaction.action != eAction::_Move)
        EntityPlayer::MoveToPos(autoAttackReturnPos);
}

// ---- Quests

void EntityMyself::questInit(const Held<QuestInfo>& q)
{
    questdata = q;
    // The condition of an earlier hunt must not end automatic play later on.
    huntEnds_ = nullptr;
    if (!q) return SetCurrentBehaviour(CurrentBehaviour::Normal);
    // Comes before QuestPlay(), because it would otherwise stop the movement and drop the
    // callbacks that the quest sets up.
    QuestCancel();
    q->QuestPlay();
    q->_findQuestTarget = false;
}

void EntityMyself::questProc(const Held<QuestInfo>& q)
{
    if (!q || !_navAgent || GameData::Inst()->isZoneChanging) return;
    if (processAttack() || _moveType == MoveInputType::_Joystick || curaction.actType == eActType::_AutoMove) return;
    // The order matters: a fight goes on even while the player writes, and the quest takes its
    // next step only without a target.
    if (curaction.target) {
        GoOnFighting();
        if (curaction.action == eAction::_Move) q->_findQuestTarget = false;
    } else if (WaitsForWords()) {
        return;
    } else if (q->eQuestState == eQUESTSTATE::QUESTSTATE_REGIST) {
        q->HuntAction();
    } else if (q->eQuestState != eQUESTSTATE::QUESTSTATE_NONE) {
        q->_bShowText = false;
        q->QuestPlay();
    } else if (const auto quests = QuestManager::instance();
               !crAutoMove && !quests->waitingTalk && !quests->_isNpcTalking)
    {
        q->QuestPlay(); // an attack may have prevented the start
    }
}

/// Whether automatic questing pauses, for example because the player is writing in the chat. An attack on the character can
/// interrupt the pause.
bool EntityMyself::WaitsForWords() const
{
    constexpr double danger = 5;
    const auto behaviour = _currentBehaviour();
    if (behaviour < CurrentBehaviour::MainQuest || behaviour > CurrentBehaviour::WeeklyQuest || !isHeldByWords())
        return false;
    const Ref<Entity> attacker = EntityMgr::instance()->FindID(lastBlow_.from);
    // After a blow at second 100, questing goes on until second 105 while the attacker is there
    // and alive. Then the pause applies again.
    return Time::game() - lastBlow_.at > danger || !attacker || attacker->_bIsDead;
}

/// Turns off the highlight of a quest in the quest tracker, unless the next behaviour is UserAction.
void EntityMyself::questTerm(void (InterQuickQuest::*highlight)(bool)) const
{
    const auto tracker = window<InterQuickQuest>(NGType::QuickQuest);
    if (_currentBehaviour() != CurrentBehaviour::UserAction && tracker) (tracker.get()->*highlight)(false);
}

void EntityMyself::MainQuest_Init() { questInit(QuestManager::instance()->_mainQeust); }
void EntityMyself::MainQuest_Proc() { questProc(QuestManager::instance()->_mainQeust); }
void EntityMyself::MainQuest_Term() { questTerm(&InterQuickQuest::MainQuestFxActive); }
void EntityMyself::SubQuest_Init() { questInit(QuestManager::instance()->_subQeust); }
void EntityMyself::SubQuest_Proc() { questProc(QuestManager::instance()->_subQeust); }
void EntityMyself::SubQuest_Term() { questTerm(&InterQuickQuest::SubQuestFxActive); }
void EntityMyself::WeeklyQuest_Init() { questInit(QuestManager::instance()->_weeklyQeust); }
void EntityMyself::WeeklyQuest_Proc() { questProc(QuestManager::instance()->_weeklyQeust); }
void EntityMyself::WeeklyQuest_Term() { questTerm(&InterQuickQuest::WeeklyQuestFxActive); }

// ---- Quest arrow

void EntityMyself::ArrowFx()
{
    const auto load = [this](const char* path, Ref<GameObject>& effect) {
        // The effects load separately. AttachArrow() runs after each arrival and skips the one
        // that is still missing.
        const auto arrived = [this, &effect](const Ref<GameObject>& made) {
            effect = made;
            AttachArrow(_navmove->object()); // the character may be riding
        };
        PoolManager::instance()->LoadbaseFx(path, entityGO, {this, arrived});
    };
    load("fx/1_common/Fx_Quest_Arrow.prefab", questArrow);
    load("fx/1_common/Fx_Player_Select.prefab", questPlayerSelect);
}

void EntityMyself::AttachArrow(const Ref<GameObject>& tr)
{
    for (const auto& effect : {questArrow, questPlayerSelect}) {
        if (!effect) continue;
        effect->setParent(tr);
        effect->setPosition({0, 0.1f, 0});
    }
}

void EntityMyself::SetQuestArrow(bool active)
{
    // Nothing is switched until both effects are loaded.
    if (!questArrow || !questPlayerSelect) return;
    questArrow->setActive(active);
    questPlayerSelect->setActive(active);
    if (const auto distance = window<InterDistance>(NGType::Distance)) distance->Active(active);
}

void EntityMyself::QuestArrow()
{
    if (!questArrow) return;
    Vec3 way = currentQuestPos - entityGO->worldPosition();
    // Without the height the arrow stays level, and the distance shown is the one along the
    // ground.
    way.y = 0;
    const float length = way.length();
    // So close to the goal, the direction would be unstable or undefined.
    if (length <= 0.1f) return;
    questArrow->setWorldRotation(turn(questArrow->worldRotation(), Quat::looking(way), 2 * Time::step()));
    if (const auto distance = window<InterDistance>(NGType::Distance)) distance->UpdateDistance(length);
}
