#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "ui/UIInternalBase.h"

struct _TABLE_PARTY_TARGET;
struct _TABLE_ZONE;

/// List item of a goal category, or of a party goal.
class UIPartyGoalItem : public UIInternalBase
{
public:
    using CategoryCallback = Callback<void(const _TABLE_PARTY_TARGET&)>;
    using GoalCallback = Callback<void(bool enable, int32_t zoneid, int32_t monid)>;

    Ref<Toggle> toggle;
    Opt<Label> labelWhyNot; // reason for a disabled goal

    const _TABLE_PARTY_TARGET* _tbl = nullptr;
    int32_t _zoneid = 0, _monid = 0; // goal
    bool _enable = false;            // the party can go there now

    void SetData(CategoryCallback callback, const _TABLE_PARTY_TARGET& category);
    void SetData2(GoalCallback callback, int32_t type, int32_t id);
    void OnClick();

    LAYOUT_FIELDS(toggle, labelWhyNot)
    LAYOUT_HANDLERS(On(toggle, OnClick))

private:
    static std::string WhyNot(const _TABLE_ZONE& zone);

    CategoryCallback _callback;
    GoalCallback _callback1;
};
