#include "engine/Time.h"
#include "hud/InterMainQuickSlot.h"
#include "ui/NGUIManager.h"
#include "world/EntityMgr.h"

// Whom the own character attacks, and how.

void EntityMyself::MoveToTarget(const Ref<Entity>& target, eActType type, Callback<void(const Vec3&)> func)
{
    UNBUILT(func);
}
void EntityMyself::MoveToPosAndTarget(const Ref<Entity>& target) { UNBUILT(); }
Ref<Entity> EntityMyself::SelectedTarget() const { UNBUILT(); }
void EntityMyself::UseMugong(int32_t skillID, int32_t targetID) { UNBUILT(); }
bool EntityMyself::bIsBattle() const { return processAttack(); }

bool EntityMyself::_BattleMode()
{
    constexpr double seconds = 10;
    if (_bIsBattleMode && Time::game() - _fLastAttackTime > seconds) SetBattleMode(false);
    return _bIsBattleMode;
}

void EntityMyself::SetBattleMode(bool on)
{
    if (on) _fLastAttackTime = Time::game();
    if (std::exchange(_bIsBattleMode, on) != on)
        NGUIManager::instance()->GetUI<InterMainQuickSlot>(NGType::MainQuickSlot, true)->SetActiveSkillSlot(on);
}

void EntityMyself::NpcDisposeNotify(int32_t id) { UNBUILT(); }

void EntityMyself::NormalAttack_Proc() { UNBUILT(); }
