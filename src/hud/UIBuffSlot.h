#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/Items.h"

struct BuffItemInfo
{
    int32_t id = 0; // of the aura, or of the passive skill
    std::string szName, szDescription;
    bool timeLimit = false;
    DateTime time; // when it ends
};

/// One of the own character's auras and passive skills.
class UIBuffSlot : public Component
{
public:
    using ClickCallback = Callback<void(const Held<BuffItemInfo>&)>;

    Ref<Button> btnClick;
    Ref<Sprite> sprIcon;
    Ref<Label> labelCount; // its value, or the seconds of its last minute
    Ref<GameObject> objClickImg;
    Held<BuffItemInfo> data;

    void SetData(const _AURA_DATA& auraData, ClickCallback callback);
    /// A passive skill, with the levels that it has got besides its own.
    void SetData(int32_t passiveID, ClickCallback callback);
    /// 0: none.
    void SetValue(int32_t value);
    void OnBtnClick() { clickCallback(data); }

    LAYOUT_FIELDS(btnClick, sprIcon, labelCount, objClickImg)
    LAYOUT_HANDLERS(On(btnClick, OnBtnClick))

private:
    /// What a row says of it.
    template <class Row>
    void Show(const Row& row, const std::string& name, const std::string& description, bool circle);

    ClickCallback clickCallback;
};
