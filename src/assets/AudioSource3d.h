#pragma once

#include "engine/Sound.h"

/// Pooled audio source that plays a positional sound, and then returns to the pool.
class AudioSource3d : public Component
{
public:
    Ref<AudioSource> _source;
    Held<AudioClip> _clip;
    std::string _path; // of _clip
    int32_t _id = 0;   // kind of source

    void Play(float volume, float pitch, Vec3 position);
    void ReturnAudioSource();

    LAYOUT_FIELDS(_source)
};
