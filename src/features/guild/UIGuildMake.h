/*
 * Binds the widgets of the guild creation form to its handlers. The player enters two texts, sets
 * a toggle and chooses among 25 mark icons, and the create button leads to onGuildCreate();
 * OnChangeInputContents() is registered without a button of its own.
 */
#pragma once

#include "engine/ui/Input.h"
#include "engine/ui/Toggle.h"
#include "features/guild/UIGuildIcon.h"

#include <array>

/// Panel for creating a guild.
class UIGuildMake : public UIInternalBase
{
public:
    Ref<Sprite> sprite; // selected mark
    Ref<Input> inputName, inputContents;
    Ref<Label> labelCount; // character count
    Ref<Toggle> uiToggle;  // open to all players
    std::array<Ref<UIGuildIcon>, 25> objMark;
    Ref<Label> labelGold;
    Ref<Button> btnCreate;

    LAYOUT_FIELDS(sprite, inputName, inputContents, labelCount, uiToggle, objMark, labelGold, btnCreate)
    LAYOUT_HANDLERS(On(btnCreate, onGuildCreate), OnChangeInputContents)

protected:
    void created() override;
    void Opening() override;

private:
    void SetData();
    void OnChangeInputContents();
    void OnSelectMark(const std::string& mark);
    void onGuildCreate();
    void RegistMunpa();
};
