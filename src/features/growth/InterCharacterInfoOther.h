#pragma once

#include "engine/Json.h"
#include "engine/ui/Table.h"
#include "features/items/UIEquip.h"
#include "net/protocol/records/Creatures.h"
#include "ui/NameValue.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Window with another player's character, from a JSON reply of the server.
class InterCharacterInfoOther : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    Ref<Table> uiTableAbilityAll;
    Template<NameValue> baseAbility;
    std::array<Ref<NameValue>, +eABILITY::TOTAL_ABILITY> arrayAbilitys;

    InterCharacterInfoOther();
    /// Opens when the server has replied and the model has loaded. Stays closed without a reply.
    void OnOpen(int32_t playerID);
    void OnOpen(const Held<_CREATURE_PC>& creaturePC);
    void OnClose(bool bBack) override;

    /// Converts the reply. Missing values stay empty, surplus ones are ignored.
    static Held<_CREATURE_PC> Read(const Json& reply);

    LAYOUT_FIELDS(uiTitlebar, uiEquip, uiTableAbilityAll, baseAbility)

protected:
    void created() override;
    void started() override;

private:
    using NGUIBehaviour::OnOpen;
    void Receive(const Json& reply);
};
