#pragma once

#include "engine/Json.h"
#include "engine/ui/Table.h"
#include "features/items/UIEquip.h"
#include "net/protocol/records/Creatures.h"
#include "ui/NameValue.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Another player's character, as the server describes it.
class InterCharacterInfoOther : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    Ref<Table> uiTableAbilityAll;
    Template<NameValue> baseAbility;
    std::array<Ref<NameValue>, +eABILITY::TOTAL_ABILITY> arrayAbilitys;

    InterCharacterInfoOther();
    /// Opens once the server has answered and the character has its figure; not at all when there is no answer.
    void OnOpen(int32_t playerID);
    void OnOpen(const Held<_CREATURE_PC>& creaturePC);
    void OnClose(bool bBack) override;

    /// What is missing stays empty, and what is too much is left out.
    static Held<_CREATURE_PC> Read(const Json& reply);

    LAYOUT_FIELDS(uiTitlebar, uiEquip, uiTableAbilityAll, baseAbility)

protected:
    void created() override;
    void started() override;

private:
    using NGUIBehaviour::OnOpen;
    void Receive(const Json& reply);
};
