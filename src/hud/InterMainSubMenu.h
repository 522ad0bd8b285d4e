#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenScale.h"
#include "ui/BadgeItem.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// One of the ways that start in the sub menu.
class SubMenuIcon : public Button
{
public:
    Ref<Sprite> spriteIcon;
    Ref<GameObject> goLock; // it is not open to the player yet
    Ref<BadgeItem> badge;   // there is something new
    int32_t contentLimit = 0;

    LAYOUT_FIELDS(spriteIcon, goLock, badge)
};

/// All that there is to open in the field.
class InterMainSubMenu : public NGUIBehaviour
{
public:
    std::array<Ref<Grid>, 5> uiRows;
    Template<SubMenuIcon> baseIcon;
    Ref<TweenScale> anim; // plays each time that it shows

    /// Opens one of its pages for a key, without the menu. Nothing happens while a lesson leads elsewhere.
    static void Take(NGType page);

    void OnOpen() override;
    /// While it still opens, that only hurries.
    void OnClose(bool bBack) override;
    void UpdateLanguage() override;

    LAYOUT_FIELDS(uiRows, baseIcon, anim)

protected:
    void created() override;
    void enabled() override;
};
