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

/// Keeps objects ready, so that the world does not build them at the moment when they are needed: models of the zone's
/// creatures, and sources of sounds. It also remembers assets that are used again and again.
class PoolManager : public MonoSingleton<PoolManager>
{
public:
    /// Whether an NPC gives its model back, instead of destroying it.
    inline static bool _npcPoolUse = true;

    // ---- Models of creatures, by the creature's id
    using NpcListener = Callback<void(const Held<NpcBuild>&)>;

    /// Builds as many as stand in the zone, in the background.
    void PreLoad(int32_t zoneID) { NpcPreLoad(zoneID); }
    void NpcPreLoad(int32_t zoneID);
    /// One that is ready, or else a new one, some frames later. None when there is no such model.
    void PopNpc(int32_t id, const NpcListener& callback);
    /// A new one, which does not come from the pool.
    void NpcLoad(int32_t TableID, NpcListener callback);
    /// Takes it back.
    void PushNpc(int32_t id, const Held<NpcBuild>& npc);
    void ClearNpcObjectList();
    void ClearPoolMng() { ClearNpcObjectList(); }

    /// Parks the object below the pool, with others of its group.
    void AddObjectPoolTransform(const Ref<GameObject>& object, const std::string& group);

    // ---- Sounds at places. There are two kinds of sources: 0 and 1.
    /// The sound of an entity, at its place.
    void PlaySnd(const std::string& path, const Ref<Entity>& entity);
    /// A source that is ready to play the clip; it comes back by itself.
    Ref<AudioSource3d> PopAudioSource(const Held<AudioClip>& clip, const std::string& path, int32_t _3dAudioSrc);
    void PushAudioSource(const Ref<AudioSource3d>& source);

    // ---- Parts of a model
    Ref<GameObject> LoadShadow(const Ref<GameObject>& parent, float scale);
    /// In the background; the callback gets the new effect, switched off.
    void LoadbaseFx(const std::string& path, const Ref<GameObject>& parent,
                    Callback<void(const Ref<GameObject>&)> callback);

    // ---- Assets that stay loaded for half a minute after their last use, or as long as the check is not started anew
    Held<Asset> LoadObject(const std::string& path, bool keepMemory);
    void SrcObjectCheckStart();
    void SrcObjectCheckEnd();
    void InvokeSrcObjectCheck();

private:
    Held<NpcBuild> BuildNpc(const _TABLE_CREATURE& creature, const ObjectTemplate& look);
    std::string AnyTake(const std::string& path);
    void LoadNpcFx(const _TABLE_CREATURE& creature, const Held<NpcBuild>& npc);

    struct srcObject
    {
        Held<Asset> obj;
        DateTime time; // of its last use
        bool keepMemory = false;
    };

    std::map<int32_t, std::deque<Held<NpcBuild>>> _NpcObjectList;
    int32_t cleared_ = 0; // how often
    std::array<std::vector<Ref<AudioSource3d>>, 2> _audioSourceList;
    std::map<std::string, Held<AudioClip>> _audioClipList; // of entities, by path
    std::map<std::string, int> takes_;                     // how many recordings there are of a path
    std::map<std::string, srcObject> _srcObjectList;
};
