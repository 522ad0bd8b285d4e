#pragma once

#include "features/growth/TitleAbility.h"
#include "features/growth/TitleIcon.h"
#include "ui/UIInternalBase.h"

/// Panel with the player's active title, and the total abilities of all titles.
class UITitleInfo : public UIInternalBase
{
public:
    Ref<TitleIcon> titleIcon;
    Opt<Label> labelNoTitle;
    Opt<Label> labelPower;
    Ref<TitleAbility> titleAbility;

    /// Shows the active title; none for an unknown id.
    void SetTitle(int32_t id);
    void UpdateData(bool updateAbility);

    LAYOUT_FIELDS(titleIcon, labelNoTitle, labelPower, titleAbility)

protected:
    void created() override;
};
