#pragma once

#include "core/SingletonBase.h"
#include "engine/DateTime.h"
#include "engine/Unbuilt.h"

#include <memory>

struct _USER_DATA;

/// The state of the current login.
class GameData : public SingletonBase<GameData>
{
public:
    int32_t dwServiceStep = 0;
    std::shared_ptr<_USER_DATA> _UserData;

    DateTime GetServerDateTimeNow() { UNBUILT(); }
};
