/*
 * Switches the distance display on or off and writes the distance in whole metres: 12.3 becomes 12
 * m.
 */
#include "hud/InterDistance.h"

#include "core/StringMng.h"
#include "engine/LayoutBuilder.h"

namespace
{
TEMPLATE("UI/ScriptPrefab/Game/InterDistance.prefab", InterDistance)
}

void InterDistance::Active(bool active) { object()->setActive(active); }

void InterDistance::UpdateDistance(float metres)
{
    distance = metres;
    labelDistance->setText(StringMng::Format("{0:0} m", metres));
}
