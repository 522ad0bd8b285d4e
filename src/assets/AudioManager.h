#pragma once

#include "core/MonoSingleton.h"
#include "engine/Enum.h"
#include "engine/Sound.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The sounds that the player is warned and greeted with, by their file's number.
ENUM(MSGSND, int32_t, NONE, PARTY_NOT, PARTY_LEAVE_I, PARTY_BREAK1, PARTY_BREAK2, PARTY_LEAVE_WHO, PARTY_GETOUT,
     PARTY_WAIT, PARTY_DIST, PARTY_LEVEL, PARTY_CENCEL, TRANS_DIST, TRANS_WAIT, TRANS_REQ, TRANS_WEIG_WHO, TRANS_WEIG_I,
     ITEM_GOOD1, ITEM_GOOD2, ITEM_GOOD3, ITEM_BAD1, ITEM_BAD2, ITEM_BAD3, MUGONG_MP, ACT_GET_WEIG, ACT_GET_DIST,
     ACT_GET_PRIO, ACT_BUY_WEIG, ACT_BUY_MONEY, ACT_BUY_SPACE, ACT_KEEP_SPACE, ACT_TAKE_MONEY, ACT_TAKE_WEIG,
     ACT_TAKE_SPACE, LEVEL_UP, JOB_UP, EMO1, EMO2, EMO3, EMO4, GREET, MAX)

/// All that the player hears: music that fades from scene to scene, sounds of the interface, voices, sounds at places.
class AudioManager : public MonoSingleton<AudioManager>
{
public:
    /// Starts the music, and from then on follows the scenes; loads the sounds of the interface.
    void Setup(const std::string& bgm);

    // ---- Music
    /// Of the scene; to come back to it later.
    const std::string& strCurSceneBGM = _strCurSceneBGM;
    /// The old music fades out, from so many times its volume: 0.6 is quick, 3 lets it play on for a second.
    /// With a next one, the new music plays once.
    void ChangeBGM(const std::string& szBGM, float during, const std::string& next = "");
    void OnSceneChange(const std::string& name);
    /// Other music for the time of an event. EventSndUpdate() starts it; "null" changes nothing but the mode.
    void ChangeEventSnd(const std::string& szSndName, bool bEventStart);
    void EventSndUpdate();
    /// One that comes with the program.
    void LoadDirectSceneSnd(const std::string& source);

    // ---- Volumes from 0 to 1. The first is that of everything.
    enum Volume { Main = 1, Music, Voice, Effect };
    void ChangeVolume(int32_t type, float volume);
    float _BgmVolume() const { return mMainVolume * mBgmVolume; }
    float _VoiceVolume() const { return mMainVolume * mVoiceVolume; }
    float _EffectVolume() const { return mMainVolume * mEffectVolume; }
    /// Silences everything, or ends that.
    void MusicOnOff();

    // ---- Sounds of the interface
    /// One of those that are loaded at the start: "UI" and "UI_ButtonClick".
    void PlayOneShot(const std::string& clipType, const std::string& clipName);
    /// The click of what is pressed, unless something else is heard of it at once.
    void PlayClick();
    void PlayMessage(int32_t nSex, int32_t nVoice, MSGSND message);
    void PlayItemUseSound(int32_t) {} // items have none

    // ---- One voice at a time
    void PlayVoice(const std::string& szFullPath);
    void PlayVoice(const std::string& szFolder, const std::string& szVoice) { PlayVoice(szFolder + szVoice); }
    void StopVoice();
    bool IsClipLoaded() const { return mVoiceSource->clip != nullptr; }
    bool IsPlayingVoice() const { return mVoiceSource->isPlaying(); }

    // ---- Sounds that are played once: everywhere alike, at an object that may move, or at a point. Without a volume
    // they have that of effects.
    Ref<AudioSource> Play(const Held<AudioClip>& clip, const Ref<GameObject>& emitter = {},
                          std::optional<float> volume = {}, float pitch = 1);
    Ref<AudioSource> Play(const Held<AudioClip>& clip, Vec3 point, std::optional<float> volume = {}, float pitch = 1);
    void Play(const std::string& szSound);
    /// With a source of the pool's, of one of its two kinds.
    void PlaySnd(const Held<AudioClip>& clip, const std::string& path, Vec3 position, int32_t _3dAudioSrc);

    /// The place from which the game is heard moves with this object; without one, it does not.
    void SetListner(const Ref<GameObject>& transform);

protected:
    void Initializations() override;
    void updated() override;

private:
    enum class SndState { eFadeIn, eFadeOut, eNone };

    void FadeOut(float factor);
    void SceneSndUpdate();
    void LoadSceneSnd(const std::string& path);
    void PlayMusic(const Held<AudioClip>& clip);
    void LoadAudioClip(const std::string& group, const std::vector<std::string>& names);
    Ref<AudioSource> PlayOnce(const Held<AudioClip>& clip, const Ref<GameObject>& object, std::optional<float> volume,
                              float pitch);

    std::vector<Ref<AudioSource>> mAmbientSource; // placed in the scenes
    Ref<AudioSource> _curBgAudioSrc, mUISource, mVoiceSource;
    Ref<AudioListener> Listener;
    std::map<std::string, std::map<std::string, Held<AudioClip>>> dicAudioClip; // by group and name

    std::string _strCurSceneBGM, _strEventBGM;
    bool _eventMode = false;
    bool _eventBGMPlay = false;
    bool _playMusic = true;
    bool loadingMusic_ = false; // the old one has faded out
    int musicAskedFor_ = 0;     // how many, so far: the last one plays
    std::string nextMusic_;     // after the one that plays once
    uint64_t heardAt_ = 0;      // the frame of the last sound of the interface
    SndState curState = SndState::eFadeIn;
    float fAudioFadeTime = 0; // how much of its volume the music has

    float mMainVolume = 1, mBgmVolume = 0.5f, mVoiceVolume = 0.5f, mEffectVolume = 0.5f;
};
