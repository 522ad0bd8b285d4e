/*
 * Holds 25 mark icons; created() connects them to OnSelectMark(), which sends the chosen mark.
 */
#pragma once

#include "features/guild/UIGuildIcon.h"
#include "features/guild/UIGuildMenu.h"

#include <array>

/// Dialog for changing the guild mark.
class UIGuildMenu3 : public UIGuildMenu
{
public:
    std::array<Ref<UIGuildIcon>, 25> objMark;

    LAYOUT_FIELDS(objMark)

protected:
    void created() override;

private:
    void OnSelectMark(const std::string& mark);
};
