/*
 * Offers one static call, which takes a language name and reaches UNBUILT().
 */
#pragma once

#include "engine/Unbuilt.h"

#include <string>

/// The settings.
class InterSetting
{
public:
    static void ChangeLanguage(const std::string& languageName) { UNBUILT(); }
};
