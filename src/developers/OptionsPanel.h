#pragma once

#include "engine/ui/Input.h"
#include "engine/ui/Table.h"
#include "engine/ui/Toggle.h"
#include "ui/NGUIBehaviour.h"

/// Options panel for developers, with a command line and the SROptions.
class OptionsPanel : public NGUIBehaviour
{
public:
    /// List item of an option. One of the three controls is visible.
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

    /// Opens or closes the panel.
    static void Switch();
    void OnCommand();
    void OnClose(bool bBack) override;

    LAYOUT_FIELDS(inputCommand, labelInfo, tableOptions, baseCategory, baseItem)
    LAYOUT_HANDLERS(On(inputCommand, OnCommand))

protected:
    void created() override;
    void started() override;
};
