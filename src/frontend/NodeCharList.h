#pragma once

#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/TweenStarter.h"

class SelectBuildChar;

/// A character in the list of those on the chosen server, or a free place.
class NodeCharList : public Component
{
public:
    using Listener = Callback<void(uint32_t playerid, bool deleting)>;

    Opt<GameObject> goSelect; // shows while it is selected
    Opt<TweenStarter> tweenStarter;
    Opt<GameObject> goEmpty, goInfo;
    Opt<Sprite> spriteClass1, spriteClass2; // a face, an emblem
    Opt<Label> labelName, labelLevel;
    Opt<Label> labelDelete; // how long it still exists

    uint32_t index = 0; // the player id; 0: a free place

    void SetNode(const SelectBuildChar& player, int32_t state, DateTime deletion, Listener click);
    void Clear();
    void Select(bool on);
    void OnClick();

    LAYOUT_FIELDS(goSelect, tweenStarter, goEmpty, goInfo, spriteClass1, spriteClass2, labelName, labelLevel,
                  labelDelete)
    LAYOUT_HANDLERS(OnClick)

private:
    bool _delete = false; // it waits for that
    Listener callback;
};
