#pragma once

#include "engine/ui/Input.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/NGUIBehaviour.h"

/// For developers: a line for commands, and the SROptions. It is no window of the registry.
class OptionsPanel : public NGUIBehaviour
{
public:
    /// One option: of its three controls, one shows.
    class Item : public Component
    {
    public:
        Ref<Label> labelName;
        Ref<Input> inputValue;
        Ref<Toggle> toggleOn;
        Ref<Button> btnRun;

        LAYOUT_FIELDS(labelName, inputValue, toggleOn, btnRun)
    };

    Ref<Input> inputCommand;
    Ref<Label> labelInfo;
    Ref<Table> tableOptions;
    Template<Label> baseCategory;
    Template<Item> baseItem;

    /// Opens it, or closes it.
    static void Switch();
    void OnCommand();
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(inputCommand, labelInfo, tableOptions, baseCategory, baseItem)
    LAYOUT_HANDLERS(On(inputCommand, OnCommand))

protected:
    void created() override;
    void started() override;
};
