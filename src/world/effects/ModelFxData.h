#pragma once

#include "engine/Asset.h"
#include "engine/Layout.h"

/// Effect that belongs to the model of a creature.
struct ModelFxInfo
{
    std::string _fxPath;
    std::string _BoneName; // bone that the effect is attached to
    Vec3 _Position, _Rotation;
    float _Scale = 1;
    int32_t _type = 0;       // 0: always visible; others: while the creature casts a skill
    int32_t _castingNum = 0; // nChannelingType of the skill
    int32_t _lifeTime = 0;   // seconds
    bool _keepMemory = false;
    bool _rotationLock = false; // the creature does not turn during the cast

    FIELDS(_fxPath, _BoneName, _Position, _Rotation, _Scale, _type, _castingNum, _lifeTime, _keepMemory, _rotationLock)
};

/// Effects that belong to a model, from the file beside the model.
class ModelFxData : public Asset
{
public:
    static Held<ModelFxData> from(const AssetFiles& files, const std::string& path);

    std::vector<ModelFxInfo> listModelfxInfo;
    FIELDS(listModelfxInfo)
};
