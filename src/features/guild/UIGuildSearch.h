#pragma once

#include "engine/ui/Input.h"
#include "engine/ui/Table.h"
#include "features/guild/UIGuildItem.h"

/// Guild search, for players without a guild.
class UIGuildSearch : public UIInternalBase
{
public:
    Template<UIGuildItem> uiGuildItem;
    Ref<Table> uiTable;
    Ref<Input> uiInput;
    Ref<Button> btnGuildSearch, btnUpdate, btnGuildCreate;
    Ref<Label> labelEmptyMsg;

    /// Opens the search. `actCreate` opens the panel for creating a guild.
    void Open(Action actCreate);

    LAYOUT_FIELDS(uiGuildItem, uiTable, uiInput, btnGuildSearch, btnUpdate, btnGuildCreate, labelEmptyMsg)
    LAYOUT_HANDLERS(On(btnGuildSearch, OnGuildSearch), On(btnUpdate, OnUpdate), On(btnGuildCreate, OnGuildCreate),
                    On(uiInput, OnGuildSearch))

protected:
    void created() override;

private:
    /// Searches guilds by a part of their name. `actionDone` receives whether any were found, unless the request fails or a
    /// newer one replaces it.
    void RequestFindMunpa(const std::string& name, Callback<void(bool)> actionDone = {});
    void LoadAgain();
    void OnUpdate();
    void OnGuildSearch();
    void OnGuildCreate();

    Action _ActionCreate;
    std::string name_;  // last search text
    int32_t asked_ = 0; // number of the last request; earlier replies are ignored
};
