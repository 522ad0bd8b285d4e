#pragma once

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

    void SetData(const _CREATURE_PC& PCInfo);
    /// Empty: he is here.
    void SetPlace(const std::string& zone);
    void Clear() { object()->setActive(false); }
    /// To where he is.
    void OnClick();

    LAYOUT_FIELDS(_img, _level, _hp, _mp, _name, _block, labelPlace)
    LAYOUT_HANDLERS(OnClick)

private:
    uint32_t playerID_ = 0;
};
