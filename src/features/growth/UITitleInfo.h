#pragma once

#include "features/growth/TitleAbility.h"
#include "features/growth/TitleIcon.h"
#include "ui/UIInternalBase.h"

/// Panel with the title that the player wears, and the total abilities of all activated titles.
class UITitleInfo : public UIInternalBase
{
public:
    Ref<TitleIcon> titleIcon;
    Opt<Label> labelNoTitle;
    Opt<Label> labelPower;
    Ref<TitleAbility> titleAbility;

    /// Shows the title `id` as the one that the player wears. For 0 or an unknown `id`, shows that the player wears no title.
    void SetTitle(int32_t id);
    void UpdateData(bool updateAbility);

    LAYOUT_FIELDS(titleIcon, labelNoTitle, labelPower, titleAbility)

protected:
    void created() override;
};
