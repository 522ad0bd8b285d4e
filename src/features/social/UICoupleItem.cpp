#include "features/social/UICoupleItem.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/MessageBox.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UICoupleItem.json", UICoupleItem)
}

void UICoupleItem::SetData(const Couple::CoupleData& data, Couple::Tab tab, ClickButton onClickButton)
{
    playerid = data.playerid;
    retClickButton = std::move(onClickButton);
    AtlasLink::UISprite(spriteFace, GameData::GetClassIcon(data.gender, data.wclass));
    labelNickname->setText(data.nickname);
    labelFaction->setText(GameData::GetFactionName(data.faction));
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), data.level));
    labelJob->setText(GameData::GetClassName(data.wclass));
    labelLasttime->setText(UICommon::GetStringConnectTime(GameData::Inst()->GetServerDateTimeNow() - data.lasttime));
    UICommon::Show(buttonRequest, tab == Couple::Tab::Recommand);
    UICommon::Show(buttonCancel, tab == Couple::Tab::Request);
    UICommon::Show(buttonAccept, tab == Couple::Tab::Receive);
    UICommon::Show(buttonRefuse, tab == Couple::Tab::Receive);
    for (const auto& button : {buttonRequest, buttonCancel, buttonAccept, buttonRefuse})
        button->setEnabled(!data.isDone);
}

void UICoupleItem::OnAccept()
{
    MessageBox::Ask(StringMng::Format(TableHelper::GetString(50007), labelNickname->text()),
                    [accept = retClickButton, id = playerid] { accept(id, Couple::Action::Accept); });
}
