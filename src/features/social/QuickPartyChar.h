#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Sprite.h"

struct _CREATURE_PC;

/// Somebody of the party beside the quests.
class QuickPartyChar : public Component
{
public:
    Ref<Sprite> _img; // the class
    Ref<Label> _level;
    Ref<ProgressBar> _hp, _mp;
    Ref<Label> _name;
    Ref<GameObject> _block; // lies over who is out of reach
    Ref<Label> labelPlace;  // instead of how he is
    Ref<Button> btnFollow;  // says that a touch leads there

    void SetData(const _CREATURE_PC& PCInfo);
    /// Empty: he is here.
    void SetPlace(const std::string& place);
    /// True when that has changed.
    bool ShowWay(bool canFollow);
    void Clear() { object()->setActive(false); }
    /// To where he is.
    void OnClick();

    LAYOUT_FIELDS(_img, _level, _hp, _mp, _name, _block, labelPlace, btnFollow)
    LAYOUT_HANDLERS(OnClick, On(btnFollow, OnClick))

private:
    uint32_t playerID_ = 0;
};
