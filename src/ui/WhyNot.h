#pragma once

#include "engine/ui/Button.h"

/// Enables a button if `whyNot` is empty; otherwise disables it, and a click shows the reason:
///
///     EnableUnless(btnStart, points < cost ? Localization::text("NoPoints") : "");
void EnableUnless(const Ref<Button>& button, const std::string& whyNot);
