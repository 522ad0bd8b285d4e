#pragma once

#include "engine/text/UserText.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/Enums.h"
#include "ui/UIReuseScrollViewCell.h"

class Json;

/// Entry of a character or a guild in a ranking.
struct RankingBase : IReuseCellData
{
    uint32_t playerid = 0, munpaid = 0;
    UserText nickname, munpaname;
    std::string munpamark; // guild emblem, see InterGuild::SetSprite
    eCLASS wclass{};
    eGENDER gender{};
    int32_t ranking = 0; // 0: no rank
    bool isGuild = false;
    std::string value1String, value2String;

    RankingBase() = default;
    explicit RankingBase(const Json& row);
};

/// List item of a ranking entry.
class RankItem : public UIReuseScrollViewCell
{
public:
    static constexpr int32_t trophies = 3; // number of ranks with a trophy instead of a number

    Ref<Sprite> spriteIndex;
    Ref<Label> labelIndex, labelName, labelGuild, labelPoint2, labelPoint;
    Ref<Sprite> spriteImage, spriteGuild;
    Ref<Label> labelGuild2;
    Ref<Button> goDetail;

    /// Shows an entry. Null hides the list item.
    void SetBaseData(const Held<RankingBase>& rankingData);
    void UpdateData(const Held<IReuseCellData>& data) override;
    void OnClickDetail();

    LAYOUT_FIELDS(spriteIndex, labelIndex, labelName, labelGuild, labelPoint2, labelPoint, spriteImage, spriteGuild,
                  labelGuild2, goDetail)
    LAYOUT_HANDLERS(On(goDetail, OnClickDetail))

private:
    Held<RankingBase> rankingData;
};
