#pragma once

#include "core/MonoSingleton.h"
#include "engine/Enum.h"
#include "engine/Sound.h"

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Voice messages. The value is the number of the sound file.
ENUM(MSGSND, int32_t, NONE, PARTY_NOT, PARTY_LEAVE_I, PARTY_BREAK1, PARTY_BREAK2, PARTY_LEAVE_WHO, PARTY_GETOUT,
     PARTY_WAIT, PARTY_DIST, PARTY_LEVEL, PARTY_CENCEL, TRANS_DIST, TRANS_WAIT, TRANS_REQ, TRANS_WEIG_WHO, TRANS_WEIG_I,
     ITEM_GOOD1, ITEM_GOOD2, ITEM_GOOD3, ITEM_BAD1, ITEM_BAD2, ITEM_BAD3, MUGONG_MP, ACT_GET_WEIG, ACT_GET_DIST,
     ACT_GET_PRIO, ACT_BUY_WEIG, ACT_BUY_MONEY, ACT_BUY_SPACE, ACT_KEEP_SPACE, ACT_TAKE_MONEY, ACT_TAKE_WEIG,
     ACT_TAKE_SPACE, LEVEL_UP, JOB_UP, EMO1, EMO2, EMO3, EMO4, GREET, MAX)

/// Audio playback of the game: scene music, user interface sounds, voices, positional sounds.
class AudioManager : public MonoSingleton<AudioManager>
{
public:
    /// Plays `bgm` unless it is already playing, preloads the user interface sounds, and subscribes to scene changes.
    void Setup(const std::string& bgm);

    // ---- Music
    /// Path of the last selected background music. Event music does not change it.
    const std::string& strCurSceneBGM = _strCurSceneBGM;
    /// Fades out the current music, then plays `szBGM`. `during`: volume factor at the start of the fade. 0 changes the music
    /// without a fade, 0.6 is a short fade, and 3 first keeps the full volume for about a second. `next`: music to play after
    /// `szBGM` has ended; if empty, `szBGM` repeats.
    void ChangeBGM(const std::string& szBGM, float during, const std::string& next = "");
    void OnSceneChange(const std::string& name);
    /// Starts or ends event mode. At the start, `szSndName` selects the music that EventSndUpdate() plays; the end returns to
    /// the scene's music. With "null", changes only the mode.
    void ChangeEventSnd(const std::string& szSndName, bool bEventStart);
    void EventSndUpdate();
    /// Plays music that is included in the program.
    void LoadDirectSceneSnd(const std::string& source);

    // ---- Volumes from 0 to 1. Main is the master volume.
    enum Volume { Main = 1, Music, Voice, Effect };
    void ChangeVolume(int32_t type, float volume);
    float _BgmVolume() const { return mMainVolume * mBgmVolume; }
    float _VoiceVolume() const { return mMainVolume * mVoiceVolume; }
    float _EffectVolume() const { return mMainVolume * mEffectVolume; }
    /// Mutes all sounds, or unmutes them at half volume.
    void MusicOnOff();

    // ---- User interface sounds
    /// Plays a preloaded sound by group and name: "UI", "UI_ButtonClick".
    void PlayOneShot(const std::string& clipType, const std::string& clipName);
    /// Plays the click sound, unless PlayOneShot() was already called in this frame.
    void PlayClick();
    void PlayMessage(int32_t nSex, int32_t nVoice, MSGSND message);
    void PlayItemUseSound(int32_t) {} // items have no sounds

    // ---- Voices, one at a time
    void PlayVoice(const std::string& szFullPath);
    void PlayVoice(const std::string& szFolder, const std::string& szVoice) { PlayVoice(szFolder + szVoice); }
    void StopVoice();
    bool IsClipLoaded() const { return mVoiceSource->clip != nullptr; }
    bool IsPlayingVoice() const { return mVoiceSource->isPlaying(); }

    // ---- One-shot sounds: not positional, attached to an object, or at a point. Default volume: that of effects.
    Ref<AudioSource> Play(const Held<AudioClip>& clip, const Ref<GameObject>& emitter = {},
                          std::optional<float> volume = {}, float pitch = 1);
    Ref<AudioSource> Play(const Held<AudioClip>& clip, Vec3 point, std::optional<float> volume = {}, float pitch = 1);
    void Play(const std::string& szSound);
    /// Plays a positional sound with a pooled source. `_3dAudioSrc`: 0 for the normal range, 1 for
    /// a wider range, 2 for a short range.
    void PlaySnd(const Held<AudioClip>& clip, const std::string& path, Vec3 position, int32_t _3dAudioSrc);

    /// Attaches the audio listener to an object. Null: to the object of the AudioManager.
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

    std::vector<Ref<AudioSource>> mAmbientSource; // ambient sounds of the scenes
    Ref<AudioSource> _curBgAudioSrc, mUISource, mVoiceSource;
    Ref<AudioListener> Listener;
    std::map<std::string, std::map<std::string, Held<AudioClip>>> dicAudioClip; // by group and name

    std::string _strCurSceneBGM, _strEventBGM;
    bool _eventMode = false;
    bool _eventBGMPlay = false;
    bool _playMusic = true;
    bool loadingMusic_ = false; // the old music has faded out
    int musicAskedFor_ = 0;     // number of requests; only the last one plays
    std::string nextMusic_;     // follows music that plays once
    uint64_t heardAt_ = 0;      // frame of the last user interface sound
    SndState curState = SndState::eFadeIn;
    float fAudioFadeTime = 0; // fade factor of the music's volume

    float mMainVolume = 1, mBgmVolume = 0.5f, mVoiceVolume = 0.5f, mEffectVolume = 0.5f;
};
