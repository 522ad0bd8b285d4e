/*
 * Builds a developer panel from the fields of SROptions and passes typed commands to
 * DevelopManager. Switch makes the panel, or closes the one that is open. While being created, the
 * panel copies one row per option, and the option's type picks the bind overload that shows and
 * connects the fitting control. Edits go through the option's change(), after which the control
 * shows the value read back. Closing first removes the input focus, so that a number still being
 * typed is applied.
 */
#include "developers/OptionsPanel.h"

#include "core/StringMng.h"
#include "developers/DevelopManager.h"
#include "developers/SROptions.h"
#include "engine/LayoutBuilder.h"
#include "engine/ui/Caption.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchHandler.h"
#include "ui/NGUIManager.h"

#include <sstream>

namespace
{
constexpr const char* panelTemplate = "UI/ScriptPrefab/OptionsPanel.prefab";
TEMPLATE(panelTemplate, OptionsPanel)

/// Reports the loss of input focus.
class Leaving : public Component, public TouchHandler
{
public:
    Action onLeave;
    void selected(bool isSelected) override
    {
        if (!isSelected) onLeave();
    }
};

// Connects a numeric option to the text input. The handlers keep a reference to the option, which
// stays valid because SROptions::Current() returns a static object.
template <class T> void bind(const OptionsPanel::Item& item, const SROptions::Value<T>& option)
{
    const auto input = item.inputValue;
    const auto show = [input, &option] { input->setWithoutNotice(StringMng::Format("{0}", option.read())); };
    input->object()->setActive(true);
    input->kind = std::integral<T> ? Input::Kind::Integer : Input::Kind::Number;
    const Action take(input, [input, show, &option] {
        // Starts from the current value, so an empty input changes nothing.
        T value = option.read();
        std::istringstream(input->text()) >> value;
        // Submitting and then leaving the input runs this twice; the comparison keeps the second
        // run from writing and logging again.
        if (value != option.read()) option.change(value);
        // Shows what was really stored: 25 typed for a range of 0 to 10 turns into 10.
        show();
    });
    input->onSubmit.add(take);
    input->object()->add<Leaving>()->onLeave = take;
    show();
}

void bind(const OptionsPanel::Item& item, const SROptions::Value<bool>& option)
{
    const auto toggle = item.toggleOn;
    toggle->object()->setActive(true);
    toggle->setWithoutNotice(option.read());
    toggle->onChange.add(toggle, [toggle, &option] {
        option.change(toggle->value());
        // Reads the option back in case the write had no effect, without triggering this handler
        // again.
        toggle->setWithoutNotice(option.read());
    });
}

void bind(const OptionsPanel::Item& item, const SROptions::Order& order)
{
    item.btnRun->object()->setActive(true);
    item.btnRun->onClick.add(item.btnRun, [&order] { order.run(); });
}
} // namespace

void OptionsPanel::Switch()
{
    const auto root = NGUIManager::instance()->managerCamera;
    if (const auto open = root->getBelow<OptionsPanel>())
        open->OnClose(true);
    else
        Layouts::make(panelTemplate, root);
}

void OptionsPanel::created()
{
    ngType = NGType::_AlwaysTop;
    constexpr int belowBoxes = 119'000; // below message boxes, which may show errors
    // Adds the same offset to each panel, which keeps their order among themselves: depth 3
    // becomes 119003.
    for (const auto& panel : object()->getAllBelow<Panel>(true)) panel->setDepth(belowBoxes + panel->depth());
    labelInfo->setText(DevelopManager::StartupInfo());

    std::string category;
    forEachField(SROptions::Current(), [&](const char* name, const auto& option) {
        // A caption appears whenever the category differs from that of the previous field, so
        // options of one category have to be neighbours in SROptions.
        if (category != option.category) {
            category = option.category;
            Caption(object(), category).show(baseCategory.copy(tableOptions->object()));
        }
        const auto item = baseItem.copy(tableOptions->object());
        item->object()->name = name;
        Caption(object(), name).show(item->labelName);
        bind(*item, option);
    });
}

void OptionsPanel::started() { inputCommand->setSelected(true); }

void OptionsPanel::OnClose(bool)
{
    // Must come before destroy(), since the Leaving component of the input has to be alive to
    // react.
    Touch::select(nullptr); // applies the last input
    object()->destroy();
}

void OptionsPanel::OnCommand()
{
    const auto done = [] { NGUIManager::instance()->UpdateRubyGold(); };
    // The text is cleared only if the order is accepted; otherwise it stays for correction.
    if (DevelopManager::Inst()->DevelopeOrder(inputCommand->text(), done)) inputCommand->setText("");
}
