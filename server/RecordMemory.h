#pragma once

struct _USER_DATA;

namespace server
{
/// Reduces the memory of a new or freshly loaded record. Most of it is empty: pages that contain only zeros return to the
/// system, which provides them again when they are written. The caller must not hold references to its elements yet.
void compactMemory(_USER_DATA& record);
} // namespace server
