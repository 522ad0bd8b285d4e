#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/Enums.h"
#include "ui/UIReuseScrollViewCell.h"

class Json;

/// A character or a guild in a ranking.
struct RankingBase : IReuseCellData
{
    uint32_t playerid = 0, munpaid = 0;
    UserText nickname, munpaname;
    std::string munpamark; // see InterGuild::SetSprite
    eCLASS wclass{};
    eGENDER gender{};
    int32_t ranking = 0; // 0: it has none
    bool isGuild = false;
    std::string value1String, value2String;

    RankingBase() = default;
    explicit RankingBase(const Json& row);
};

/// Shows one of them; guilds look different.
class RankItem : public UIReuseScrollViewCell
{
public:
    static constexpr int32_t trophies = 3; // so many have a trophy in the place of a number

    Ref<Sprite> spriteIndex;
    Ref<Label> labelIndex, labelName, labelGuild, labelPoint2, labelPoint;
    Ref<Sprite> spriteImage, spriteGuild;
    Ref<Label> labelGuild2;
    Ref<Button> goDetail;

    /// None: it hides.
    void SetBaseData(const Held<RankingBase>& rankingData);
    void UpdateData(const Held<IReuseCellData>& data) override;
    /// Opens the player or the guild.
    void OnClickDetail();

    LAYOUT_FIELDS(spriteIndex, labelIndex, labelName, labelGuild, labelPoint2, labelPoint, spriteImage, spriteGuild,
                  labelGuild2, goDetail)
    LAYOUT_HANDLERS(On(goDetail, OnClickDetail))

private:
    Held<RankingBase> rankingData;
};
