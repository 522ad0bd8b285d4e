#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Grid.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TweenScale.h"
#include "ui/BadgeItem.h"
#include "ui/NGUIBehaviour.h"

#include <array>

/// Entry of the submenu.
class SubMenuIcon : public Button
{
public:
    Ref<Sprite> spriteIcon;
    Ref<GameObject> goLock; // the content is locked
    Ref<BadgeItem> badge;   // new content
    int32_t contentLimit = 0;

    LAYOUT_FIELDS(spriteIcon, goLock, badge)
};

/// Submenu of the HUD, with buttons that open windows.
class InterMainSubMenu : public NGUIBehaviour
{
public:
    std::array<Ref<Grid>, 5> uiRows;
    Template<SubMenuIcon> baseIcon;
    Ref<TweenScale> anim; // opening animation

    /// Opens a window that has a button in the submenu, without opening the submenu. Does nothing while a tutorial expects
    /// another action.
    static void Take(NGType page);

    void OnOpen() override;
    /// Closes the menu. During the opening animation, completes the animation instead.
    void OnClose(bool bBack) override;
    void UpdateLanguage() override;

    LAYOUT_FIELDS(uiRows, baseIcon, anim)

protected:
    void created() override;
    void enabled() override;
};
