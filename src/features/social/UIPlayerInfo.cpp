/*
 * Shows the profile of one partner, with the couple level, its skill, the ring and a model
 * rendered into a texture. Init must run first, since it sets the slider steps that
 * ShowCoupleLevel counts and the render target for the camera. SetData shows at once what
 * CoupleInfo contains, then gets ring and figure from local data for the player, or by a request
 * for anyone else. Both ways end in SetItemData and ShowFigure.
 */
#include "features/social/UIPlayerInfo.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "features/arena/ArenaPlayer.h"
#include "net/protocol/records/Creatures.h"
#include "net/protocol/records/User.h"
#include "player/GameData.h"
#include "player/Presets.h"
#include "player/User.h"
#include "player/UserItems.h"
#include "tables/rows/SkillRows.h"
#include "tables/rows/SocialRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterToolTip.h"
#include "ui/UICommon.h"
#include "world/EntityMgr.h"
#include "world/EntityUIChar.h"
#include "world/PlayerBuildChar.h"
#include "world/RenderTextureMng.h"

#include <algorithm>

namespace
{
PART("UI/Parts/UIPlayerInfo.json", UIPlayerInfo)

void tellOf(const Ref<SkillSlot>& slot)
{
    if (slot->tblSkill) InterToolTip::ShowText(slot->tblSkill->SkillName(), 60, false, {slot->tblSkill->Description()});
}
} // namespace

// Constructor and destructor are defined here because the unique_ptr needs the complete
// EntityUIChar, which the header only declares.
UIPlayerInfo::UIPlayerInfo() = default;
UIPlayerInfo::~UIPlayerInfo() = default;

void UIPlayerInfo::Init(const std::vector<int32_t>& pointSteps)
{
    iconSlot->Clear();
    iconSlot->onClickItem = {this, [this](const Ref<IconSlot>& slot) { uiItemInfo->SetData(nullptr, slot->itemData); }};
    skillSlot->Clear();
    uiItemInfo->SetBaseNGUI(baseNGUI);
    uiItemInfo->SetItemInfoType(UIItemInfoNew::ItemInfoType::OtherCharacter);
    uiItemInfo->onUpdateButton = [](const auto& info, const auto&, const auto*) { info->RepositionButtons(); };
    UICommon::Show(uiItemInfo, false);
    sliderCoupleLevel->SetStep(pointSteps);
    constexpr int fine = 2; // supersampling factor for smooth edges
    // The target has twice the widget's width and height: a 300 by 400 widget gets a picture of
    // 600 by 800, which is scaled down when drawn.
    cameraPlayer->target = RenderTextureMng::Inst()->CreateRenderTexture(
        fine * texturePlayer->width(), fine * texturePlayer->height(), 16, RenderTextureFormat::ARGB32);
    texturePlayer->setPicture(cameraPlayer->target);
}

void UIPlayerInfo::Opening()
{
    if (uiItemInfo->object()->isActive()) uiItemInfo->OnClose();
}

void UIPlayerInfo::SetData(const Couple::CoupleInfo& info)
{
    // Must be compared before coupleInfo is overwritten. For the same player, the old ring and
    // figure stay visible until new data arrives; for another player they are removed at once, so
    // they never appear beside the wrong name.
    const bool isSame = coupleInfo.playerid == info.playerid;
    coupleInfo = info;
    Refresh();
    const TimeSpan away = GameData::Inst()->GetServerDateTimeNow() - coupleInfo.lasttime;
    labelLasttime->setText(UICommon::GetStringConnectTime(away));
    if (!isSame) {
        iconSlot->Clear();
        UICommon::Show(texturePlayer, false);
    }
    if (info.playerid == user().dwPlayerID) {
        const int32_t ring = CurrentDeck(user()).nEquipCouple[0];
        SetItemData(ring != 0 ? GetItemData(user(), ring) : nullptr);
        // Without an own character in the world the figure is not updated, but the ring is still
        // shown.
        if (const auto own = ownCharacter()) ShowFigure(own->info);
        return;
    }
    const auto answered = [this, id = info.playerid](ArenaPlayer* player) {
        // The panel may have moved on to another partner while the request was running. Comparing
        // the ID captured at the request with the current one drops that late answer.
        if (!player || id != coupleInfo.playerid) return;
        ShowFigure(player->GetCreatureInfo());
        SetItemData(player->GetCoupleItem(0));
    };
    Couple::Leaderboard::RequestPlayerInfo(info.playerid, {this, answered});
}

void UIPlayerInfo::Refresh()
{
    labelNickname->setText(coupleInfo.nickname);
    labelLevel->setText(StringMng::Format(TableHelper::GetString(717), coupleInfo.level));
    labelJob->setText(GameData::GetClassName(coupleInfo.wclass));
    labelFaction->setText(GameData::GetFactionName(coupleInfo.faction));
    labelMessage->setText(coupleInfo.message);
    ShowCoupleLevel();
}

void UIPlayerInfo::ShowCoupleLevel()
{
    const int32_t points = coupleInfo.couplepoint;
    // The level is the number of steps reached: with steps 0, 100 and 300, 150 points give level
    // 2. A step counts as soon as the points equal it.
    const auto level = std::ranges::count_if(sliderCoupleLevel->steps, [&](int32_t step) { return step <= points; });
    sliderCoupleLevel->UpdateSlider(static_cast<float>(points), true);
    labelCoupleLevel->setText(StringMng::Format(TableHelper::GetString(717), level));
    const auto* const row = TableManager::instance()->mTableCoupleLevel.Find(level);
    // A level without a table row, such as one below the first entry, passes skill 0, and tellOf
    // then shows no tooltip if the slot has no skill.
    skillSlot->Init(0, row ? row->dwSkill01 : 0, &tellOf);
}

void UIPlayerInfo::SetItemData(const Held<_ITEM_DATA>& ring)
{
    if (ring)
        iconSlot->SetItemIcon(ring);
    else
        iconSlot->Clear();
}

void UIPlayerInfo::ShowFigure(const Held<_CREATURE_PC>& creature)
{
    // The texture is revealed through this action. A new EntityUIChar receives it as a callback,
    // while an existing one is updated in place and the action is called directly.
    const Action shown(this, [this] { UICommon::Show(texturePlayer, true); });
    if (!uiCharacter) {
        uiCharacter = std::make_unique<EntityUIChar>(creature, goModel, shown);
        return;
    }
    uiCharacter->_PBC->UpdateBaseInfo(creature);
    uiCharacter->UpdateEffectData(creature->EffectData, true);
    shown();
}
