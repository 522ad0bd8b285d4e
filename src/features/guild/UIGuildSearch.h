#pragma once

#include "engine/ui/Input.h"
#include "engine/ui/Table.h"
#include "features/guild/UIGuildItem.h"

/// For who has no guild: those that there are.
class UIGuildSearch : public UIInternalBase
{
public:
    Template<UIGuildItem> uiGuildItem;
    Ref<Table> uiTable;
    Ref<Input> uiInput;
    Ref<Button> btnGuildSearch, btnUpdate, btnGuildCreate;
    Ref<Label> labelEmptyMsg;

    /// `actCreate` leads to where one founds a guild.
    void Open(Action actCreate);

    LAYOUT_FIELDS(uiGuildItem, uiTable, uiInput, btnGuildSearch, btnUpdate, btnGuildCreate, labelEmptyMsg)
    LAYOUT_HANDLERS(On(btnGuildSearch, OnGuildSearch), On(btnUpdate, OnUpdate), On(btnGuildCreate, OnGuildCreate),
                    On(uiInput, OnGuildSearch))

protected:
    void created() override;

private:
    /// By a part of their name. The action hears whether there are any.
    void RequestFindMunpa(const std::string& name, Callback<void(bool)> actionDone = {});
    void LoadAgain();
    void OnUpdate();
    void OnGuildSearch();
    void OnGuildCreate();

    Action _ActionCreate;
    std::string name_;  // that was looked for last
    int32_t asked_ = 0; // only the last answer counts
};
