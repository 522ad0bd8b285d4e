#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

struct _CREATURE_PC;

/// Party member in the quest tracker.
class QuickPartyChar : public Component
{
public:
    Ref<Sprite> _img; // class
    Ref<Label> _level;
    Ref<ProgressBar> _hp, _mp;
    Ref<Label> _name;
    Ref<GameObject> _block; // covers a member out of range
    Ref<Label> labelPlace;  // replaces the health bars of a member elsewhere
    Ref<Button> btnFollow;  // shown if a tap leads to the member

    void SetData(const _CREATURE_PC& PCInfo);
    /// Shows `place` instead of the health and mana bars, or the bars if `place` is empty.
    void SetPlace(const std::string& place);
    /// Shows or hides the follow button. True if it has changed.
    bool ShowWay(bool canFollow);
    void Clear() { object()->setActive(false); }
    /// Travels to the member.
    void OnClick();

    LAYOUT_FIELDS(_img, _level, _hp, _mp, _name, _block, labelPlace, btnFollow)
    LAYOUT_HANDLERS(OnClick, On(btnFollow, OnClick))

private:
    uint32_t playerID_ = 0;
};
