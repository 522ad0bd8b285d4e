/*
 * Shows one entry of the character list: `SetNode` fills it with a character and keeps the
 * listener, `Clear` turns it back into a free slot, and `OnClick` passes the player id on to the
 * listener.
 */
#include "frontend/NodeCharList.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "frontend/CharacterSelect.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/NodeCharList.json", NodeCharList)
} // namespace

void NodeCharList::SetNode(const SelectBuildChar& player, int32_t state, DateTime deletion, Listener click)
{
    goInfo->setActive(true);
    goEmpty->setActive(false);
    AtlasLink::UISprite(spriteClass1, static_cast<uint32_t>(GameData::GetClassIcon(player.gender, player.wclass)),
                        true);
    spriteClass2->setSpriteName(StringMng::Format("UI_Party_icon_0{0}", +player.wclass));
    labelName->setText(player.nickname);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), player.level));
    // A negative state marks a character that waits for its deletion; the listener gets this as
    // its second argument.
    _delete = state < 0;
    UICommon::Show(labelDelete, _delete);
    labelDelete->setText(UICommon::GetStringTimeSpanSimple(deletion - GameData::Inst()->GetServerDateTimeNow()));
    index = player.playerid;
    callback = std::move(click);
}

void NodeCharList::Clear()
{
    index = 0;
    callback = nullptr;
    Select(false);
    goInfo->setActive(false);
    goEmpty->setActive(true);
}

void NodeCharList::Select(bool on)
{
    goSelect->setActive(on);
    on ? tweenStarter->Execute() : tweenStarter->ResetToBeginning();
}

void NodeCharList::OnClick()
{
    const auto scene = object()->getAbove<CharacterSelect>();
    // Clicks are dropped while one of the scene's three flags reports an action in progress.
    if (!scene->_bStartInGame && !scene->_bLoadPlayer && !scene->_bDeletePlayer) callback(index, _delete);
}
