/*
 * Lends out creature models and audio sources and takes them back for reuse, and caches assets by
 * path. PopNpc takes a model from the list for its creature id or, if that is empty, has one
 * loaded and built; PushNpc appends it again. For sounds, PlaySnd picks a clip and a position, and
 * AudioSource3d::Play schedules the return of its own source. Lists and counters stay correct only
 * if whatever was taken out comes back once. The asset cache works separately, and its entries
 * expire only after SrcObjectCheckStart.
 */
#include "world/PoolManager.h"

#include "assets/AudioManager.h"
#include "assets/ResourceManager.h"
#include "core/LayerManager.h"
#include "core/TagManager.h"
#include "engine/Animator.h"
#include "engine/ContentLimits.h"
#include "engine/LayoutBuilder.h"
#include "engine/Log.h"
#include "engine/Model.h"
#include "engine/Physics.h"
#include "engine/Random.h"
#include "engine/Timed.h"
#include "net/protocol/Enums.h"
#include "player/GameData.h"
#include "tables/rows/SkillRows.h"
#include "tables/TableManager.h"
#include "world/effects/AniEventTrigger.h"
#include "world/EntityMgr.h"
#include "world/EntityNpc.h"
#include "world/EntityPet.h"
#include "world/NpcBuild.h"
#include "world/TriggerObstacle.h"

namespace
{
// PopAudioSource builds these paths from the kind of source: kind 0 has no suffix, kinds 1 and 2
// add "_1" and "_2".
TEMPLATE("_ExtraBundles/AudioSource3d.prefab", AudioSource3d)
TEMPLATE("_ExtraBundles/AudioSource3d_1.prefab", AudioSource3d)
TEMPLATE("_ExtraBundles/AudioSource3d_2.prefab", AudioSource3d)

constexpr auto obstacle = eCREATURETYPE(7);
// Also the index into _audioSourceList. Sources of this kind are counted in stepsPlaying_.
constexpr int32_t stepSource = 2; // kind of audio source

/// Number of creatures of a kind in a zone.
struct ZonePos
{
    int32_t npcID1 = 0;
    int64_t npc_count = 0;

    FIELDS(npcID1, npc_count)
};

std::string lookOf(const _TABLE_CREATURE& creature) { return creature.szMonsterLook + ".prefab"; }

/// Whether a creature has skills with a cast time, which may need an area mark.
bool hasSpells(const _TABLE_CREATURE& creature)
{
    // Ids without a row in the skill table count as skills without a cast time.
    return std::ranges::any_of(creature.dwSkill_index, [](int32_t id) {
        const auto* const skill = TableManager::instance()->mTableSkill.Find(id);
        return skill && skill->nChannelingType != 0;
    });
}
} // namespace

// ---- Models

void PoolManager::NpcPreLoad(int32_t zoneID)
{
    ClearNpcObjectList();
    // Read after clearing, because ClearNpcObjectList raises cleared_. Read earlier, the number
    // would make every load below look outdated.
    const int32_t order = cleared_;
    TableManager* const tables = TableManager::instance();
    // Grouping gives one row, and so one load, per creature: two positions with 3 and 4 wolves
    // become a single row with 7.
    for (const ZonePos& row :
         tables->Query<ZonePos>("select npcID1, sum(npc_count) as npc_count from tb_mobile_position"
                                " where nZone_Number = {0} group by npcID1",
                                zoneID))
    {
        const _TABLE_CREATURE* const creature = tables->mTableCreature.Find(row.npcID1);
        if (!creature) continue;
        // At the lowest quality, scenery is not prepared in advance. PopNpc still loads it on
        // request.
        if (creature->dwType == eCREATURETYPE::ENVIRONMENT && GameData::Inst()->usersetQuality == 0) continue;
        // Runs after the loop has moved on, so it holds copies of the row, the creature pointer
        // and the order number.
        auto arrived = [=, this](const Held<ObjectTemplate>& look) {
            // If the load began at number 5 and the pool was cleared since, cleared_ is 6 and no
            // model of the old zone gets into the new pool.
            if (order != cleared_) return; // the player has changed the zone
            if (!look) return Log::information("obj == null  key : " + std::to_string(row.npcID1));
            // The limit applies to each creature id. Creatures beyond it get their models through
            // NpcLoad once the list is empty.
            for (int64_t i = 0; i < std::min(row.npc_count, ContentLimits::mostReady); ++i) {
                const Held<NpcBuild> npc = BuildNpc(*creature, *look);
                _NpcObjectList[row.npcID1].push_back(npc);
                LoadNpcFx(*creature, npc);
            }
        };
        ResourceManager::instance()->LoadAsync<ObjectTemplate>(lookOf(*creature), {this, arrived});
    }
}

void PoolManager::PopNpc(int32_t id, const NpcListener& callback)
{
    if (!callback) return;
    auto& ready = _NpcObjectList[id];
    if (ready.empty()) return NpcLoad(id, callback);
    // Taken off the list before the callback runs, so a callback that uses the pool again cannot
    // get the same model.
    const Held<NpcBuild> npc = ready.front();
    ready.pop_front();
    callback(npc);
}

void PoolManager::NpcLoad(int32_t TableID, NpcListener callback)
{
    const _TABLE_CREATURE* const creature = TableManager::instance()->mTableCreature.Find(TableID);
    // Here the callback runs before NpcLoad returns, so callers must be ready for an immediate
    // answer.
    if (!creature) return callback(nullptr);
    // Doesn't compare cleared_ as NpcPreLoad does, since this model goes to the caller and not
    // into the pool.
    auto arrived = [=, this](const Held<ObjectTemplate>& look) {
        if (!callback) return; // the caller has been destroyed
        if (!look) return callback(nullptr);
        const Held<NpcBuild> npc = BuildNpc(*creature, *look);
        // The caller gets the model before its effects are requested, so the ring and the marks
        // are still missing at this point and are filled in later.
        callback(npc);
        LoadNpcFx(*creature, npc);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(lookOf(*creature), {this, arrived});
}

// Builds the model inactive and leaves it to the user to activate it. The collider is measured
// before the scale is set, so its size doesn't include fUnitsize.
Held<NpcBuild> PoolManager::BuildNpc(const _TABLE_CREATURE& creature, const ObjectTemplate& look)
{
    auto npc = std::make_shared<NpcBuild>();
    const Ref<GameObject> object = look.make();
    npc->entityGo = object;
    object->tag = TagManager::NPC;
    object->name = creature.Name();

    // Scenery gets no collider, so users of boxCollider must allow for its absence.
    if (creature.dwType != eCREATURETYPE::ENVIRONMENT) {
        npc->boxCollider = object->add<BoxCollider>();
        Vec3& size = npc->boxCollider->size;
        if (const auto model = object->getBelow<Model>()) size = model->size * model->object()->worldScale();
        // The size of these models includes weapons that reach far out.
        if (creature.dwID >= 3'001'001 && creature.dwID <= 3'001'100) size.x *= 0.35f;
        // Puts the bottom of the box at the object's origin: with a height of 2, the centre is at
        // 1 and the box reaches from 0 to 2.
        npc->boxCollider->center = {0, size.y / 2, 0};
    }
    npc->aniTrigger = object->add<AniEventTrigger>();
    if (creature.dwType == obstacle) object->add<TriggerObstacle>();
    object->setScale(Vec3(1, 1, 1) * creature.fUnitsize);
    object->layer = LayerManager::Entity;
    object->setActive(false);

    npc->type = creature.dwType;
    npc->path = creature.szMonsterLook;
    npc->fUnitSize = creature.fUnitsize;
    npc->fRadius = creature.fRadius;
    npc->grade = creature.dwGrade;
    npc->audio3d = creature.dw3DAudio;
    // Ids up to 10'000 are stored as 0, which means no event quest: 10'000 becomes 0, 10'001
    // stays.
    npc->_eventQuest = creature.dwEvent01 > 10'000 ? creature.dwEvent01 : 0;
    TableManager* const tables = TableManager::instance();
    const auto* const abilities = tables->mTableCreatureAbility.Find(creature.dwAbility_index);
    // Creatures without a row of abilities get a range of 1.2.
    npc->fOffenceRange = abilities ? abilities->info.value[+eABILITY::OFFENCE_RANGE] : 1.2f;
    // Searches by creature, not by zone: the first position found decides for all places where
    // this creature stands.
    const auto places = tables->Query("npcID1 = {0}", tables->mTablePosition, creature.dwID);
    if (!places.empty()) npc->_fixed = places.front()->fixed;

    AddObjectPoolTransform(object, "EntityNpc");
    // May be null, which ClearNpcObjectList allows for.
    npc->shadowBlopGo = LoadShadow(object, creature.fShadowsize);
    return npc;
}

void PoolManager::LoadNpcFx(const _TABLE_CREATURE& creature, const Held<NpcBuild>& npc)
{
    // Used only during this call, so it may capture by reference. The functions passed as `keep`
    // run later and hold their own copy of `npc`, which keeps the NpcBuild alive until then.
    auto load = [&](const std::string& path, auto keep) {
        LoadbaseFx(path + ".prefab", npc->entityGo, {npc->entityGo, keep});
    };
    load("fx/1_common/Fx_monster_Select", [npc, size = creature.fRingRadius](const Ref<GameObject>& ring) {
        // A radius of 1.5 enlarges the ring by half; up to 1.1 it keeps the size of its template.
        if (size > 1.1f) ring->setScale(ring->scale() * size);
        npc->_selectfx = ring;
    });
    if (creature.dwType != eCREATURETYPE::MONSTER) return;
    load("fx/1_common/fx_target", [npc](const Ref<GameObject>& mark) { npc->_targetfx = mark; });
    // Area marks are for grade 5 and above, or for casters of any grade. A grade 3 monster without
    // cast times ends here with ring and target mark.
    if (creature.dwGrade < 5 && !hasSpells(creature)) return;
    // Raised before each load, so the marks get the keys 1 for "1d" to 4 for "360d". Each callback
    // stores its own number, as the loads may finish in any order.
    int32_t kind = 0;
    for (const char* shape : {"1d", "90d", "180d", "360d"})
        load(std::string("fx/5_ui/FX_UI_AttRange_Mon_") + shape,
             [npc, kind = ++kind](const Ref<GameObject>& mark) { npc->_listAttakMark[kind] = mark; });
}

// The id must be the creature's own, since PopNpc hands the model out under it unchecked. A model
// pushed twice would later serve two creatures at once.
void PoolManager::PushNpc(int32_t id, const Held<NpcBuild>& npc)
{
    AddObjectPoolTransform(npc->entityGo, "EntityNpc");
    // Resets death and glow for the next use.
    npc->entityGo->setScale(Vec3(1, 1, 1) * npc->fUnitSize);
    for (const auto& animator : npc->entityGo->getAllBelow<Animator>(true)) animator->reset();
    for (const auto& model : npc->entityGo->getAllBelow<Model>(true))
        if (model->bentBy()) model->look.flash.a = model->look.outlineWidth = 0;
    _NpcObjectList[id].push_back(npc);
}

// Destroys only models waiting in the pool. Those in use stay with their users and can still be
// pushed afterwards.
void PoolManager::ClearNpcObjectList()
{
    for (const auto& [id, list] : _NpcObjectList)
        for (const auto& npc : list)
            for (const auto& part : {npc->shadowBlopGo, npc->entityGo})
                if (part) part->destroy();
    _NpcObjectList.clear();
    // Makes pending loads of NpcPreLoad discard their results.
    ++cleared_;
}

void PoolManager::AddObjectPoolTransform(const Ref<GameObject>& pooled, const std::string& group)
{
    const Ref<GameObject> known = object()->find(group);
    pooled->setParent(known ? known : GameObject::create(group, object()));
}

Ref<GameObject> PoolManager::LoadShadow(const Ref<GameObject>& parent, float scale)
{
    const auto shadow =
        std::dynamic_pointer_cast<ObjectTemplate>(Assets::builtIn("Shadow/blob.prefab", &readAsset<ObjectTemplate>));
    if (!shadow) return nullptr;
    const Ref<GameObject> blob = shadow->make(parent);
    // Slightly above the ground, as two surfaces at the same height would flicker.
    blob->setPosition({0, 0.03f, 0});
    blob->setScale(Vec3(1, 1, 1) * scale);
    return blob;
}

void PoolManager::LoadbaseFx(const std::string& path, const Ref<GameObject>& parent,
                             Callback<void(const Ref<GameObject>&)> callback)
{
    auto arrived = [parent, callback](const Held<ObjectTemplate>& effect) {
        if (!effect) return;
        const Ref<GameObject> made = effect->make(parent);
        made->setPosition({0, 0.1f, 0});
        made->setRotation({});
        // Hidden before the callback gets it, so the effect doesn't show until someone activates
        // it.
        made->setActive(false);
        callback(made);
    };
    ResourceManager::instance()->LoadAsync<ObjectTemplate>(path, {parent, arrived});
}

std::string PoolManager::EffectVariant(const std::string& path, const std::string& ending)
{
    std::string variant = path;
    // Without a dot, rfind returns npos and the ending goes to the end: "fx/Slash" with "S"
    // becomes "fx/Slash_S".
    variant.insert(std::min(path.rfind('.'), path.size()), "_" + ending);
    // Asks for each variant once and remembers a negative answer too, so a variant added later
    // goes unnoticed.
    const auto [known, isNew] = variants_.try_emplace(variant);
    if (isNew) known->second = ResourceManager::instance()->Exists(variant);
    return known->second ? variant : path;
}

// ---- Sounds

/// Returns the path of a random recording of a sound. Further recordings of Effects/cut.wav are Effects/Take2/cut.wav,
/// Effects/Take3/cut.wav, and so on.
std::string PoolManager::AnyTake(const std::string& path)
{
    const auto take = [&](int number) {
        // Without a slash, npos + 1 wraps to 0, and the Take folder comes first: "cut.wav" becomes
        // "Take2/cut.wav".
        const size_t name = path.rfind('/') + 1;
        return number == 1 ? path : path.substr(0, name) + "Take" + std::to_string(number) + "/" + path.substr(name);
    };
    int& count = takes_[path];
    // 0 means not counted yet, as the path itself is take 1. Counting ends at the first gap: with
    // Take2 and Take4 but no Take3, the count is 2.
    if (count == 0)
        for (count = 1; ResourceManager::instance()->Exists(take(count + 1));) ++count;
    // Relies on an excluded upper bound: with two takes, range(1, 3) gives 1 or 2.
    return take(Random::range(1, count + 1));
}

/// Whether a footfall is played: always for the player's character and its mount, never for pets at its side. In a crowd, only
/// a few steps play at the same time, to leave voices for other sounds.
bool PoolManager::IsStepHeard(const Ref<Entity>& entity) const
{
    const Ref<EntityPlayer> own = EntityMgr::instance()->_MyChar;
    const auto pet = entity.as<EntityPet>();
    // Comes before the check for the own player, so that the player's own pet is silent as well.
    if (pet && !pet->_ride) return false;
    if (entity == own || (pet && pet->_parents == own)) return true;
    constexpr int most = 2;
    constexpr float range = 14; // metres, like the range of the audio source
    // The player's own steps are never held back but do count here: while two of them play,
    // others' steps are dropped, not postponed.
    return own && own->entityGO && entity->entityGO && entity->bVisible && stepsPlaying_ < most &&
           (entity->entityGO->worldPosition() - own->entityGO->worldPosition()).length() < range;
}

void PoolManager::PlaySnd(const std::string& asked, const Ref<Entity>& entity, bool isStep)
{
    if (!entity || asked.find("wav") == asked.npos) return;
    if (entity.as<EntityNpc>() && !entity->bVisible) return;
    // Decided before a clip is looked up, so dropped steps cost no loading.
    if (isStep && !IsStepHeard(entity)) return;
    const std::string path = AnyTake(asked);
    const auto known = _audioClipList.find(path);
    // PushAudioSource fills this list, so a clip is found here only after it has played once.
    const Held<AudioClip> clip =
        known != _audioClipList.end() ? known->second : ResourceManager::instance()->Load<AudioClip>(path);
    // Sounds of event entities play at the player's character, with source kind 0 unless they are
    // steps.
    const Ref<Entity> place = entity->eventEntity ? Ref<Entity>(EntityMgr::instance()->_MyChar) : entity;
    if (!clip || !place || !place->entityGO) return;
    AudioManager::instance()->PlaySnd(clip, path, place->entityGO->worldPosition(),
                                      isStep                ? stepSource
                                      : entity->eventEntity ? 0
                                                            : entity->_3dAudioSrc);
}

Ref<AudioSource3d> PoolManager::PopAudioSource(const Held<AudioClip>& clip, const std::string& path,
                                               int32_t _3dAudioSrc)
{
    // Throws for kinds other than 0 to 2; a negative kind turns into a huge index and throws too.
    auto& ready = _audioSourceList.at(static_cast<size_t>(_3dAudioSrc));
    Ref<AudioSource3d> source;
    if (ready.empty()) {
        const std::string kind = _3dAudioSrc == 0 ? "" : "_" + std::to_string(_3dAudioSrc);
        const auto made =
            ResourceManager::instance()->Load<ObjectTemplate>("_ExtraBundles/AudioSource3d" + kind + ".prefab");
        if (!made) return nullptr;
        source = made->make()->get<AudioSource3d>();
        AddObjectPoolTransform(source->object(), "Audio");
    } else {
        source = ready.back();
        ready.pop_back();
    }
    source->_clip = clip;
    source->_path = path;
    source->_id = _3dAudioSrc;
    // PushAudioSource counts down by the same _id, so it must not change while the source is in
    // use.
    if (_3dAudioSrc == stepSource) ++stepsPlaying_;
    source->object()->setActive(true);
    return source;
}

void PoolManager::PushAudioSource(const Ref<AudioSource3d>& source)
{
    if (source->_id == stepSource) --stepsPlaying_;
    source->object()->setActive(false);
    _audioSourceList.at(static_cast<size_t>(source->_id)).push_back(source);
    _audioClipList[source->_path] = source->_clip;
}

void AudioSource3d::Play(float volume, float pitch, Vec3 position)
{
    object()->setWorldPosition(position);
    _source->clip = _clip;
    _source->volume = volume;
    _source->pitch = pitch;
    _source->play();
    // A higher pitch shortens the playing time: 2 seconds at pitch 1.25 end after 1.6. The pitch
    // must be above 0.
    CallAfter(_clip->length() / pitch, {this, &AudioSource3d::ReturnAudioSource});
}

// The next PopAudioSource may give this source to another sound, so callers must not hold on to it
// after playing.
void AudioSource3d::ReturnAudioSource() { PoolManager::instance()->PushAudioSource(this); }

// ---- Asset cache

Held<Asset> PoolManager::LoadObject(const std::string& path, bool keepMemory)
{
    if (path.empty()) return nullptr;
    const auto known = _srcObjectList.find(path);
    const Held<Asset> asset =
        known != _srcObjectList.end() ? known->second.obj : ResourceManager::instance()->Load(path);
    // Failures are not stored, so the next call tries to load again.
    if (!asset) return nullptr;
    srcObject& entry = _srcObjectList[path];
    entry.obj = asset;
    entry.time = GameData::Inst()->GetClientDateTimeNow();
    // Once requested with keepMemory, an asset stays kept, even if later calls pass false.
    entry.keepMemory |= keepMemory;
    return asset;
}

void PoolManager::SrcObjectCheckStart()
{
    // Cancels an earlier check, so that repeated starts don't leave several running.
    SrcObjectCheckEnd();
    _srcObjectList.clear();
    constexpr float releaseCheckTime = 60;
    CallEvery(1, releaseCheckTime, {this, &PoolManager::InvokeSrcObjectCheck});
}

// Cached assets stay; they just no longer expire.
void PoolManager::SrcObjectCheckEnd() { CancelCall({this, &PoolManager::InvokeSrcObjectCheck}); }

void PoolManager::InvokeSrcObjectCheck()
{
    constexpr double objReleaseTime = 30;
    const DateTime now = GameData::Inst()->GetClientDateTimeNow();
    std::erase_if(_srcObjectList, [&](const auto& known) {
        const srcObject& entry = known.second;
        // Looks only at the moment of a check: an asset used 20 seconds before one survives it and
        // goes at the next, 80 seconds after its last use.
        return !entry.keepMemory && (now - entry.time).totalSeconds() > objReleaseTime;
    });
}
