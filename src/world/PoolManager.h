#pragma once

#include "assets/AudioSource3d.h"
#include "core/MonoSingleton.h"
#include "engine/Asset.h"
#include "engine/Callback.h"
#include "engine/DateTime.h"

#include <array>
#include <deque>
#include <map>
#include <string>

class Entity;
class ObjectTemplate;
struct NpcBuild;
struct _TABLE_CREATURE;

/// Object pool for creature models and positional sound sources. Also caches recently used assets.
class PoolManager : public MonoSingleton<PoolManager>
{
public:
    /// Whether NPCs return their model to the pool instead of destroying it.
    inline static bool _npcPoolUse = true;

    // ---- Creature models, by creature id
    using NpcListener = Callback<void(const Held<NpcBuild>&)>;

    /// Fills the pool with models of the creatures in a zone, in the background.
    void PreLoad(int32_t zoneID) { NpcPreLoad(zoneID); }
    void NpcPreLoad(int32_t zoneID);
    /// Passes a pooled model to `callback`, or a new one as soon as it is loaded. Passes null if there is no such model.
    void PopNpc(int32_t id, const NpcListener& callback);
    /// Loads a new model, even if the pool contains one. Passes it to `callback`, or null on failure.
    void NpcLoad(int32_t TableID, NpcListener callback);
    /// Returns a model to the pool.
    void PushNpc(int32_t id, const Held<NpcBuild>& npc);
    void ClearNpcObjectList();
    void ClearPoolMng() { ClearNpcObjectList(); }

    /// Makes `object` a child of the pool's group object with the name `group`. Creates this group object if it does not exist.
    void AddObjectPoolTransform(const Ref<GameObject>& object, const std::string& group);

    // ---- Positional sounds, with three kinds of sources: 0, 1 and, for footfalls, 2
    /// Plays a sound that an entity makes. Footfalls (`isStep`) of others play only nearby, and only a few at the same time.
    void PlaySnd(const std::string& path, const Ref<Entity>& entity, bool isStep = false);
    /// Returns an audio source for a clip. The source goes back to the pool automatically after playing.
    Ref<AudioSource3d> PopAudioSource(const Held<AudioClip>& clip, const std::string& path, int32_t _3dAudioSrc);
    void PushAudioSource(const Ref<AudioSource3d>& source);

    // ---- Parts of a model
    Ref<GameObject> LoadShadow(const Ref<GameObject>& parent, float scale);
    /// Loads an effect in the background. `callback` gets the new, inactive object. If the effect does not exist, `callback` is
    /// not called.
    void LoadbaseFx(const std::string& path, const Ref<GameObject>& parent,
                    Callback<void(const Ref<GameObject>&)> callback);

    /// Returns the variant of an effect with this ending, such as Slash_S.prefab for Slash.prefab. Without such a variant, for
    /// example on hosts with earlier content, returns `path`.
    std::string EffectVariant(const std::string& path, const std::string& ending);

    // ---- Asset cache: drops assets half a minute after their last use; those with `keepMemory` when the check starts again
    Held<Asset> LoadObject(const std::string& path, bool keepMemory);
    void SrcObjectCheckStart();
    void SrcObjectCheckEnd();
    void InvokeSrcObjectCheck();

private:
    Held<NpcBuild> BuildNpc(const _TABLE_CREATURE& creature, const ObjectTemplate& look);
    std::string AnyTake(const std::string& path);
    bool IsStepHeard(const Ref<Entity>& entity) const;
    void LoadNpcFx(const _TABLE_CREATURE& creature, const Held<NpcBuild>& npc);

    struct srcObject
    {
        Held<Asset> obj;
        DateTime time; // last use
        bool keepMemory = false;
    };

    std::map<int32_t, std::deque<Held<NpcBuild>>> _NpcObjectList;
    int32_t cleared_ = 0; // number of times that the pool was cleared
    std::array<std::vector<Ref<AudioSource3d>>, 3> _audioSourceList;
    int stepsPlaying_ = 0;
    std::map<std::string, Held<AudioClip>> _audioClipList; // sounds of entities, by path
    std::map<std::string, int> takes_;                     // number of recordings, by path
    std::map<std::string, bool> variants_;                 // whether these effect variants exist, by path
    std::map<std::string, srcObject> _srcObjectList;
};
