#include "features/ranking/RankItem.h"

#include "core/StringMng.h"
#include "engine/Json.h"
#include "engine/LayoutBuilder.h"
#include "features/growth/InterCharacterInfoOther.h"
#include "features/guild/InterGuild.h"
#include "player/GameData.h"
#include "tables/TableHelper.h"
#include "ui/AtlasLink.h"
#include "ui/UICommon.h"
#include "ui/Windows.h"

namespace
{
PART("UI/Parts/RankItem.json", RankItem)
}

RankingBase::RankingBase(const Json& row)
    : playerid(static_cast<uint32_t>(row["playerid"].toInt())), munpaid(static_cast<uint32_t>(row["munpaid"].toInt())),
      nickname(row["nickname"].toText()), munpaname(row["munpaname"].toText()), munpamark(row["munpamark"].toText()),
      wclass(static_cast<eCLASS>(row["class"].toInt())), gender(static_cast<eGENDER>(row["gender"].toInt())),
      ranking(static_cast<int32_t>(row["ranking"].toInt()))
{
}

void RankItem::UpdateData(const Held<IReuseCellData>& data)
{
    SetBaseData(std::dynamic_pointer_cast<RankingBase>(data));
}

void RankItem::SetBaseData(const Held<RankingBase>& rankingData)
{
    this->rankingData = rankingData;
    object()->setActive(rankingData != nullptr);
    if (!rankingData) return;
    const RankingBase& row = *rankingData;
    for (const Ref<Component>& part : std::initializer_list<Ref<Component>>{spriteImage, labelName, labelGuild})
        UICommon::Show(part, !row.isGuild);
    for (const Ref<Component>& part : std::initializer_list<Ref<Component>>{spriteGuild, labelGuild2})
        UICommon::Show(part, row.isGuild);

    UICommon::Show(goDetail, !row.isGuild || row.munpaid != 0);

    const bool hasTrophy = row.ranking > 0 && row.ranking <= trophies;
    UICommon::Show(spriteIndex, hasTrophy);
    UICommon::Show(labelIndex, !hasTrophy);
    if (hasTrophy) spriteIndex->setSpriteName(StringMng::Format("UI_Ranking_trophy{0:00}", row.ranking));
    labelIndex->setText(row.ranking == 0 ? "-" : std::to_string(row.ranking));

    constexpr int32_t noGuild = 449;
    const std::string guild = row.munpaname.empty() ? TableHelper::GetString(noGuild) : row.munpaname.ToString();
    AtlasLink::UISprite(spriteImage, GameData::GetClassIcon(row.gender, row.wclass), true);
    labelName->setText(row.nickname);
    labelGuild->setText(guild);
    labelGuild2->setText(guild);
    InterGuild::SetSprite(spriteGuild, row.munpamark);
    labelPoint2->setText(row.value2String);
    labelPoint->setText(row.value1String);
}

void RankItem::OnClickDetail()
{
    if (!rankingData) return;
    if (rankingData->isGuild)
        window<InterGuild>(NGType::Guild)->OpenGuildInfo(static_cast<int32_t>(rankingData->munpaid));
    else
        window<InterCharacterInfoOther>(NGType::CharacterInfoOther)
            ->OnOpen(static_cast<int32_t>(rankingData->playerid));
}
