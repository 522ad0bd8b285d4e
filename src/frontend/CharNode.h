#pragma once

#include "engine/DateTime.h"
#include "engine/text/UserText.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"

/// List item of a character, with the name of its server.
class CharNode : public Component
{
public:
    using Listener = Callback<void(int32_t serverid, uint32_t playerid)>;

    Opt<Label> labelServerName;
    Opt<Label> labelNickName;
    Opt<Sprite> spriteClass;
    Opt<Label> labelLevel;
    Opt<Label> labelConnect; // whether the character is playable, or the time until its deletion

    int32_t _serverid = 0;
    uint32_t _playerid = 0;
    Listener _OnClickCallback;
    bool _delete = false; // waits for its deletion

    void SetNode(int32_t serverid, int32_t wclass, int32_t level, uint32_t playerid, const UserText& nickname,
                 int32_t state, Listener action, DateTime deletion);
    /// Returns the name of the server `id`, or an empty text if the server is unknown.
    static UserText serverIDtoName(int32_t id);
    void OnClick();

    LAYOUT_FIELDS(labelServerName, labelNickName, spriteClass, labelLevel, labelConnect)
    LAYOUT_HANDLERS(OnClick)
};
