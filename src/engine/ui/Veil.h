#pragma once

#include "engine/Layout.h"

/// On what lies behind a tip and covers the screen. A finger that goes down there clicks it, which closes the tip, and then
/// touches what lay below. So does a key of the game.
class Veil : public Component
{
public:
    bool forKeysOnly = false; // a finger only closes it

    /// What was touched when the tip came: another tap on it only closes the tip.
    const Ref<GameObject>& cause() const { return cause_; }

    LAYOUT_FIELDS(forKeysOnly)

protected:
    void enabled() override;

private:
    Ref<GameObject> cause_;
};
