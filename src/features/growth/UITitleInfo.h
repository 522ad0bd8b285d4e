#pragma once

#include "features/growth/TitleAbility.h"
#include "features/growth/TitleIcon.h"
#include "ui/UIInternalBase.h"

/// The title that the player wears, and what his titles do for him.
class UITitleInfo : public UIInternalBase
{
public:
    Ref<TitleIcon> titleIcon;
    Opt<Label> labelNoTitle;
    Opt<Label> labelPower;
    Ref<TitleAbility> titleAbility;

    /// None for an id that there is not.
    void SetTitle(int32_t id);
    void UpdateData(bool updateAbility);

    LAYOUT_FIELDS(titleIcon, labelNoTitle, labelPower, titleAbility)

protected:
    void created() override;
};
