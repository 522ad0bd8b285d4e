#pragma once

#include "core/SingletonBase.h"

#include <string>

/// The developer's console.
class DevelopManager : public SingletonBase<DevelopManager>
{
public:
    std::string szDevCommand; // without the "/"
};
