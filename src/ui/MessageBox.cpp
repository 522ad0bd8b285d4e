/*
 * Queues requests for message boxes and opens them in afterUpdated(), so that a call never creates
 * a box immediately. Each queue entry becomes a popup made from one shared template, placed above
 * the boxes already shown. Visible popups are not recorded here: top(), Clear() and the choice of
 * depth look them up below the camera of the window manager.
 */
#include "ui/MessageBox.h"

#include "assets/ResourceManager.h"
#include "engine/ui/Panel.h"
#include "engine/ui/TapGuard.h"
#include "ui/MessageOffer.h"
#include "ui/MessagePopup.h"
#include "ui/NGUIManager.h"

namespace
{
std::vector<Ref<MessagePopup>> shownPopups()
{
    const auto windows = NGUIManager::Get();
    if (!windows) return {};
    return windows->managerCamera->getAllBelow<MessagePopup>();
}

// The object of a popup must have a Panel of its own.
int depthOf(const Ref<MessagePopup>& popup) { return popup->object()->get<Panel>()->depth(); }
} // namespace

void MessageBox::Set(const std::string& message, NGType ngType) { Set(message, {}, 0, BS_OK, {}, ngType); }

void MessageBox::Set(const std::string& message, Callback<void(bool)> ret, float timer, STATE state,
                     const std::string& title, NGType ngType, Label::Alignment alignment, int32_t fontSize)
{
    Set(MessageData(message, std::move(ret), timer, state, title, ngType, alignment, fontSize));
}

void MessageBox::Set(const MessageData& messageData)
{
    const auto box = Get();
    if (!box) return;
    // Copying through the base type would cut the entry down to a plain MessageData. MessagePopup
    // recognizes an offer by its dynamic type, so the copy has to keep it. Text inputs enter the
    // queue through SetInputBox() instead.
    if (const auto* const offer = dynamic_cast<const MessageOffer*>(&messageData))
        box->listMessageData.push_back(std::make_shared<MessageOffer>(*offer));
    else
        box->listMessageData.push_back(std::make_shared<MessageData>(messageData));
}

static Callback<void(bool)> ifAgreed(Action yes)
{
    return [yes = std::move(yes)](bool agrees) {
        if (agrees) yes();
    };
}

void MessageBox::Ask(const std::string& question, Action yes, const std::string& title, NGType window)
{
    Set(question, ifAgreed(std::move(yes)), 0, BS_OKCANCEL, title, window);
}

void MessageOffer::Ask(const std::string& question, Action yes, const std::string& title, NGType window)
{
    MessageBox::Set(MessageOffer(question, ifAgreed(std::move(yes)), 0, MessageBox::BS_OKCANCEL, title, window));
}

void MessageBox::SetInputBox(Callback<void(bool, const std::string&)> ret)
{
    if (const auto box = Get()) box->listMessageData.push_back(std::make_shared<InputData>(std::move(ret)));
}

Ref<MessagePopup> MessageBox::top()
{
    const auto shown = shownPopups();
    return shown.empty() ? nullptr : *std::ranges::max_element(shown, {}, depthOf);
}

void MessageBox::Clear()
{
    // Iterates over a separate list, so closing popups does not disturb the loop. OnClose() runs
    // no callback, and boxes still in the queue are not affected; ClearMessageList() drops those.
    for (const auto& popup : shownPopups())
        if (popup->messageData().ngType != NGType::_AlwaysTop) popup->OnClose();
}

void MessageBox::LoadResource()
{
    if (!goBase) goBase = ResourceManager::instance()->Load<ObjectTemplate>("UI/ScriptPrefab/MessagePopup.prefab");
}

// Uses an index because opening a box may append to the vector and move its elements, which would
// invalidate iterators. The queue is emptied only after the loop, so new entries are not lost.
void MessageBox::afterUpdated()
{
    // Includes boxes that are added during the loop.
    for (size_t i = 0; i < listMessageData.size(); ++i)
        Guard("showing a message box", [&] { SetMessage(listMessageData[i]); });
    listMessageData.clear();
}

void MessageBox::SetMessage(Held<const MessageData> messageData)
{
    LoadResource();
    // This and the `isAsked` below have to be read before `messageData` is moved into the popup.
    const bool isAlwaysTop = messageData->ngType == NGType::_AlwaysTop;
    const auto object = goBase->make(NGUIManager::instance()->managerCamera);
    const UserActivation activation(messageData->isAsked);
    TapGuard::comesByItself(object, TapGuard::toRead);
    object->get<MessagePopup>()->SetMessage(std::move(messageData));

    // Above all visible boxes, with three depths for each.
    int32_t depth = isAlwaysTop ? 131'000 : 120'000;
    // Starts from a base depth and rises above what is visible: if the highest box is at 120003,
    // the next one starts at 120006. Each panel of the new box then gets a depth of its own, so a
    // template with more than three panels would reach into the range of the next box.
    for (const auto& shown : shownPopups()) depth = std::max(depth, depthOf(shown));
    depth += 3;
    for (const auto& panel : object->getAllBelow<Panel>(true)) panel->setDepth(depth++);
}
