#pragma once

#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "features/shop/EffectGoods.h"

/// List item of an effect, owned or for sale. A click selects it.
class ShopEffectItem : public Button
{
public:
    int32_t index = 0; // position in the list
    EffectGoods effectGoods;

    void SetInven(const EffectGoods& owned);
    void SetShop(const EffectGoods& goods);
    void SetSelect(bool select);

    // ---- Requests. `answer` gets whether the request succeeded
    using Answer = Callback<void(bool)>;
    /// Equips an effect in place of the current one in `eEffectSlot`. If the effect is already equipped, takes it off instead.
    static void ChangeEquip(int32_t nSerial, int32_t nDeck, eEFFECTSLOT eEffectSlot, Answer answer);
    static void Send_ReqEquipEffect(int32_t nSerial, int32_t nDeck, eEFFECTSLOT eEffectSlot, Answer answer);
    static void Send_ReqUnequipEffect(int32_t nSerial, int32_t nDeck, eEFFECTSLOT eEffectSlot, Answer answer);

    Ref<Sprite> spriteSelect, spriteIcon;
    Ref<Label> labelName, labelComment;
    Ref<Sprite> spriteCondition; // tag: on sale, new, …
    Ref<Label> labelCondition;
    Ref<Toggle> toggle; // on: equipped
    Ref<Label> labelExpire;
    Ref<Sprite> spriteSold;

    LAYOUT_FIELDS(spriteSelect, spriteIcon, labelName, labelComment, spriteCondition, labelCondition, toggle,
                  labelExpire, spriteSold)
    LAYOUT_HANDLERS(On(toggle, OnClickEquip))

private:
    void OnClickEquip();
    void Clear(const EffectGoods& goods);
};
