#pragma once

struct _USER_DATA;

namespace server
{
/// Reduces the memory of a new or freshly loaded record: returns pages that contain only zeros to the system. The caller must
/// not hold references to the record's elements yet.
void compactMemory(_USER_DATA& record);
} // namespace server
