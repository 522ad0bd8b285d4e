#include "combat/AniEventTrigger.h"

#include "engine/GameObject.h"
#include "world/Entity.h"

void AniEventTrigger::SetOwner(const Ref<Entity>& owner) { UNBUILT(); }
void AniEventTrigger::AttackEndCallBack(int32_t target, Callback<void(int32_t hits, float seconds)> info) { UNBUILT(); }
void AniEventTrigger::PlayTargetFx(const std::vector<Ref<Entity>>& targetList) { UNBUILT(); }
void AniEventTrigger::modelFx(const ModelFxInfo& md) { UNBUILT(); }
void AniEventTrigger::CastingFx(const ModelFxInfo& md) { UNBUILT(); }
void AniEventTrigger::funcFireFx(const std::string& _fxPath, float seconds, const Ref<GameObject>& on, bool keepMemory)
{
    UNBUILT();
}
void AniEventTrigger::Dispose() { UNBUILT(); }
