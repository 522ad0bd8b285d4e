/*
 * Lists the account's characters on a server and shows the selected one as a figure. InsertInfo()
 * fills a row, whose callback leads to SelectInfo(); that writes the details and builds the figure
 * on first use. Figures stay in _LoadSelectList by id, so choosing one again only shows it. The
 * selected id lives in GameData, with 0 for no selection, and the buttons act on it after checking
 * the scene's flags for loading, starting and deleting.
 */
#include "frontend/ViewSelectChar.h"

#include "core/StringMng.h"
#include "device/Analytics.h"
#include "engine/LayoutBuilder.h"
#include "engine/Localization.h"
#include "engine/ui/Touch.h"
#include "engine/ui/TouchEvents.h"
#include "frontend/CharacterSelect.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/MessageBox.h"
#include "ui/MessageOffer.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(ViewSelectChar)

uint32_t& selected() { return GameData::Inst()->SELECTEDCHARINDEX; }
} // namespace

void ViewSelectChar::created() { TouchEvents::of(object())->onDrag.add(this, &ViewSelectChar::OnDrag); }

// ---- Character list

void ViewSelectChar::InsertInfo(const Held<SelectBuildChar>& player, int32_t state, DateTime deletion)
{
    const auto row = EmptyNodeCharList();
    row->object()->setActive(true);
    // The row's callback holds the character, so SelectInfo() needs no lookup when the row reports
    // its id.
    row->SetNode(*player, state, deletion,
                 {this, [this, player](uint32_t id, bool deleting) { SelectInfo(id, player, deleting); }});
}

Ref<NodeCharList> ViewSelectChar::EmptyNodeCharList()
{
    // Index 0 marks a row without a character. Rows are reused before a new one is copied.
    const auto free = std::ranges::find_if(nodeCharLists, [](const auto& row) { return row->index == 0; });
    if (free != nodeCharLists.end()) return *free;
    // The copy takes over whatever the first row holds, so it must be cleared before use.
    const auto row = Layouts::copy(nodeCharLists[0]->object())->get<NodeCharList>();
    row->Clear();
    return nodeCharLists.emplace_back(row);
}

bool ViewSelectChar::HasFreePlace() const
{
    const auto& server = GameData::Inst()->gameServer;
    const auto taken = std::ranges::count_if(nodeCharLists, [](const auto& row) { return row->index != 0; });
    // Without a known server there is no free place. With 5 places, 4 taken rows give true and 5
    // give false.
    return server && taken < server->places;
}

void ViewSelectChar::ShowFreePlace()
{
    // Call this after the last InsertInfo(): the row shown here still has index 0, so a later
    // insertion would fill it.
    if (HasFreePlace()) EmptyNodeCharList()->object()->setActive(true);
    uiTable->reposition();
}

void ViewSelectChar::ClearNodeCharList()
{
    for (const auto& row : nodeCharLists) {
        row->Clear();
        row->object()->setActive(false);
    }
}

void ViewSelectChar::DeleteCharacterList()
{
    // Resets only the selection and the texts. The figures, and with them HasFigures(), stay until
    // ClearCharacterObject().
    selected() = 0;
    ClearNodeCharList();
    for (const auto& info : infos) info->setText("");
}

// ---- Selected character

void ViewSelectChar::SelectInfo(uint32_t id, const Held<SelectBuildChar>& player, bool deleting)
{
    // Must come before the id changes, because ShowSelected() finds the figure to hide through
    // selected().
    ShowSelected(false);
    selected() = id;
    _delete = deleting;
    for (const auto& row : nodeCharLists) row->Select(row->index == id);

    const std::string numbers[] = {UICommon::GetDigitNumber(player->battlepower),
                                   player->nickname.ToString(),
                                   std::to_string(player->level),
                                   UICommon::GetDigitNumber(player->healthpoint),
                                   UICommon::GetDigitNumber(player->manapoint),
                                   UICommon::GetDigitNumber(player->physicaloffence),
                                   UICommon::GetDigitNumber(player->physicaldefence)};
    for (size_t i = 0; i < infos.size(); ++i) infos[i]->setText(numbers[i]);
    labelFaction->setText(GameData::GetFactionName(player->faction));
    labelClass->setText(GameData::GetClassName(player->wclass));
    if (const auto& server = GameData::Inst()->gameServer) labelServer->setText(server->Name());
    labelPlayerEffect->setText(StringMng::Format("{0:0.00}%", player->playereffect));

    // Succeeds only for an id that is not yet in the list. Then the character is equipped, built
    // and handed to the scene for loading; otherwise the finished entry is shown again.
    if (_LoadSelectList.try_emplace(id, player).second) {
        player->SetEquipItem();
        player->CharacterBuild({});
        scene->CheckLoadPlayer(player);
    } else {
        ShowSelected(true);
        scene->BlinkStart();
    }
    // Undoes the turn that an earlier OnDrag() left on the figure.
    player->_Object->setRotation({});
}

Held<SelectBuildChar> ViewSelectChar::Selected() const
{
    const auto found = _LoadSelectList.find(selected());
    return found == _LoadSelectList.end() ? nullptr : found->second;
}

void ViewSelectChar::ShowSelected(bool show) const
{
    const auto player = Selected();
    // While the scene is loading a character, even a call with true keeps the figure hidden.
    if (player) player->SetActive(show && !scene->_bLoadPlayer);
}

void ViewSelectChar::ClearCharacterObject()
{
    // Entries without an object are only dropped. With the list empty, the next SelectInfo()
    // builds its figure anew.
    for (const auto& [id, player] : _LoadSelectList)
        if (player->_Object) player->_Object->destroy();
    _LoadSelectList.clear();
}

void ViewSelectChar::OnDrag()
{
    const auto touch = Touch::current();
    // Keeps the gesture from also counting as a click.
    touch->cancelClick();
    const auto player = Selected();
    if (!player || !player->_Object) return;
    // Half the dragged distance, in the opposite sense: 100 units to the right turn the figure by
    // -50 about the vertical axis.
    const auto turn = Quat::about({0, 1, 0}, touch->unitsDragged().x * -0.5f);
    player->_Object->setRotation(turn * player->_Object->rotation());
}

// ---- Buttons

void ViewSelectChar::OnClickStart()
{
    if (scene->_bDeletePlayer) return; // the deleted character may be the selected one
    Analytics::LogEvent("login_start_game");
    scene->BlinkEnd();
    if (selected() == 0) return;
    // A character that is waiting for its deletion can still start the game, but only after a
    // confirmation.
    if (!_delete) return scene->StartGame();
    MessageOffer::Ask(TableHelper::GetString(55), {this, [this] { scene->StartGame(); }});
}

void ViewSelectChar::OnClickCreate()
{
    if (scene->_bStartInGame || scene->_bLoadPlayer) return;
    if (!HasFreePlace()) return MessageBox::Set(Localization::text("CharactersFull"));
    Analytics::LogEvent("login_add_character");
    scene->SetCurrentState(CharacterSelect::_State::Create);
}

void ViewSelectChar::OnClickDelete()
{
    if (scene->_bStartInGame || scene->_bDeletePlayer || selected() == 0 || _delete) return;
    Analytics::LogEvent("login_delete_character");
    const auto answer = [this] {
        // Set only on a yes, so a cancelled question blocks nothing. It comes before the request
        // because OnClickStart() and OnClickDelete() refuse to act while it is set.
        scene->_bDeletePlayer = true;
        scene->deletePlayer(selected());
    };
    MessageBox::Ask(TableHelper::GetString(13), {this, answer});
}

void ViewSelectChar::OnClickServerList()
{
    if (scene->_bStartInGame || scene->_bLoadPlayer) return;
    scene->BlinkEnd();
    scene->SetCurrentState(CharacterSelect::_State::Back);
}
