#pragma once

#include "engine/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "net/protocol/records/Items.h"

struct BuffItemInfo
{
    int32_t id = 0; // id of the aura or passive skill
    std::string szName, szDescription;
    bool timeLimit = false;
    DateTime time; // end time
};

/// Icon of an aura or passive skill of the own character.
class UIBuffSlot : public Component
{
public:
    using ClickCallback = Callback<void(const Held<BuffItemInfo>&)>;

    Ref<Button> btnClick;
    Ref<Sprite> sprIcon;
    Ref<Label> labelCount; // value, or seconds in the last minute
    Ref<GameObject> objClickImg;
    Held<BuffItemInfo> data;

    void SetData(const _AURA_DATA& auraData, ClickCallback callback);
    /// Shows a passive skill, including its bonus levels.
    void SetData(int32_t passiveID, ClickCallback callback);
    /// Shows a value; 0 hides it.
    void SetValue(int32_t value);
    void OnBtnClick() { clickCallback(data); }

    LAYOUT_FIELDS(btnClick, sprIcon, labelCount, objClickImg)
    LAYOUT_HANDLERS(On(btnClick, OnBtnClick))

private:
    /// Shows the icon of a table row, and stores the name and description.
    template <class Row>
    void Show(const Row& row, const std::string& name, const std::string& description, bool circle);

    ClickCallback clickCallback;
};
