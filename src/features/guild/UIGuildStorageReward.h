#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Table.h"
#include "features/guild/GuildData.h"
#include "ui/IconSlot.h"
#include "ui/UIInternalBase.h"
#include "ui/UIReuseContainer.h"

/// List item of a guild member, for the member list and for the list of selected receivers.
class UIGuildStorageRewardMember : public Component
{
public:
    MunpaMember munpaMember;
    Callback<void(const Ref<UIGuildStorageRewardMember>&)> onPressEvent;

    void SetData(const MunpaMember& member, int32_t maxreward);
    void SetName(const MunpaMember& member);
    void OnClick() { onPressEvent(this); }

    Opt<Sprite> sprite;
    Ref<Label> labelName;
    Opt<Label> labelLevel, labelWeekRewardCount, labelLastTime, labelPower;

    LAYOUT_FIELDS(sprite, labelName, labelLevel, labelWeekRewardCount, labelLastTime, labelPower)
    LAYOUT_HANDLERS(OnClick)
};

/// Panel for distributing an item from the guild storage to members. All receivers get the same quantity.
class UIGuildStorageReward : public UIInternalBase
{
public:
    void SetData(const Held<_ITEM_DATA>& itemData, int32_t count);
    void RequestUpdateData();
    void OnPressAdd(const Ref<UIGuildStorageRewardMember>& row);
    void OnPressRemove(const Ref<UIGuildStorageRewardMember>& row);
    void OnClickReward();

    Ref<IconSlot> itemSlot;
    Ref<Label> labelItemCount, labelGiveCount;
    Template<UIGuildStorageRewardMember> baseUIGuildStorageRewardMember;
    Ref<UIReuseContainer> uiReuseContainer;
    Template<UIGuildStorageRewardMember> baseUIGuildStorageRewardMemberGive;
    Ref<Table> uiTableGiveMember;

    std::vector<MunpaMember> listSort;
    std::vector<uint32_t> listReward; // player ids of the receivers

    LAYOUT_FIELDS(itemSlot, labelItemCount, labelGiveCount, baseUIGuildStorageRewardMember, uiReuseContainer,
                  baseUIGuildStorageRewardMemberGive, uiTableGiveMember)
    LAYOUT_HANDLERS(OnClickReward, OnClose)

protected:
    void created() override;

private:
    void OnResetMunpaMembers(int32_t index, const Ref<GameObject>& row);
    void ClearReward();
    void ShowCounts();
    void UpdateDataPacket();

    Held<_ITEM_DATA> itemData_;
    int32_t _itemCount = 1;      // number for each receiver
    int32_t _maxRewardCount = 0; // weekly limit of each member
};
