/*
 * Plays the game's music, interface sounds, voices and positional sounds, and applies the volume
 * settings in every frame. A music change stores the new path and starts a fade-out;
 * SceneSndUpdate() lowers the volume frame by frame, then loads the path, and PlayMusic() swaps
 * the clip when it arrives. Event mode suspends this sequence and plays its own music through the
 * same source. Initializations() must run first, because it creates the sources that the other
 * methods use.
 */
#include "assets/AudioManager.h"

#include "assets/ResourceManager.h"
#include "core/StringMng.h"
#include "core/UserSetting.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/Timed.h"
#include "engine/ui/SilentTap.h"
#include "player/GameData.h"
#include "tables/rows/ZoneRows.h"
#include "tables/TableManager.h"
#include "world/PoolManager.h"

namespace
{
constexpr const char* UISoundPathFormat = "Sounds/UI/{0}/{1}.wav";
// Change of the fade factor per second. A fade-out from 0.6 lasts 0.6 / 1.6 = 0.375 seconds. From
// 3, the volume stays full for 2 / 1.6 = 1.25 seconds, then falls for 0.625.
constexpr float fadeOutPerSecond = 1.6f, fadeInPerSecond = 1.75f;
} // namespace

void AudioManager::Initializations()
{
    const UserSetting& setting = GameData::userSetting;
    auto fromPercent = [](int32_t percent) { return static_cast<float>(percent) * 0.01f; };
    mMainVolume = fromPercent(setting.mainVolume);
    mBgmVolume = fromPercent(setting.bgmVolume);
    mVoiceVolume = fromPercent(setting.voiceVolume);
    mEffectVolume = fromPercent(setting.effectVolume);

    mVoiceSource = object()->add<AudioSource>();
    mUISource = object()->add<AudioSource>();
    _curBgAudioSrc = object()->add<AudioSource>();
    _curBgAudioSrc->loop = true;
    SetListner(nullptr);
}

void AudioManager::Setup(const std::string& bgm)
{
    ResourceManager::instance()->afterChangeOfScene.add(this, &AudioManager::OnSceneChange);
    SilentTap::onOtherTap.add(this, &AudioManager::PlayClick);
    if (std::exchange(_strCurSceneBGM, bgm) != bgm) LoadSceneSnd(bgm); // otherwise it is playing already

    dicAudioClip.clear();
    LoadAudioClip("UI",
                  {"UI_ButtonClick", "s_direct_item_combine_01", "s_direct_item_enchant_01", "s_direct_item_enchant_02",
                   "s_direct_item_fail_01", "s_direct_item_leveup_01", "s_direct_item_success_01", "s_ui_sliding_01",
                   "s_ui_itemappear_01", "s_ui_dragon_01", "s_ui_dragon_02", "s_ui_dragon_03"});
    LoadAudioClip("Item", {"1", "2", "3", "5", "6", "7", "8", "9", "10", "11", "12", "13", "14", "15", "16", "17",
                           "18"}); // there is no number 4
    LoadAudioClip("Quest", {"1", "2"});
}

void AudioManager::LoadAudioClip(const std::string& group, const std::vector<std::string>& names)
{
    // A clip that can't be loaded gets no entry, and PlayOneShot() then stays silent for its name.
    // "Quest" and "1" give "Sounds/UI/Quest/1.wav".
    for (const std::string& name : names)
        if (auto clip = ResourceManager::instance()->Load<AudioClip>(StringMng::Format(UISoundPathFormat, group, name)))
            dicAudioClip[group][name] = std::move(clip);
}

void AudioManager::updated()
{
    if (!Listener) SetListner(nullptr); // destroyed with its object
    // A fade that is requested during event mode waits here, and goes on when the mode ends.
    if (_eventMode)
        _curBgAudioSrc->volume = _BgmVolume();
    else
        SceneSndUpdate();
    mVoiceSource->volume = _VoiceVolume();
    mUISource->volume = _EffectVolume();
    // Entries can be destroyed with their scene. busVolume leaves the source's own volume as it
    // is.
    for (const auto& ambient : mAmbientSource)
        if (ambient) ambient->busVolume = _EffectVolume();
}

// ---- Music

void AudioManager::SceneSndUpdate()
{
    // The factor may exceed 1, which delays the audible part of a fade-out. If the music volume is
    // 0, the level is 0 at once and the change doesn't wait.
    auto level = [&] { return _BgmVolume() * std::clamp(fAudioFadeTime, 0.0f, 1.0f); };
    switch (curState) {
    case SndState::eFadeOut:
        if (level() <= 0) {
            curState = SndState::eNone;
            LoadSceneSnd(_strCurSceneBGM);
        } else {
            _curBgAudioSrc->volume = level();
            fAudioFadeTime -= fadeOutPerSecond * Time::step();
        }
        break;
    // Runs only at the start of the program, as the initial state. Later music begins at full
    // volume.
    case SndState::eFadeIn:
        _curBgAudioSrc->volume = level();
        if (fAudioFadeTime >= 1) curState = SndState::eNone;
        fAudioFadeTime += fadeInPerSecond * Time::step();
        break;
    case SndState::eNone: break;
    }
    if (curState != SndState::eNone) return;
    // Silent while loading: the faded music still runs in the source, and would otherwise be heard
    // again at full volume.
    _curBgAudioSrc->volume = loadingMusic_ ? 0 : _BgmVolume();
    // The music that plays once has ended. Its successor gets no successor of its own, so it
    // repeats.
    if (!nextMusic_.empty() && !loadingMusic_ && !_curBgAudioSrc->isPlaying())
        ChangeBGM(std::exchange(nextMusic_, ""), 0);
}

void AudioManager::LoadSceneSnd(const std::string& path)
{
    loadingMusic_ = true;
    // Loads may finish in any order. If requests 4 and 5 are under way, the clip of 4 finds
    // musicAskedFor_ at 5 and is dropped.
    ResourceManager::instance()->LoadAsync<AudioClip>(
        path, {this, [this, number = ++musicAskedFor_](const Held<AudioClip>& clip) {
                   if (number == musicAskedFor_) PlayMusic(clip);
               }});
}

/// Plays the loaded music. Null: the old music continues.
void AudioManager::PlayMusic(const Held<AudioClip>& clip)
{
    loadingMusic_ = false;
    if (!clip) return;
    _curBgAudioSrc->clip = clip;
    // Music with a successor must not repeat, since SceneSndUpdate() waits for the source to stop.
    _curBgAudioSrc->loop = nextMusic_.empty();
    _curBgAudioSrc->play();
}

void AudioManager::FadeOut(float factor)
{
    fAudioFadeTime = factor;
    curState = SndState::eFadeOut;
}

void AudioManager::ChangeBGM(const std::string& szBGM, float during, const std::string& next)
{
    // The path is read only when the fade ends, so another call during the fade just replaces the
    // target.
    _strCurSceneBGM = szBGM;
    nextMusic_ = next;
    FadeOut(during);
}

void AudioManager::OnSceneChange(const std::string& name)
{
    if (name == "Empty") return; // temporary scene while loading
    if (name == "characterselect") {
        _strCurSceneBGM = "Sounds/Musics/CharacterChoice.ogg";
    } else if (name == "InGame") {
        const int32_t id = GameData::Inst()->curZoneID;
        const _TABLE_ZONE* zone = TableManager::instance()->mTableZone.Find(id);
        // Without both paths, the former music stays selected. It still fades out and is loaded
        // again below.
        if (zone && !zone->szBGM1.empty() && !zone->szBGM2.empty())
            _strCurSceneBGM = Random::range(0, 2) == 0 ? zone->szBGM1 : zone->szBGM2;
        else if (zone)
            Log::information("mTableZone BGM Value is NONE !!, ZoneID = " + std::to_string(id));
    }

    // The list is rebuilt only here, so a source that appears later doesn't follow the effect
    // volume through it.
    mAmbientSource.clear();
    for (const auto& scene : Scenes::all()) {
        if (scene == object()->scene()) continue; // skip this manager's and the pool's sources
        for (const auto& root : scene->roots())
            for (const auto& source : root->getAllBelow<AudioSource>())
                if (source->clip && source->clip->name != "loading") mAmbientSource.push_back(source);
    }

    // Otherwise the successor chosen in the old scene would follow the new scene's music.
    nextMusic_.clear();
    _eventBGMPlay = false;
    constexpr float soon = 0.6f;
    FadeOut(soon);
}

void AudioManager::ChangeEventSnd(const std::string& szSndName, bool bEventStart)
{
    _eventMode = bEventStart;
    if (szSndName == "null") return;
    _eventBGMPlay = false;
    _strEventBGM = szSndName;
    // The factor 0 makes the next SceneSndUpdate() load the scene's music without a fade.
    if (!bEventStart) FadeOut(0);
}

void AudioManager::EventSndUpdate()
{
    // Can be called in every frame: the flag lets only the first call after ChangeEventSnd() or a
    // scene change load the music.
    if (std::exchange(_eventBGMPlay, true) || _strEventBGM.empty()) return;
    LoadSceneSnd(_strEventBGM);
}

void AudioManager::LoadDirectSceneSnd(const std::string& source)
{
    // Makes the results of pending loads outdated, so that they can't replace this music later.
    ++musicAskedFor_;
    const auto clip = std::dynamic_pointer_cast<AudioClip>(Assets::builtIn(source, &readAsset<AudioClip>));
    if (clip) _strCurSceneBGM = source;
    PlayMusic(clip);
}

// ---- Volumes

void AudioManager::ChangeVolume(int32_t type, float volume)
{
    // The new value is heard from the next updated() on. Unknown types are ignored.
    switch (type) {
    case Main: mMainVolume = volume; break;
    case Music: mBgmVolume = volume; break;
    case Voice: mVoiceVolume = volume; break;
    case Effect: mEffectVolume = volume; break;
    default: break;
    }
}

void AudioManager::MusicOnOff()
{
    _playMusic = !_playMusic;
    Sound::setVolume(_playMusic ? 0.5f : 0);
}

// ---- User interface and voices

void AudioManager::PlayOneShot(const std::string& clipType, const std::string& clipName)
{
    // Set before the lookup, so even an unknown name suppresses the click of this frame. The
    // specific sound must be requested before PlayClick() runs.
    heardAt_ = Time::frame();
    const auto group = dicAudioClip.find(clipType);
    if (group == dicAudioClip.end()) return;
    const auto clip = group->second.find(clipName);
    if (clip != group->second.end()) mUISource->playOneShot(clip->second);
}

void AudioManager::PlayClick()
{
    if (heardAt_ != Time::frame()) PlayOneShot("UI", "UI_ButtonClick");
}

void AudioManager::PlayMessage(int32_t nSex, int32_t nVoice, MSGSND message)
{
    // Sex 1, voice 2 and message 5 give "Sounds/UI/Message/1/2/5.wav".
    const std::string folder = StringMng::Format("Message/{0}/{1}", nSex, nVoice);
    ResourceManager::instance()->LoadAsync<AudioClip>(
        StringMng::Format(UISoundPathFormat, folder, +message),
        {this, [this](const Held<AudioClip>& clip) { mUISource->playOneShot(clip); }});
}

void AudioManager::PlayVoice(const std::string& szFullPath)
{
    ResourceManager::instance()->LoadAsync<AudioClip>(szFullPath, {this, [this](const Held<AudioClip>& clip) {
                                                                       if (!clip) return;
                                                                       mVoiceSource->clip = clip;
                                                                       mVoiceSource->play();
                                                                   }});
}

void AudioManager::StopVoice()
{
    mVoiceSource->stop();
    // IsClipLoaded() tests the clip, so stopping alone would not reset it.
    mVoiceSource->clip = nullptr;
}

// ---- Positional sounds

Ref<AudioSource> AudioManager::PlayOnce(const Held<AudioClip>& clip, const Ref<GameObject>& object,
                                        std::optional<float> volume, float pitch)
{
    // Destroys the whole object after the sound, so `object` must exist for this sound alone. The
    // caller starts playback after setting hasPlace. `clip` must not be null.
    const auto source = object->add<AudioSource>();
    source->clip = clip;
    source->volume = volume.value_or(_EffectVolume());
    source->pitch = pitch;
    // Pitch changes the duration: 2 seconds at pitch 0.5 take 4 seconds.
    CallAfter(clip->length() / pitch, {object, &GameObject::destroy});
    return source;
}

Ref<AudioSource> AudioManager::Play(const Held<AudioClip>& clip, const Ref<GameObject>& emitter,
                                    std::optional<float> volume, float pitch)
{
    if (!clip) return nullptr;
    const auto source =
        PlayOnce(clip, GameObject::create("Audio: " + clip->name, emitter ? emitter : object()), volume, pitch);
    source->hasPlace = bool(emitter);
    source->play();
    return source;
}

Ref<AudioSource> AudioManager::Play(const Held<AudioClip>& clip, Vec3 point, std::optional<float> volume, float pitch)
{
    if (!clip) return nullptr;
    const auto place = GameObject::create("Audio: " + clip->name);
    place->setWorldPosition(point);
    const auto source = PlayOnce(clip, place, volume, pitch);
    source->hasPlace = true;
    source->play();
    return source;
}

void AudioManager::Play(const std::string& szSound)
{
    ResourceManager::instance()->LoadAsync<AudioClip>(szSound,
                                                      {this, [this](const Held<AudioClip>& clip) { Play(clip); }});
}

void AudioManager::PlaySnd(const Held<AudioClip>& clip, const std::string& path, Vec3 position, int32_t _3dAudioSrc)
{
    // Random pitch, for variety.
    if (const auto source = PoolManager::instance()->PopAudioSource(clip, path, _3dAudioSrc))
        source->Play(_EffectVolume(), Random::range(0.92f, 1.08f), position);
}

void AudioManager::SetListner(const Ref<GameObject>& transform)
{
    // One listener is moved between parents. It is created again only after it was destroyed along
    // with a parent.
    if (!Listener) Listener = GameObject::create("Audio Listener", object())->add<AudioListener>();
    Listener->object()->setParent(transform ? transform : object(), false);
    Listener->object()->setPosition({});
}
