#pragma once

#include "engine/Component.h"

/// On what lies behind a tip and covers the screen. A finger that goes down there clicks it, which closes the tip, and then
/// touches what lay below.
class Veil : public Component
{
public:
    /// What was touched when the tip came: another tap on it only closes the tip.
    const Ref<GameObject>& cause() const { return cause_; }

protected:
    void enabled() override;

private:
    Ref<GameObject> cause_;
};
