/*
 * Defines the methods of PoolManager and AudioSource3d with bodies that consist of the UNBUILT
 * macro alone, so no pool, cache or other state is kept here. The three methods that take a
 * callback hand it to the macro. PopAudioSource, LoadShadow and LoadObject have a result type but
 * no return statement, so control must not run past the macro in them: in C++ that is undefined
 * behaviour.
 */
#include "assets/PoolManager.h"

#include "engine/Unbuilt.h"

void PoolManager::NpcPreLoad(int32_t) { UNBUILT(); }
void PoolManager::PopNpc(int32_t, const NpcListener& callback) { UNBUILT(callback); }
void PoolManager::NpcLoad(int32_t, NpcListener callback) { UNBUILT(callback); }
void PoolManager::PushNpc(int32_t, const Held<NpcBuild>&) { UNBUILT(); }
void PoolManager::ClearNpcObjectList() { UNBUILT(); }
void PoolManager::AddObjectPoolTransform(const Ref<GameObject>&, const std::string&) { UNBUILT(); }
void PoolManager::PlaySnd(const std::string&, const Ref<Entity>&) { UNBUILT(); }
Ref<AudioSource3d> PoolManager::PopAudioSource(const Held<AudioClip>&, const std::string&, int32_t) { UNBUILT(); }
void PoolManager::PushAudioSource(const Ref<AudioSource3d>&) { UNBUILT(); }
Ref<GameObject> PoolManager::LoadShadow(const Ref<GameObject>&, float) { UNBUILT(); }
void PoolManager::LoadbaseFx(const std::string&, const Ref<GameObject>&,
                             Callback<void(const Ref<GameObject>&)> callback)
{
    UNBUILT(callback);
}
Held<Asset> PoolManager::LoadObject(const std::string&, bool) { UNBUILT(); }
void PoolManager::SrcObjectCheckStart() { UNBUILT(); }
void PoolManager::SrcObjectCheckEnd() { UNBUILT(); }
void PoolManager::InvokeSrcObjectCheck() { UNBUILT(); }

void AudioSource3d::Play(float, float, Vec3) { UNBUILT(); }
void AudioSource3d::ReturnAudioSource() { UNBUILT(); }
