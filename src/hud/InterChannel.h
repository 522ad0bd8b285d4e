#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ProgressBar.h"
#include "engine/ui/Table.h"
#include "engine/ui/UIScrollView.h"
#include "ui/NGUIBehaviour.h"

struct _CHANNEL;

class UIChannelItem : public Component
{
public:
    Ref<Button> buttonChannel;
    Ref<Label> labelChannel, labelText, labelStatus;
    Ref<ProgressBar> sliderGauge;
    Ref<GameObject> spriteCheck; // current channel
    int32_t nChannelID = 0;

    void SetData(const _CHANNEL& data);

    LAYOUT_FIELDS(buttonChannel, labelChannel, labelText, labelStatus, sliderGauge, spriteCheck)
};

/// Window for changing the channel. Each channel has its own copy of the open world.
class InterChannel : public NGUIBehaviour
{
public:
    Ref<UIScrollView> scrollView;
    Ref<Table> uiTable;
    Template<UIChannelItem> channelItem;
    Action actionChange; // runs once at the next closing

    void OnOpen() override;
    void OnClose(bool bBack) override;
    void OnChannel(int32_t nChannelID);

    LAYOUT_FIELDS(scrollView, uiTable, channelItem)

protected:
    void created() override;

private:
    void Load();

    std::vector<Ref<UIChannelItem>> rows;
};
