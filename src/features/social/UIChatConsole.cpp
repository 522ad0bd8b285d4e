/*
 * Runs commands typed into the developer console and lists their output. The popup list only fills
 * the input field, and the command runs when the text is submitted.
 */
#include "features/social/UIChatConsole.h"

#include "assets/CacheFileEntry.h"
#include "core/CoroutineAgent.h"
#include "core/StringMng.h"
#include "developers/DevelopManager.h"
#include "engine/LayoutBuilder.h"
#include "engine/Utf8.h"
#include "hud/InterSetting.h"
#include "player/GameData.h"
#include "ui/NGUIManager.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(UIChatConsole)
}

void UIChatConsole::created()
{
    // New lines are laid out later, so scrolling to the end has to wait for the repositioning.
    devTable->onReposition.add(scrollView, &UIScrollView::LastPosition);
    devPopupList->items = {"appinfo", "Korean", "EmptyUI"};
}

void UIChatConsole::addDevText(const std::string& text)
{
    devLabel.copy(devTable->object())->setText(text);
    devTable->repositionLater();
}

void UIChatConsole::OnDevClear() { UICommon::DestroyActiveChild(devTable->object()); }

void UIChatConsole::OnDevSubmit()
{
    // Commands are compared in lower case, but ChangeLanguage() receives the text as typed.
    const std::string text = devInput->text(), command = lowerCase(text);
    devInput->setText("");
    if (command == "appinfo") DevelopManager::AppInfo();
    if (command == "korean") InterSetting::ChangeLanguage(text);
    // Throws in the next frame, outside this handler.
    if (command == "null") CoroutineAgent::OnNextFrameRoutine([] { throw std::runtime_error("[EXCEPTION TEST]"); });
    if (command == "uilog")
        NGUIManager::instance()->LogCache({this, [this](const auto& data, const auto& entry) {
                                               // Lists each reported type, but adds the file data
                                               // only for an entry that is still alive.
                                               addDevText(StringMng::Format("[{0}]", enumName(data.ngType)));
                                               if (entry && entry->IsAlive())
                                                   addDevText("  " + GameData::ToJson(entry->file));
                                           }});
    if (command == "emptyui") {
        OnDevClose();
        baseNGUI->OnClose(false);
        open(NGType::Empty);
    }
}
