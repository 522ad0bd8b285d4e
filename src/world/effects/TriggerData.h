#pragma once

#include "engine/Layout.h"

#include <string>
#include <vector>

/// Effect that an animation event triggers.
struct TriggerFx
{
    std::string _fxPath;
    float _Scale = 1;           // 0: unchanged
    bool _useTargetPos = false; // on the targets of the hit
    std::string _slotName;      // bone; "None": the model itself
    Vec3 _offset, _rotation;
    float _duration = 0;    // seconds; 0: one
    bool _childadd = false; // follows the model
    bool _trail = false;    // starts at `_bonePos`, relative to the model
    Vec3 _bonePos;
    bool _keepMemory = false;

    FIELDS(_fxPath, _Scale, _useTargetPos, _slotName, _offset, _rotation, _duration, _childadd, _trail, _bonePos,
           _keepMemory)
};

/// Effect that players can replace by a purchased one.
struct TriggerEXFx : TriggerFx
{
    int32_t _statusValue = 0; // 100: smoke while running

    FIELDS(_statusValue)
};

struct TriggerSnd
{
    std::string _sndPath;
    bool _gender = false; // has a male and a female version
    std::string _malePath, _femalePath;
    bool _isStep = false; // footfall, which is heard only nearby

    FIELDS(_sndPath, _gender, _malePath, _femalePath, _isStep)
};

/// Hit of an attack.
struct TriggerHit
{
    bool _firstHit = false;

    FIELDS(_firstHit)
};

struct TriggerShake
{
    bool _bossNPC = false; // for all players, not only for the attacker
    int32_t _intensity = 0;

    FIELDS(_bossNPC, _intensity)
};

/// Start of an attack.
struct TriggerInfo
{
    float _AniLength = 0; // seconds
    int32_t _HitCount = 0;
    float _BlendTime = 0; // seconds until the next attack can begin, at normal speed; 0: _AniLength, at any speed

    FIELDS(_AniLength, _HitCount, _BlendTime)
};

/// Actions that an animation event triggers, such as effects, sounds and hits.
struct TREventData
{
    std::vector<TriggerFx> _fxList;
    std::vector<TriggerSnd> _sndList;
    std::vector<TriggerHit> _hitList;
    std::vector<TriggerShake> _shakeList;
    std::vector<TriggerInfo> _infoList;
    std::vector<TriggerEXFx> _exfxList;
    int32_t _animationType = 0; // 1: an attack, whose effects can be switched off

    FIELDS(_fxList, _sndList, _hitList, _shakeList, _infoList, _exfxList, _animationType)
};
