#pragma once

#include "engine/Layout.h"

#include <string>
#include <vector>

/// An effect that a movement fires.
struct TriggerFx
{
    std::string _fxPath;
    float _Scale = 1;           // 0: as it is
    bool _useTargetPos = false; // on those who are hit, in the place of the one who moves
    std::string _slotName;      // the bone that it is on; "None": the model itself
    Vec3 _offset, _rotation;
    float _duration = 0;    // seconds; 0: one
    bool _childadd = false; // it follows
    bool _trail = false;    // it begins at _bonePos from where the model stands
    Vec3 _bonePos;
    bool _keepMemory = false;

    FIELDS(_fxPath, _Scale, _useTargetPos, _slotName, _offset, _rotation, _duration, _childadd, _trail, _bonePos,
           _keepMemory)
};

/// One that somebody can replace by what he has bought.
struct TriggerEXFx : TriggerFx
{
    int32_t _statusValue = 0; // 100: the smoke behind a runner

    FIELDS(_statusValue)
};

struct TriggerSnd
{
    std::string _sndPath;
    bool _gender = false; // men and women have one of their own
    std::string _malePath, _femalePath;

    FIELDS(_sndPath, _gender, _malePath, _femalePath)
};

/// A blow lands.
struct TriggerHit
{
    bool _firstHit = false;

    FIELDS(_firstHit)
};

struct TriggerShake
{
    bool _bossNPC = false; // everybody feels it, not only who strikes
    int32_t _intensity = 0;

    FIELDS(_bossNPC, _intensity)
};

/// An attack begins.
struct TriggerInfo
{
    float _AniLength = 0; // seconds
    int32_t _HitCount = 0;
    float _BlendTime = 0; // seconds until the next attack may begin, at normal speed; 0: _AniLength, at any

    FIELDS(_AniLength, _HitCount, _BlendTime)
};

/// What a movement tells at one of its moments.
struct TREventData
{
    std::vector<TriggerFx> _fxList;
    std::vector<TriggerSnd> _sndList;
    std::vector<TriggerHit> _hitList;
    std::vector<TriggerShake> _shakeList;
    std::vector<TriggerInfo> _infoList;
    std::vector<TriggerEXFx> _exfxList;
    int32_t _animationType = 0; // 1: an attack, whose effects players can switch off

    FIELDS(_fxList, _sndList, _hitList, _shakeList, _infoList, _exfxList, _animationType)
};
