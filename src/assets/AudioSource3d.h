#pragma once

#include "engine/Sound.h"

/// A source of the pool's that plays one sound at a place, and then goes back there.
class AudioSource3d : public Component
{
public:
    Ref<AudioSource> _source;
    Held<AudioClip> _clip;
    std::string _path; // of the clip
    int32_t _id = 0;   // which kind of source it is

    void Play(float volume, float pitch, Vec3 position);
    void ReturnAudioSource();

    LAYOUT_FIELDS(_source)
};
