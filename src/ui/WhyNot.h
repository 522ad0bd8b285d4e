#pragma once

#include "engine/ui/Button.h"

/// For buttons whose player may wonder why they are off: a touch on one says it. Without a reason it works.
///
///     EnableUnless(btnStart, points < cost ? Localization::text("NoPoints") : "");
void EnableUnless(const Ref<Button>& button, const std::string& whyNot);
