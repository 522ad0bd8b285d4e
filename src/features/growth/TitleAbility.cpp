#include "features/growth/TitleAbility.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"
#include "net/protocol/records/User.h"
#include "player/Titles.h"
#include "player/User.h"
#include "ui/UICommon.h"

namespace
{
COMPONENT(TitleAbility)
}

void TitleAbility::UpdateData(const Callback<void(float)>& ret)
{
    const _ABILITY_INFO sum = AbilitiesOfTitles(user());
    ret(static_cast<float>(sum.power()));
    UICommon::DestroyAllChild(uiTable->object());
    sum.GetAbility([this](int32_t ability, float value) {
        if (ability == +eABILITY::BATTLE_POWER) return;
        const auto row = baseNameValue.copy(uiTable->object());
        row->object()->name = StringMng::Format("baseNameValue{0:00}", ability);
        row->SetAbility(ability, value);
    });
    uiTable->repositionLater();
}

void TitleAbility::enabled() { uiTable->repositionLater(); }
