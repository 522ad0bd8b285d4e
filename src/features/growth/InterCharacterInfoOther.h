#pragma once

#include "engine/Json.h"
#include "engine/ui/Table.h"
#include "features/items/UIEquip.h"
#include "net/protocol/records/Creatures.h"
#include "ui/NameValue.h"
#include "ui/NGUIBehaviour.h"
#include "ui/UITitlebar.h"

/// Window with the equipment and abilities of another player's character.
class InterCharacterInfoOther : public NGUIBehaviour
{
public:
    Ref<UITitlebar> uiTitlebar;
    Ref<UIEquip> uiEquip;
    Ref<Table> uiTableAbilityAll;
    Template<NameValue> baseAbility;
    std::array<Ref<NameValue>, +eABILITY::TOTAL_ABILITY> arrayAbilitys;

    InterCharacterInfoOther();
    /// Requests the character of player `playerID`, and opens the window when the character's model has loaded. The window
    /// stays closed if the request fails.
    void OnOpen(int32_t playerID);
    void OnOpen(const Held<_CREATURE_PC>& creaturePC);
    void OnClose(bool bBack) override;

    /// Converts the character in the server's reply to a creature. Missing values become 0 or empty.
    static Held<_CREATURE_PC> Read(const Json& reply);

    LAYOUT_FIELDS(uiTitlebar, uiEquip, uiTableAbilityAll, baseAbility)

protected:
    void created() override;
    void started() override;

private:
    using NGUIBehaviour::OnOpen;
    void Receive(const Json& reply);
};
