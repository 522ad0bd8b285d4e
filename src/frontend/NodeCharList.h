#pragma once

#include "engine/Callback.h"
#include "engine/DateTime.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "ui/TweenStarter.h"

class SelectBuildChar;

/// List item of a character on the selected server, or of a free slot.
class NodeCharList : public Component
{
public:
    using Listener = Callback<void(uint32_t playerid, bool deleting)>;

    Opt<GameObject> goSelect; // visible while selected
    Opt<TweenStarter> tweenStarter;
    Opt<GameObject> goEmpty, goInfo;
    Opt<Sprite> spriteClass1, spriteClass2; // face, emblem
    Opt<Label> labelName, labelLevel;
    Opt<Label> labelDelete; // time until the deletion

    uint32_t index = 0; // player id; 0: free slot

    void SetNode(const SelectBuildChar& player, int32_t state, DateTime deletion, Listener click);
    void Clear();
    void Select(bool on);
    void OnClick();

    LAYOUT_FIELDS(goSelect, tweenStarter, goEmpty, goInfo, spriteClass1, spriteClass2, labelName, labelLevel,
                  labelDelete)
    LAYOUT_HANDLERS(OnClick)

private:
    bool _delete = false; // waits for its deletion
    Listener callback;
};
