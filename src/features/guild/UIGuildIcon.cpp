/*
 * Fills icons with guild marks and keeps the callback for a tap.
 */
#include "features/guild/UIGuildIcon.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/guild/InterGuild.h"

namespace
{
PART("UI/Parts/UIGuildIcon.json", UIGuildIcon)
}

void UIGuildIcon::SetData(const std::string& mark, Callback<void(const std::string&)> callbackClick)
{
    InterGuild::SetSprite(sprite, mark);
    _callbackClick = std::move(callbackClick);
}

void UIGuildIcon::SetMarks(std::span<const Ref<UIGuildIcon>> icons,
                           const Callback<void(const std::string&)>& callbackClick)
{
    int number = 0;
    // The number rises before use, so names start at 01: the third icon gets "Icon_GM_03". The
    // order of the icons therefore decides their marks.
    for (const auto& icon : icons) icon->SetData(StringMng::Format("Icon_GM_{0:00}", ++number), callbackClick);
}
