#pragma once

#include "engine/Callback.h"
#include "net/protocol/Enums.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// The kinds of dungeons for parties.
class InterPartyDungeonList : public NGUIBehaviour
{
public:
    // ---- For all kinds of zones; other kinds are always open, and have no window
    static bool CheckDungeonLimit(eZONETYPE type, bool showMessage);
    /// The player can go there today, and has rewards left.
    static bool EnableDungeonEnter(eZONETYPE type);
    /// Calls it with each kind that the player can enter.
    static void CheckDungeon(const Callback<void(eZONETYPE)>& callback);
    /// Whether there is one.
    static void CheckBadgePath(Callback<void(bool)> actionResult);
    static NGType GetNGUIType(eZONETYPE type);

    /// Says why not when it is locked. In a dungeon nothing opens.
    void OpenPartyDungeonUI(eZONETYPE type);

    void CheckNewContent(bool update) override;
    void OnOpen() override;
    void OnClose(bool bBack) override;
    void UpdateRubyGold() override;

    Ref<UITitlebar> uiTitlebar;

    LAYOUT_FIELDS(uiTitlebar)

protected:
    void started() override;
};
