/*
 * Shows the guild's bell with its abilities, compares it with the next level and requests the
 * level-up. UpdateSymbol reads the level, the guild's points and its gold from the shared user
 * data, fills both columns and leaves the layout to SetMaxLevel. OnLevelup writes the reply into
 * the same user data and runs UpdateSymbol again, so the panel has no copy of its own to keep in
 * step.
 */
#include "features/guild/UIManorSymbol.h"

#include "engine/LayoutBuilder.h"
#include "features/guild/ManorAuras.h"
#include "net/protocol/packets/Manor.h"
#include "packets/Covered.h"
#include "packets/PacketManager.h"
#include "player/GameData.h"
#include "player/User.h"
#include "tables/rows/GuildRows.h"
#include "tables/TableHelper.h"
#include "tables/TableManager.h"
#include "ui/InterMessage.h"
#include "ui/UICommon.h"

namespace
{
PART("UI/Parts/UIManorSymbol.json", UIManorSymbol)
} // namespace

void UIManorSymbol::UpdateSymbol()
{
    auto& bells = TableManager::instance()->mTableAgitSymbol;
    const auto* const bell = bells.Find(user().AgitData.nBellLevel);
    // Without a row for the current level the panel stays as it was.
    if (!bell) return;
    go3DObj->Show(bell->dwCreatureID);
    labelLevel[0]->setText(text(974, bell->dwID));
    labelLevel[1]->setText(text(420, bell->dwID));
    // A next level below 1 marks the highest level. next is then null, and so it is if the table
    // has no such row.
    const auto* const next = bell->dwNextSymbolLevel < 1 ? nullptr : bells.Find(bell->dwNextSymbolLevel);
    const _MUNPA_DATA& guild = user().MunpaData;
    // Both are false without a next level, which keeps the button disabled at the highest level.
    const bool hasPoints = next && guild.nPoint >= next->dwConSumeValue01,
               hasGold = next && guild.nGold >= next->dwConSumeValue02;
    if (next) {
        // Both calls get the same name labels, and the one for the current level runs last.
        ShowAbilities(next->dwAuraID, labelAuraName, labelAuraNext);
        labelLevel[2]->setText(text(420, next->dwID));
        labelGuildPoint[0]->setText(UICommon::GetPrice(next->dwConSumeValue01, hasPoints));
        labelGuildPoint[1]->setText(UICommon::GetPrice(next->dwConSumeValue02, hasGold));
    }
    ShowAbilities(bell->dwAuraID, labelAuraName, labelAuraCur);
    // Has to follow ShowAbilities, because it reads which labels of the next level are on.
    SetMaxLevel(bell->dwNextSymbolLevel < 1);
    const bool isTooSmall = next && user().AgitData.nLevel < next->dwCheckAgitLevel;
    UICommon::Show(labelManor, isTooSmall);
    UICommon::SetEnable(btnLevelup, GameData::Inst()->bIsGuildManager() && !isTooSmall && hasPoints && hasGold);
}

/// Shows the comparison with the bell's next level, or hides it if `isHighest` is true.
void UIManorSymbol::SetMaxLevel(bool isHighest)
{
    const auto alignment = isHighest ? Label::Alignment::Right : Label::Alignment::Left;
    labelLevel[1]->setAlignment(alignment);
    UICommon::Show(labelLevel[2], !isHighest);
    UICommon::Show(spriteLevelInc, !isHighest);
    for (size_t i = 0; i < labelAuraCur.size(); ++i) {
        labelAuraCur[i]->setAlignment(alignment);
        // Read before the label is shown or hidden below. Ability rows that the next level does
        // not use stay hidden, along with their arrows.
        const bool compares = !isHighest && labelAuraNext[i]->object()->isOn();
        UICommon::Show(labelAuraNext[i], compares);
        UICommon::Show(spriteAuraInc[i], compares);
    }
    // UpdateSymbol writes prices only if there is a next level, so old ones are replaced here.
    if (isHighest)
        for (const auto& cost : labelGuildPoint) cost->setText("0");
    UICommon::Show(lableLevepup[0], !isHighest);
    UICommon::Show(lableLevepup[1], isHighest);
}

void UIManorSymbol::OnLevelup()
{
    // The user data is updated even if the panel is gone by then. Only the redraw needs it.
    const auto raised = [self = Ref(this)](const Held<_PACKET_RESPONSE_MUNPA_AGIT_SYMBOL_LEVELUP>& reply) {
        user().AgitData.nBellLevel = reply->nBellLevel;
        user().MunpaData.nPoint = reply->nMunpaPoint;
        user().MunpaData.nGold = reply->nMunpaGold;
        TakeAuras(*reply);
        InterMessage::Set(TableHelper::GetString(987), 1);
        if (self) self->UpdateSymbol();
    };
    packets().Send_ReqMunpaAgitSymbolLevelUp(covered(raised), static_cast<int32_t>(user().MunpaData.dwMunpaID));
}
